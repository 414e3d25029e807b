"""Words that land on the table: brushed in gold over a sweep of ink."""
from random import Random

from brush import bounds, outline
from paper import save
from strokes import CHARS, MARKED, brush, closed, drops, written

# From the light to the shade.
GOLD = ("#fffbe9", "#f7d786", "#d08f2d", "#7a4310")
FIRE = ("#fff6d0", "#ffbf52", "#e0501c", "#6d1206")
STEEL = ("#ffffff", "#e3edf2", "#8fa7b8", "#22384a")
RED, BLUE, GREEN, PURPLE, SLATE, AMBER = "#a81218", "#14509b", "#14744a", "#5c2390", "#2c4450", "#a85a0c"


def letters(text, width, height, margin, dice, hands=None):
    """Path data of the text, its characters side by side, filling the width as far as the height allows."""
    size = min(height - 2 * margin, (width - 2 * margin) / len(text))
    x = (width - size * len(text)) / 2
    out = ""
    for i, char in enumerate(text):
        if char.isdigit():  # these are narrow
            scale = (height - 2 * margin) * 0.0096
            out += written(char, scale, (width / 2 - 44 * scale, margin), dice)
            continue
        if char in CHARS or char in MARKED:
            out += written(char, size * 0.0092, (x + size * 0.04, (height - size) / 2 + size * 0.05), dice)
            x += size
            continue
        hand = "gyosho" if hands and hands[i] == "g" else "kaisho"
        left, bottom, right, top = bounds(char, hand)
        w, h = min(1, (right - left) / 860), min(1, (top - bottom) / 860)
        grow = 0.96 / max(w, h)
        w, h = w * grow * size, h * grow * size
        out += outline(char, (x + (size - w) / 2, (height - h) / 2, w, h), hand)
        x += size
    return out


def scratches(width, height, dice):
    """Where the hairs have left no ink."""
    path = ""
    for _ in range(int(50 * width / height)):
        x, y = dice.uniform(0, width), dice.uniform(0, height)
        along, half = dice.uniform(0.08, 0.34) * height, dice.uniform(0.004, 0.01) * height
        path += closed([(x, y), (x + along / 2, y - along * 0.07 - half), (x + along, y - along * 0.14), (x + along / 2, y - along * 0.07 + half)])
    return path


def splash(width, height, colour, dice):
    """One stroke of a broad brush behind the word."""
    line = [(0.05, 0.58, 0.36), (0.25, 0.52, 0.6), (0.7, 0.5, 0.62), (0.93, 0.44, 0.5)]
    stroke = brush([(width * x, height * y, height * w) for x, y, w in line], "sweep", dice, hairs=22)
    around = drops(14, (width / 2, height / 2), (width * 0.46, height * 0.44), height * 0.04, dice)
    return f'<path d="{stroke}{around}" fill="{colour}"/>'


def word(name, text, size, metal=GOLD, ink=None, weight=0.032, hands=None):
    """Lit from above: a dark rim, the shaded side, the bright edge, the metal."""
    width, height = size
    dice = Random(name)
    bold = 0 if all(char in CHARS or char in MARKED for char in text) else height * weight
    top, middle, low, deep = metal
    back = splash(width, height, ink, dice) if ink else ""
    kanji = bold > 0
    save(
        f"words/{name}",
        width,
        height,
        f'<defs><linearGradient id="m" gradientUnits="userSpaceOnUse" x1="0" y1="{height * .1:g}" x2="0" '
        f'y2="{height * .9:g}"><stop stop-color="{top}"/><stop offset=".45" stop-color="{middle}"/>'
        f'<stop offset="1" stop-color="{low}"/></linearGradient>'
        f'<path id="w" d="{letters(text, width, height, height * (.1 if ink else .07), dice, hands)}" stroke-linejoin="round"/>'
        + ('<clipPath id="c"><use href="#w"/></clipPath>' if kanji else "")
        + f'</defs>{back}<use href="#w" stroke="#0c0705" stroke-width="{bold + height * .065:g}" stroke-opacity=".8"/>'
        f'<use href="#w" x="{height * .005:g}" y="{height * .01:g}" fill="{deep}" stroke="{deep}" '
        f'stroke-width="{bold + height * .0175:g}"/>'
        f'<use href="#w" x="{height * -.004:g}" y="{height * -.005:g}" fill="{top}" stroke="{top}" stroke-width="{bold:g}"/>'
        f'<use href="#w" fill="url(#m)" stroke="url(#m)" stroke-width="{bold:g}"/>'
        + (f'<path d="{scratches(width, height, dice)}" fill="{deep}" fill-opacity=".6" clip-path="url(#c)"/>' if kanji else ""),
    )


CALL, PHRASE, WIND, KANJI, DIGIT = (800, 400), (1200, 300), (600, 300), (300, 300), (200, 300)
# Everything that the names of the greatest hands and moments are written with.
GREAT = "国士無双四暗刻九蓮宝燈大三元字一色小喜緑清老頭槓子天和地人連荘八車輪十不塔単騎面待ち純正発嶺上開花海底撈月河魚"


def draw():
    word("chi", "チー", CALL, STEEL, GREEN)
    word("pon", "ポン", CALL, STEEL, BLUE)
    word("kan", "カン", CALL, STEEL, PURPLE)
    word("reach", "立直", CALL, GOLD, AMBER, 0.035, "gk")
    word("tsumo", "ツモ", CALL, GOLD, RED)
    word("ron", "ロン", CALL, GOLD, RED)

    for name, text, hands in (
        ("ryukyoku", "流局", "kk"),
        ("tx_su-hu-renda", "四風連打", "kkkk"),
        ("tx_kyuusyukyuuhai", "九種九牌", "kkkk"),
        ("tx_yoninri-ti", "四人立直", "kkkk"),
        ("tx_santyaho-", "三家和", "kkk"),
        ("tx_su-kaikan", "四開槓", "kkk"),
    ):
        word(name, text, PHRASE, STEEL, SLATE, hands=hands)
    word("tenpai", "テンパイ", PHRASE, GOLD, GREEN)
    word("noten", "ノーテン", PHRASE, STEEL, SLATE)

    word("mangan", "満貫", PHRASE, GOLD)
    word("haneman", "跳満", PHRASE, GOLD)
    word("baiman", "倍満", PHRASE, GOLD)
    word("sanbaiman", "三倍満", PHRASE, GOLD)
    word("tx_nagasimangan", "流し満貫", PHRASE, GOLD, BLUE)
    word("kazoeyakuman", "数え役満", PHRASE, FIRE)
    word("yakuman", "役満", PHRASE, FIRE)
    word("daburuyakuman", "ダブル役満", PHRASE, FIRE)

    for name, text in (("toncha", "東家"), ("nancha", "南家"), ("shacha", "西家"), ("peicha", "北家")):
        word(name, text, WIND, GOLD if text[0] == "東" else STEEL)
    for digit in "0123456789":
        word(f"digits/{digit}", digit, DIGIT)
    word("digits/ten", "点", KANJI, weight=0.02)
    for char in GREAT:
        word(f"kanji/{ord(char)}", char, KANJI, FIRE, weight=0.02)


if __name__ == "__main__":
    draw()
