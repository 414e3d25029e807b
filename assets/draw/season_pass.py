"""The season pass: its emblem, the marks of its track, the categories of its rankings, and its help."""
from math import cos, pi, sin

from brush import brushed
from marks import GOLD, IVORY
from treasures import DARK, RP, at, coin, crown, glint, line, picture


def polygon(corners, radii, turn=0):
    angles = [2 * pi * (i + turn) / corners for i in range(corners)]
    return " ".join(f"{100 + radii[i % len(radii)] * sin(a):.1f},{100 - radii[i % len(radii)] * cos(a):.1f}" for i, a in enumerate(angles))


def stroke(path, colour=IVORY, width=16):
    return f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"/>'


def disc(fill, rim=IVORY):
    return f'<circle cx="100" cy="100" r="90" fill="url(#{fill})" stroke="{rim}" stroke-width="14"/>'


def emblem():
    wing = "".join(
        f'<path d="M100 {y}C70 {y + 4} {x + 18} {y - 4} {x} {y - 44}C{x + 30} {y - 30} 70 {y - 30} 100 {y - 30}Z" '
        f'fill="url(#gilt)" stroke="{DARK}" stroke-width="2"/>'
        for x, y in ((26, 164), (11, 136), (2, 104))
    )
    return (
        f'{wing}<g transform="matrix(-1 0 0 1 200 0)">{wing}</g>'
        '<path d="M72 140L62 196L82 186L96 198L100 150L104 198L118 186L138 196L128 140Z" fill="url(#red)"/>'
        + at(100, 30, 0.58, crown(GOLD))
        + f'<circle cx="100" cy="108" r="59" fill="url(#gilt)" stroke="{DARK}" stroke-width="2"/>'
        f'<circle cx="100" cy="108" r="49" fill="url(#red)" stroke="{DARK}" stroke-width="2"/>'
        + line("嵐", 66, 71, 72, "#fff1c9", 3.5)
        + glint(150, 58, 13)
    )


def present():
    return (
        '<rect x="34" y="92" width="132" height="92" rx="10" fill="url(#green)"/>'
        '<rect x="22" y="64" width="156" height="38" rx="9" fill="#58c48e"/>'
        '<rect x="34" y="102" width="132" height="8" fill="#000" fill-opacity=".2"/>'
        '<rect x="86" y="64" width="28" height="120" fill="url(#gilt)"/>'
        + stroke("M100 60C80 10 40 22 54 48C60 60 84 60 100 60C116 60 140 60 146 48C160 22 120 10 100 60", GOLD, 13)
    )


def scroll(colour):
    """A title that is still rolled up."""
    return at(
        100, 100, 1,
        '<rect x="2" y="88" width="196" height="24" rx="8" fill="url(#gilt)"/>'
        f'<rect x="20" y="62" width="160" height="76" rx="12" fill="url(#{colour})" stroke="{GOLD}" stroke-width="5"/>'
        f'<rect x="34" y="76" width="96" height="48" rx="4" fill="{IVORY}"/>{line("称号", 40, 79, 43, DARK, 2.5)}'
        + stroke("M152 62V138M152 100l-10 54M152 100l18 50", GOLD, 8),
        -24,
    ) + glint(46, 44, 18)


def chart(now=(0.95, 0.6, 0.85, 0.55, 0.75), before=None):
    web = "".join(f'<polygon points="{polygon(5, [r])}" fill="none" stroke="#8fb0a6" stroke-opacity=".5" stroke-width="2"/>' for r in (28, 56))
    areas = "".join(
        f'<polygon points="{polygon(5, [84 * v for v in values])}" fill="{colour}" fill-opacity=".5" stroke="{colour}" '
        'stroke-width="4" stroke-linejoin="round"/>'
        for values, colour in ((before, "#5b9ede"), (now, GOLD))
        if values
    )
    return f'<polygon points="{polygon(5, [90])}" fill="url(#night)" stroke="#8fb0a6" stroke-width="4" stroke-linejoin="round"/>{web}{areas}'


def level(reached):
    face, rim = ("gilt", "#fff0c4") if reached else ("night", "#6f8f92")
    return f'<polygon points="{polygon(6, [92])}" fill="url(#{face})" stroke="{rim}" stroke-width="11" stroke-linejoin="round"/>'


def track():
    picture("pass/emblem", emblem())
    picture("pass/present", present())
    picture("pass/level", level(False))
    picture("pass/level_complete", level(True))
    picture(
        "pass/lock",
        disc("night", GOLD) + stroke("M74 96V78a26 26 0 0 1 52 0V96", GOLD) + f'<rect x="56" y="92" width="88" height="62" rx="12" fill="{GOLD}"/>',
    )
    for name, colour in (("ready", "red"), ("ready_or", "blue")):
        picture(f"pass/{name}", disc(colour) + stroke("M100 52V108M100 148v1", width=28))
    picture("pass/acquired", stroke("M36 106L82 150L166 54", "#07100f", 50) + stroke("M36 106L82 150L166 54", "#63c184", 30))
    rings = "".join(f'<circle cx="100" cy="100" r="{r}" fill="none" stroke="{GOLD}" stroke-width="{width}"/>' for r, width in ((90, 7), (79, 2)))
    word = "".join(brushed(sign, (x, 62, 66, 74), GOLD, weight=3) for sign, x in (("達", 34), ("成", 101)))
    picture("pass/cleared", at(100, 100, 1, f'<circle cx="100" cy="100" r="90" fill="{GOLD}" fill-opacity=".12"/>{rings}{word}', -10))
    picture("pass/or", disc("blue") + stroke("M70 74a26 28 0 1 0 1 0M124 76V130M124 100Q130 74 154 78", width=17))
    for number, colour in enumerate(("green", "blue", "red", "purple")):
        picture(f"pass/degree_{number}", scroll(colour))


def categories():
    shield = '<path d="M100 6Q140 28 182 26V96Q182 160 100 196Q18 160 18 96V26Q60 28 100 6Z"'
    for number, (char, colour) in enumerate((("点", "amber"), ("守", "blue"), ("連", "red"), ("満", "purple"), ("頂", "green"), ("対", "night"))):
        picture(
            f"pass/category_{number}",
            f'{shield} fill="url(#gilt)"/>' + at(100, 100, 0.87, f'{shield} fill="url(#{colour})"/>')
            + at(100, 44, 0.3, crown(GOLD)) + line(char, 55, 62, 96, IVORY, 4.5),
        )
    steps = "".join(
        f'<rect x="{x}" y="{y}" width="56" height="{180 - y}" rx="6" fill="url(#night)" stroke="#6f8f92" stroke-width="4"/>'
        for x, y in ((14, 124), (72, 98), (130, 142))
    )
    picture("pass/no_ranking", steps + f'<g opacity=".4">{at(100, 58, 0.55, crown("#8fb0a6"), -12)}</g>')


def explanations():
    picture("pass/chart", at(100, 108, 1.05, chart()))
    picture("pass/chart_help", at(100, 108, 1.05, chart(before=(0.55, 0.9, 0.5, 0.8, 0.45))) + at(166, 36, 0.32, emblem()))
    picture(
        "pass/name",
        disc("night", GOLD) + f'<circle cx="100" cy="78" r="28" fill="{GOLD}"/><path d="M50 152a50 40 0 0 1 100 0Z" fill="{GOLD}"/>' + glint(166, 32, 30),
    )
    days = "".join(f'<rect x="{42 + 31 * (i % 4)}" y="{88 + 29 * (i // 4)}" width="22" height="20" rx="4" fill="{"#cf3a2c" if i == 11 else "#b9ad8f"}"/>' for i in range(12))
    picture(
        "pass/calendar",
        f'<rect x="22" y="30" width="156" height="156" rx="18" fill="{IVORY}"/><path d="M22 74V48q0-18 18-18H160q18 0 18 18V74Z" fill="url(#red)"/>'
        + stroke("M62 16V44M138 16V44", GOLD, 14) + days,
    )
    stations = ((70, f'<circle cx="100" cy="100" r="84" fill="url(#red)" stroke="{GOLD}" stroke-width="12"/>{RP}', 0.42), (220, coin(), 0.46), (370, present(), 0.54), (520, emblem(), 0.7))
    picture(
        "pass/help",
        stroke("M24 170H576", "#2a4c52", 10) + stroke("M24 170H440", GOLD, 10)
        + "".join(at(x, 142 - 100 * size, size, body) + at(x, 170, 0.24, level(x < 440)) for x, body, size in stations)
        + "".join(stroke(f"M{x - 9} 170l7 8l12-15", DARK, 5) for x in (70, 220, 370)),
        600,
        200,
    )


def draw():
    track()
    categories()
    explanations()


if __name__ == "__main__":
    draw()
