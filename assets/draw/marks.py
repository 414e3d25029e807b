"""Small pictures: wind plates, rank medals, sticks, signs for buttons."""
from math import cos, pi, sin
from random import Random

from brush import brushed
from paper import save
from strokes import written

IVORY, GOLD = "#f7f0de", "#e6c274"


def run(name, *colours):
    stops = "".join(f'<stop offset="{i / (len(colours) - 1):g}" stop-color="{c}"/>' for i, c in enumerate(colours))
    return f'<linearGradient id="{name}" x2="0" y2="1">{stops}</linearGradient>'


def winds():
    """East leads the hand, so its plate alone is red and gold."""
    for name, char, hand, top, low, ink in (
        ("east", "東", "kaisho", "#cf3a2c", "#8f1716", "#fff1c9"),
        ("south", "南", "gyosho", "#345a63", "#1b363d", IVORY),
        ("west", "西", "gyosho", "#345a63", "#1b363d", IVORY),
        ("north", "北", "kaisho", "#345a63", "#1b363d", IVORY),
    ):
        save(
            f"words/scoreboard_{name}",
            200,
            200,
            f'<defs>{run("g", top, low)}</defs><rect x="6" y="6" width="188" height="188" rx="40" fill="url(#g)" '
            f'stroke="{GOLD if name == "east" else "#7fa3a3"}" '
            f'stroke-width="8"/>{brushed(char, (32, 30, 136, 140), ink, hand, 6)}',
        )


def ranks():
    """Medals in the metal of their place."""
    for place, (light, mid, dark, ink) in enumerate(
        (
            ("#fff0b8", "#eebb3f", "#a46d12", "#5a3503"),
            ("#ffffff", "#c5d2da", "#75889a", "#2b3a47"),
            ("#ffe0c4", "#cf8a56", "#85481f", "#46200a"),
            ("#c4dcd4", "#9bbab0", "#4b6b64", "#10241f"),
        ),
        1,
    ):
        digit = written(str(place), 1.65, (77, 67), Random(place))
        rays = "".join(
            f'{"ML"[i > 0]}{150 + r * cos(a):.0f} {150 + r * sin(a):.0f}'
            for i in range(48)
            for a, r in ((i * pi / 24, 146 if i % 2 else 132),)
        )
        save(
            f"words/rank_{place}",
            300,
            300,
            f'<defs>{run("g", light, mid, dark)}{run("h", dark, mid, light)}</defs><path d="{rays}Z" fill="url(#g)" '
            f'stroke="{dark}" stroke-width="4" stroke-linejoin="round"/>'
            f'<circle cx="150" cy="150" r="110" fill="url(#h)"/><circle cx="150" cy="150" r="101" fill="{mid}"/>'
            f'<path d="{digit}" fill="{ink}" stroke="{ink}" stroke-width="4" stroke-linejoin="round"/>',
        )


def sticks():
    """Riichi and counter sticks, lying."""
    body = (
        f'<defs>{run("g", "#fffdf3", "#efe5cb", "#c9ba95")}</defs>'
        '<rect x="2" y="2" width="796" height="56" rx="22" fill="url(#g)" stroke="#9b8a62" stroke-width="3"/>'
    )
    dot = "#c5161d"
    save("marks/stick_1000", 800, 60, body + f'<circle cx="400" cy="30" r="17" fill="{dot}"/>')
    dots = "".join(
        f'<circle cx="{400 + x * 26}" cy="{30 + y * 11}" r="7.5" fill="#1a1b24"/>'
        for x in (-1.5, -0.5, 0.5, 1.5)
        for y in (-1, 1)
    )
    save("marks/stick_100", 800, 60, body + dots)
    # Beside a count they are tiny, so only their middles show.
    short = '<rect x="2" y="2" width="116" height="56" rx="14" fill="#f7f0de"/>'
    save("marks/counter_1000", 120, 60, short + f'<circle cx="60" cy="30" r="19" fill="{dot}"/>')
    dots = "".join(f'<circle cx="{x}" cy="{y}" r="9" fill="#1a1b24"/>' for x in (32, 60, 88) for y in (18, 42))
    save("marks/counter_100", 120, 60, short + dots)


def tabs():
    """The assist panel's switches: off and on, both for light words."""
    for name, top, low, rim in (
        ("bt_5_1", "#24393d", "#16272b", "#54706f"),
        ("bt_5_2", "#96702c", "#6b4a17", "#f3d68f"),
    ):
        save(
            f"words/{name}",
            300,
            200,
            f'<defs>{run("g", top, low)}</defs><rect x="3" y="3" width="294" height="194" rx="30" fill="url(#g)" '
            f'stroke="{rim}" stroke-width="6"/>',
        )


SIGNS = {  # drawn with one line width in a field of 96, so that they sit well beside each other
    "back": '<path d="M58 22L32 48L58 74"/>',
    "next": '<path d="M38 22L64 48L38 74"/>',
    "close": '<path d="M26 26L70 70M70 26L26 70"/>',
    "check": '<path d="M20 50L40 70L76 28"/>',
    "settings": '<path d="M16 30H44M66 30H80M16 66H30M52 66H80"/>'
    '<circle cx="55" cy="30" r="10"/><circle cx="41" cy="66" r="10"/>',
    "replay": '<path d="M24 34A30 30 0 1 1 18 52M22 14V36H44"/>',
    "play": '<path d="M32 20L74 48L32 76Z" fill="#fff"/>',
    "pause": '<path d="M34 22V74M62 22V74" stroke-width="14"/>',
    "speed": '<path d="M18 24L46 48L18 72ZM50 24L78 48L50 72Z" fill="#fff"/>',
    "skip": '<path d="M24 24L58 48L24 72Z" fill="#fff"/><path d="M72 24V72"/>',
    "info": '<circle cx="48" cy="48" r="34"/><path d="M48 46V66M48 30V31" stroke-width="10"/>',
    "help": '<circle cx="48" cy="48" r="34"/><path d="M37 40Q38 28 49 29Q60 31 58 41Q56 48 48 52V55M48 68V69"/>',
    "record": '<path d="M26 14H70V82H26ZM38 32H58M38 48H58M38 64H50"/>',
    "chart": '<path d="M18 78H80M28 66V48M48 66V22M68 66V36" stroke-width="11"/>',
    "user": '<circle cx="48" cy="34" r="16"/><path d="M18 80Q20 58 48 58Q76 58 78 80"/>',
    "home": '<path d="M14 48L48 18L82 48M26 42V78H70V42"/>',
    "online": '<circle cx="48" cy="48" r="34"/><path d="M15 48H81M48 14Q18 48 48 82Q78 48 48 14" stroke-width="6"/>',
    "trophy": '<path d="M30 16H66V38Q66 58 48 58Q30 58 30 38ZM48 58V78M33 80H63"/>'
    '<path d="M28 25H14Q14 46 31 47M68 25H82Q82 46 65 47" stroke-width="6"/>',
    "tv": '<rect x="12" y="20" width="72" height="56" rx="10"/><path d="M42 38L59 48L42 58Z" fill="#fff"/>',
    "book": '<path d="M48 28Q32 17 13 22V72Q32 67 48 78Q64 67 83 72V22Q64 17 48 28V76"/>',
    "mail": '<rect x="14" y="24" width="68" height="48" rx="7"/><path d="M17 29L48 52L79 29"/>',
    "speech": '<path d="M24 20H72Q82 20 82 30V56Q82 66 72 66H46L30 80V66H24Q14 66 14 56V30Q14 20 24 20Z"/>',
    "shop": '<path d="M22 34H74L79 80H17ZM35 44V28Q35 14 48 14Q61 14 61 28V44"/>',
    "gift": '<path d="M16 36H80V50H16ZM22 52V80H74V52M48 36V80"/>'
    '<path d="M48 34Q24 34 28 19Q42 9 48 34Q54 9 68 19Q72 34 48 34" stroke-width="6"/>',
    "lock": '<rect x="24" y="44" width="48" height="36" rx="6" fill="#fff"/><path d="M33 44V32A15 15 0 0 1 63 32V44"/>',
    "coin": '<circle cx="48" cy="48" r="33"/><path d="M38 38H58V58H38Z"/>',
    "ticket": '<path d="M12 26H84V39A9 9 0 0 0 84 57V70H12V57A9 9 0 0 0 12 39ZM60 38V40M60 56V58"/>',
    "power": '<path d="M31 26A30 30 0 1 0 65 26M48 14V46"/>',
    "copy": '<rect x="34" y="34" width="46" height="46" rx="8"/><path d="M18 60V26Q18 18 26 18H60"/>',
    "tool": '<path d="M30 30L12 48L30 66M66 30L84 48L66 66M54 22L42 74"/>',
    "trash": '<path d="M18 28H78M38 28V16H58V28M26 28L30 80H66L70 28M42 44V64M54 44V64"/>',
    "plus": '<path d="M48 20V76M20 48H76" stroke-width="12"/>',
    "friends": '<circle cx="36" cy="34" r="14"/><path d="M10 78Q12 58 36 58Q60 58 62 78"/>'
    '<path d="M62 21A14 14 0 0 1 62 47M73 60Q85 64 86 78" stroke-width="7"/>',
    "crown": '<path d="M20 66L13 30L34 45L48 20L62 45L83 30L76 66Z" fill="#fff" stroke-width="6"/><path d="M22 80H74"/>',
    "flag": '<path d="M22 84V14M22 20Q38 12 50 20T78 20V54Q62 62 50 54T22 54"/>',
    "target": '<circle cx="46" cy="50" r="32"/><circle cx="46" cy="50" r="15" stroke-width="7"/><path d="M46 50L82 14"/>',
    "piggy": '<path d="M22 66Q12 58 12 48Q14 24 46 24H58L72 16V32Q78 37 80 44H87V60H78Q75 65 70 68V80H58V72H36V80H24Z" '
    'stroke-width="7"/><path d="M36 37H50M66 44V45" stroke-width="7"/>',
    "up": '<path d="M22 60L48 34L74 60"/>',
    "down": '<path d="M22 36L48 62L74 36"/>',
}


def signs():
    for name, art in SIGNS.items():
        save(
            f"signs/{name}",
            96,
            96,
            f'<g fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round" stroke-linejoin="round">{art}</g>',
        )


def draw():
    winds()
    ranks()
    sticks()
    tabs()
    signs()


if __name__ == "__main__":
    draw()
