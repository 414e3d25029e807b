"""The cloth of the table in five colours, for wide and tall screens, and the frames around player icons."""
from random import Random

from paper import save

CLOTHS = [
    ("#1b5c52", "#123f3a", "#061a19"),
    ("#1d4f74", "#133650", "#07151f"),
    ("#6a2a37", "#471b26", "#1a090e"),
    ("#4a3f6e", "#302a4b", "#120f1e"),
    ("#3d4448", "#282e32", "#0d1012"),
]  # light in the middle, cloth, depth


# Threads too fine to be seen as lines: they only take the plastic look off the runs of colour. Repeating runs cost a
# fraction of what a repeated pattern does.
def thread(name, dx, dy, colour, strength):
    return (
        f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="{dx}" y2="{dy}" '
        f'spreadMethod="repeat"><stop stop-color="{colour}" stop-opacity="0"/>'
        f'<stop offset=".5" stop-color="{colour}" stop-opacity="{strength}"/><stop offset="1" stop-color="{colour}" '
        'stop-opacity="0"/></linearGradient>'
    )


def cloth(name, size, colours):
    width, height = size
    light, middle, deep = colours
    save(
        f"tables/{name}",
        width,
        height,
        f'<defs><radialGradient id="g" cx=".5" cy=".46" r=".72"><stop stop-color="{light}"/><stop offset=".5" '
        f'stop-color="{middle}"/><stop offset="1" stop-color="{deep}"/>'
        f'</radialGradient>{thread("s", 1.3, 1.1, "#000", .09)}{thread("t", -1.2, 1.7, "#fff", .03)}</defs>'
        f'<rect width="{width}" height="{height}" fill="url(#g)"/><rect width="{width}" height="{height}" '
        f'fill="url(#s)"/><rect width="{width}" height="{height}" fill="url(#t)"/>',
    )


def rails():
    """Lacquered wood around the cloth: the top of a rail, its outside above, and the brass of a corner."""
    dice = Random(3)
    grain = ""
    for _ in range(46):
        x, y, length = dice.uniform(-200, 1500), dice.uniform(3, 37), dice.uniform(200, 700)
        grain += (
            f'<path d="M{x:.0f} {y:.1f}q{length / 2:.0f} {dice.uniform(-4, 4):.1f} {length:.0f} {dice.uniform(-2, 2):.1f}" '
            f'stroke="{dice.choice(("#1c0b04", "#1c0b04", "#b8794a"))}" stroke-width="{dice.uniform(.7, 1.8):.1f}"/>'
        )
    save(
        "tables/rail",
        1600,
        40,
        '<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#2a150b"/><stop offset=".2" stop-color="#56301a"/>'
        '<stop offset=".55" stop-color="#6d3f22"/><stop offset="1" stop-color="#3f2212"/></linearGradient></defs>'
        f'<rect width="1600" height="40" fill="url(#g)"/><g fill="none" stroke-opacity=".25">{grain}</g>'
        '<rect y="36.5" width="1600" height="3.5" fill="#b98f47"/>',
    )
    save(
        "tables/corner",
        40,
        40,
        '<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="#6f5020"/><stop offset=".55" stop-color="#c9a257"/>'
        '<stop offset="1" stop-color="#8a6528"/></linearGradient></defs><rect width="40" height="40" fill="url(#g)"/>'
        '<path d="M20 9L31 20L20 31L9 20Z" fill="#5a3d14" stroke="#e6c274" stroke-width="1.5"/>',
    )


def floor():
    """A strip of rush mat in dim light; one lies above the other."""
    dice = Random(5)
    rushes = "".join(
        f'<rect y="{y + .3}" width="800" height="1.4" fill-opacity="{dice.uniform(.3, .6):.2f}"/>' for y in range(0, 50, 2)
    )
    save(
        "tables/floor",
        800,
        50,
        f'<defs>{thread("s", 16, 0, "#000", .16)}<linearGradient id="g"><stop stop-opacity=".35"/>'
        '<stop offset=".5" stop-opacity="0"/><stop offset="1" stop-opacity=".35"/></linearGradient></defs>'
        f'<rect width="800" height="50" fill="#37341f"/><g fill="#686040">{rushes}</g>'
        '<rect width="800" height="50" fill="url(#s)"/><rect width="800" height="50" fill="url(#g)"/>',
    )


def frames():
    for name, colours, width in (
        ("free", ("#dfe9e4", "#8ba59d", "#4b625c"), 9),
        ("paid", ("#fff3c4", "#e6b94d", "#93621a"), 13),
    ):
        stops = "".join(f'<stop offset="{i / 2}" stop-color="{c}"/>' for i, c in enumerate(colours))
        gem = (
            '<path d="M100 2L112 14L100 28L88 14Z" fill="#d3262b" stroke="#fff3c4" stroke-width="3"/>'
            if name == "paid"
            else ""
        )
        save(
            f"icons/frame_{name}",
            200,
            200,
            f'<defs><linearGradient id="g" x2="0" y2="1">{stops}</linearGradient></defs>'
            f'<circle cx="100" cy="100" r="{98 - width / 2 - 1:g}" fill="none" stroke="#000" stroke-opacity=".35" '
            f'stroke-width="{width + 4}"/>'
            f'<circle cx="100" cy="100" r="{98 - width / 2:g}" fill="none" stroke="url(#g)" '
            f'stroke-width="{width}"/>{gem}',
        )


def draw():
    for number, colours in enumerate(CLOTHS):
        cloth(f"{number}", (800, 450), colours)
        cloth(f"{number}_tall", (450, 800), colours)
    rails()
    floor()
    frames()


if __name__ == "__main__":
    draw()
