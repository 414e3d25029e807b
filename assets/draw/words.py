"""Words that land on the table: brushed in gold over a sweep of ink."""
from random import Random

from brush import bounds, outline
from paper import save

GOLD = ("#fffbe9", "#f7d786", "#c98a2b")
FIRE = ("#fff6d8", "#ffc15a", "#e2561c")
STEEL = ("#ffffff", "#dfe9ee", "#93a9b8")
RED, BLUE, GREEN, PURPLE, SLATE, AMBER = "#b3171c", "#14509b", "#14744a", "#5c2390", "#2c4450", "#a85a0c"


RINGED = {"ポ": "ホ", "パ": "ハ"}  # the font's own ring closes when the strokes grow


def ring(x, y, r):
    def around(radius, turn):
        half = f"a{radius:.0f} {radius:.0f} 0 1 {turn}"
        return f"M{x - radius:.0f} {y:.0f}{half} {2 * radius:.0f} 0{half} {-2 * radius:.0f} 0z"

    return around(r, 0) + around(r * 0.72, 1)


def letters(text, width, height, margin, hands=None):
    """Path data of the text, its characters side by side, filling the width as far as the height allows."""
    small = set("ーッャュョり")
    size = min(height - 2 * margin, (width - 2 * margin) / len(text))
    x = (width - size * len(text)) / 2
    out = ""
    for i, char in enumerate(text):
        if char in RINGED:
            char = RINGED[char]
            out += ring(x + size * 0.91, height / 2 - size * 0.36, size * 0.125)
        hand = "gyosho" if hands and hands[i] == "g" else "kaisho"
        left, bottom, right, top = bounds(char, hand)
        w, h = min(1, (right - left) / 860), min(1, (top - bottom) / 860)
        grow = 0.96 / max(w, h) if char not in small else 1.02 / max(w, 0.9)
        w, h = w * grow * size, h * grow * size
        out += outline(char, (x + (size - w) / 2, (height - h) / 2, w, h), hand)
        x += size
    return out


def sweep(width, height, colour, seed):
    """One stroke of a broad, drying brush behind the word: bristles that start together and end as they please."""
    dice = Random(seed)
    count = 17
    bristles = ""
    for i in range(count):
        across = i / (count - 1) * 2 - 1  # -1 at the upper edge, 1 at the lower one
        y = height * (0.52 + 0.26 * across)
        start = width * (0.035 + 0.05 * across * across + dice.uniform(0, 0.02))
        end = width * (0.975 - 0.1 * across * across - dice.uniform(0, 0.13) * (i % 3 > 0))
        lift = height * (0.10 + dice.uniform(-0.008, 0.008))
        thick = height * dice.uniform(0.034, 0.05)
        bristles += (
            f'<path d="M{start:.0f} {y + lift * .4:.0f}Q{width * .45:.0f} {y - lift:.0f} '
            f'{end:.0f} {y - lift * .3:.0f}" stroke-width="{thick:.0f}"/>'
        )
    return f'<g fill="none" stroke="{colour}" stroke-linecap="round" opacity=".94">{bristles}</g>'


def word(name, text, size, metal=GOLD, ink=None, weight=0.035, hands=None):
    width, height = size
    bold = height * weight
    top, middle, low = metal
    back = sweep(width, height, ink, name) if ink else ""
    save(
        f"words/{name}",
        width,
        height,
        f'<defs><linearGradient id="m" gradientUnits="userSpaceOnUse" x1="0" y1="{height * .1:g}" x2="0" '
        f'y2="{height * .9:g}"><stop stop-color="{top}"/>'
        f'<stop offset=".5" stop-color="{middle}"/><stop offset="1" stop-color="{low}"/></linearGradient>'
        f'<path id="w" d="{letters(text, width, height, height * .1, hands)}" stroke-linejoin="round"/></defs>{back}'
        f'<use href="#w" stroke="#120a06" stroke-width="{bold + height * .085:g}" stroke-opacity=".85"/>'
        f'<use href="#w" stroke="{low}" stroke-width="{bold + height * .035:g}"/>'
        f'<use href="#w" fill="url(#m)" stroke="url(#m)" stroke-width="{bold:g}"/>',
    )


CALL, PHRASE, WIND = (800, 400), (1200, 300), (600, 300)


def draw():
    word("chi", "チー", CALL, STEEL, GREEN, 0.05)
    word("pon", "ポン", CALL, STEEL, BLUE, 0.035)
    word("kan", "カン", CALL, STEEL, PURPLE, 0.05)
    word("reach", "立直", CALL, GOLD, AMBER, 0.035, "gk")
    word("tsumo", "ツモ", CALL, GOLD, RED, 0.05)
    word("ron", "ロン", CALL, GOLD, RED, 0.05)

    for name, text, hands in (
        ("ryukyoku", "流局", "kk"),
        ("tx_su-hu-renda", "四風連打", "kkkk"),
        ("tx_kyuusyukyuuhai", "九種九牌", "kkkk"),
        ("tx_yoninri-ti", "四家立直", "kkkk"),
        ("tx_santyaho-", "三家和", "kkk"),
        ("tx_su-kaikan", "四開槓", "kkk"),
    ):
        word(name, text, PHRASE, STEEL, SLATE, 0.03, hands)
    word("tenpai", "テンパイ", PHRASE, GOLD, GREEN, 0.045)
    word("noten", "ノーテン", PHRASE, STEEL, SLATE, 0.045)

    word("mangan", "満貫", PHRASE, GOLD, None, 0.03)
    word("haneman", "跳満", PHRASE, GOLD, None, 0.03)
    word("baiman", "倍満", PHRASE, GOLD, None, 0.03)
    word("sanbaiman", "三倍満", PHRASE, GOLD, None, 0.03)
    word("tx_nagasimangan", "流し満貫", PHRASE, GOLD, BLUE, 0.03)
    word("kazoeyakuman", "数え役満", PHRASE, FIRE, None, 0.03)
    word("yakuman", "役満", PHRASE, FIRE, None, 0.03)
    word("daburuyakuman", "ダブル役満", PHRASE, FIRE, None, 0.03)

    for name, text in (("toncha", "東家"), ("nancha", "南家"), ("shacha", "西家"), ("peicha", "北家")):
        word(name, text, WIND, GOLD if text[0] == "東" else STEEL, None, 0.03)


if __name__ == "__main__":
    draw()
