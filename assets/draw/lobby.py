"""The online home: a landscape and a name for each game type, and the plates of the table classes."""
from math import sin
from random import Random

from brush import brushed
from marks import GOLD, IVORY, run
from paper import save


def ridge(width, height, level, swing, seed, sharp=False):
    """A range of hills from edge to edge, filled downwards."""
    dice = Random(seed)
    waves = [(dice.uniform(0, 6.3), length * dice.uniform(0.8, 1.2), share) for length, share in ((75, 1), (31, 0.35))]
    shape = (lambda a: 1 - 2 * abs(sin(a / 1.3))) if sharp else sin
    line = "".join(
        f"L{x} {level - swing * sum(share * shape(phase + x / length) for phase, length, share in waves):.0f}"
        for x in range(0, width + 5, 5)
    )
    return f"M0 {height}{line}V{height}Z"


def hills(colours, sharp=False):
    return lambda width, height: "".join(
        f'<path d="{ridge(width, height, height - 92 + 30 * i, 24 - 5 * i, f"{colour}{i}", sharp)}" fill="{colour}"/>'
        for i, colour in enumerate(colours)
    )


def sea(width, height):
    fan = "".join(f'<circle r="{r}" fill="#12305a" stroke="#5b9ede" stroke-opacity=".45" stroke-width="2"/>' for r in (30, 22, 14, 6))
    return f'<defs><g id="f">{fan}</g></defs>' + "".join(
        f'<use href="#f" x="{x + 30 * (row % 2)}" y="{height - 45 + 15 * row}"/>'
        for row in range(6)
        for x in range(-30, width + 30, 60)
    )


def mist(width, height):
    return "".join(
        f'<rect x="{x * width:.0f}" y="{y * height:.0f}" width="{w}" height="11" rx="5.5" fill="#fff0c4" fill-opacity=".16"/>'
        for x, y, w in ((-0.05, 0.13, 110), (0.04, 0.13 + 15 / height, 120), (0.72, 0.3, 130), (0.8, 0.3 + 15 / height, 120))
    )


GAMES = (
    ("東風戦", ("#14503f", "#2f8563", "#b9c27a"), "#fff0c4", hills(("#2a7257", "#1b5642", "#0f3a2e"))),
    ("半荘戦", ("#0f2146", "#1f4f8f", "#4f8fc4"), "#e4f0ff", sea),
    ("三麻戦", ("#4a1620", "#a8402a", "#eba14e"), "#ffd9a0", hills(("#8a3324", "#62201d", "#3c1216"), sharp=True)),
)


def writing(text, left, top, size, colour, weight):
    return "".join(brushed(char, (left + i * size * 1.04, top, size, size), colour, "kaisho", weight) for i, char in enumerate(text))


def landscapes():
    for number, (name, sky, light, land) in enumerate(GAMES):
        for shape, width, height, sun in (("", 474, 246, (410, 46)), ("_tall", 280, 340, (220, 56))):
            save(
                f"lobby/{number}{shape}",
                width,
                height,
                f'<defs>{run("s", *sky)}<radialGradient id="l"><stop offset=".3" stop-color="{light}" stop-opacity=".4"/>'
                f'<stop offset="1" stop-color="{light}" stop-opacity="0"/></radialGradient>'
                f'<clipPath id="c"><rect width="{width}" height="{height}" rx="12"/></clipPath></defs>'
                f'<g clip-path="url(#c)"><rect width="{width}" height="{height}" fill="url(#s)"/>'
                f'<circle cx="{sun[0]}" cy="{sun[1]}" r="96" fill="url(#l)"/>'
                f'<circle cx="{sun[0]}" cy="{sun[1]}" r="32" fill="{light}" fill-opacity=".55"/>'
                f"{mist(width, height)}{land(width, height)}</g>",
            )
        shadow = writing(name, 14, 12, 78, "#0c0705", 12)
        save(f"lobby/name_{number}", 270, 100, f'<g opacity=".6">{shadow}</g>{writing(name, 14, 10, 78, "#fff6dc", 3.5)}')


CLASSES = (
    ("初心者卓", "#3a9467", "#15503a"),
    ("初級卓", "#3f8fd4", "#184a82"),
    ("中級卓", "#8a62c4", "#3f2a70"),
    ("上級卓", "#cf3a2c", "#7a0d12"),
    ("段位卓", "#5a4420", "#1c1206"),
)


def plates():
    for number, (name, top, low) in enumerate(CLASSES):
        size = 52 if len(name) > 3 else 60
        for series, field, ink in (("plain", ("#1d2f30", "#081314"), "#f3d68f"), ("color", (top, low), IVORY)):
            save(
                f"taku/{series}_{number}",
                275,
                100,
                f'<defs>{run("g", *field)}{run("r", "#fff0c4", GOLD, "#a67c33")}</defs>'
                '<path d="M20 4H255Q255 20 271 20V80Q255 80 255 96H20Q20 80 4 80V20Q20 20 20 4Z" fill="url(#g)" '
                'stroke="url(#r)" stroke-width="4" stroke-linejoin="round"/>'
                + writing(name, (275 - size * 1.04 * len(name)) / 2, 50 - size / 2, size, ink, 2.6),
            )


def draw():
    landscapes()
    plates()


if __name__ == "__main__":
    draw()
