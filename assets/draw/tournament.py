"""The monthly tournament: its cup before the full moon, a night sky, the plates of its two lengths, and medals."""
from math import cos, radians, sin
from random import Random

from brush import brushed
from lobby import GAMES, ridge
from marks import run
from paper import save

GILT = run("g", "#fff0c4", "#e6c274", "#a67c33")
GLOW = '<radialGradient id="l"><stop offset=".35" stop-color="#fff0c4" stop-opacity=".5"/><stop offset="1" stop-color="#fff0c4" stop-opacity="0"/></radialGradient>'


def laurel(radius, leaf, fill, pairs=8, reach=135):
    """Two branches that rise from below around the origin."""
    shape = f"M0 0Q{leaf * .34:.1f} {-leaf * .45:.1f} 0 {-leaf}Q{-leaf * .34:.1f} {-leaf * .45:.1f} 0 0Z"
    at = lambda angle: f"{radius * sin(radians(angle)):.1f} {radius * cos(radians(angle)):.1f}"
    branch = f'<path d="M{at(4)}A{radius} {radius} 0 0 0 {at(reach)}" fill="none" stroke="#a67c33" stroke-width="{leaf / 12:.1f}"/>'
    for i in range(pairs + 1):
        angle = 14 + (reach - 14) * i / pairs
        for spread in (-32, 32) if i < pairs else (0,):
            branch += f'<path d="{shape}" fill="{fill}" transform="translate({at(angle)}) rotate({90 - angle + spread:.0f})"/>'
    return f'{branch}<g transform="scale(-1 1)">{branch}</g>'


def cup():
    metal = '<linearGradient id="m"><stop stop-color="#a67c33"/><stop offset=".3" stop-color="#fff0c4"/><stop offset=".6" stop-color="#e0b455"/><stop offset="1" stop-color="#8a6120"/></linearGradient>'
    handle = '<path d="M44-50H72Q76-4 34 6" fill="none" stroke="#b98a38" stroke-width="9" stroke-linejoin="round"/>'
    save(
        "tournament/cup",
        300,
        300,
        f'<defs>{GILT}{GLOW}{metal}{run("n", "#fffaf0", "#e9dcb4")}</defs><g transform="translate(150 150)">'
        '<circle cy="-8" r="142" fill="url(#l)"/><circle cy="-14" r="96" fill="url(#n)"/>'
        f'{laurel(116, 34, "url(#g)")}{handle}<g transform="scale(-1 1)">{handle}</g>'
        '<g fill="url(#m)" stroke="#6b4a17" stroke-width="2.5" stroke-linejoin="round">'
        '<path d="M-9 20H9Q8 52 30 64H-30Q-8 52-9 20Z"/><path d="M-50-62H50Q52 28 0 30Q-52 28-50-62Z"/>'
        '<rect x="-56" y="-70" width="112" height="12" rx="6"/><rect x="-17" y="28" width="34" height="9" rx="4.5"/></g>'
        '<rect x="-44" y="63" width="88" height="28" rx="4" fill="#6d0d12" stroke="#2c0608" stroke-width="2.5"/>'
        '<rect x="-24" y="71" width="48" height="12" rx="2" fill="url(#g)"/>'
        f'{brushed("雀", (-30, -50, 60, 60), "#6d0d12", "kaisho", 3)}</g>',
    )


def wreath():
    rays = "".join(f'<path d="M0 0L-9-140H9Z" transform="rotate({angle})"/>' for angle in range(0, 360, 20))
    save(
        "tournament/wreath",
        300,
        300,
        f'<defs>{GILT}{GLOW}<radialGradient id="r" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="140"><stop stop-color="#fff0c4" stop-opacity=".7"/>'
        '<stop offset="1" stop-color="#fff0c4" stop-opacity="0"/></radialGradient></defs><g transform="translate(150 144)">'
        f'<g fill="url(#r)">{rays}</g><circle r="110" fill="url(#l)"/>{laurel(116, 36, "url(#g)")}</g>',
    )


def sky():
    """Is stretched to either layout, so nothing in it is round."""
    dice = Random(8)
    stars = "".join(
        f'<circle cx="{dice.randrange(12, 388)}" cy="{dice.randrange(10, 250)}" r="{dice.uniform(.6, 1.5):.1f}" fill="#fff0c4" fill-opacity="{dice.uniform(.3, .9):.1f}"/>'
        for _ in range(70)
    )
    hills = "".join(
        f'<path d="{ridge(400, 400, 262 + 30 * i, 20 - 5 * i, colour)}" fill="{colour}"/>'
        for i, colour in enumerate(("#2f2a5c", "#1e1c44", "#11122c"))
    )
    save(
        "tournament/sky",
        400,
        400,
        f'<defs>{run("s", "#0c1030", "#2c2a66", "#8a5a86", "#8a5a86")}<clipPath id="c"><rect width="400" height="400" rx="12"/></clipPath></defs>'
        f'<g clip-path="url(#c)"><rect width="400" height="400" fill="url(#s)"/>{stars}{hills}</g>',
    )


def plates():
    for number, (_, colours, light, _) in enumerate(GAMES[:2]):
        save(
            f"tournament/plate_{number}",
            200,
            90,
            f'<defs>{run("s", colours[1], colours[0])}</defs><rect width="200" height="90" rx="6" fill="url(#s)"/>'
            f'<rect x="3.5" y="3.5" width="193" height="83" rx="3.5" fill="none" stroke="{light}" stroke-opacity=".4"/>',
        )


def medals():
    metals = (("#fff0b0", "#f2c94c", "#b07d1c"), ("#ffffff", "#c9d6df", "#7d8d99"), ("#f6cfa8", "#d59a6a", "#8d552b"))
    for rank, metal in enumerate(metals, 1):
        save(
            f"tournament/medal_{rank}",
            100,
            100,
            f'<defs>{run("g", *metal)}</defs><path d="M30 62L20 96L34 90L42 100L50 70L58 100L66 90L80 96L70 62Z" fill="#b8281f"/>'
            f'<circle cx="50" cy="45" r="36" fill="url(#g)" stroke="{metal[2]}" stroke-width="3"/>'
            f'<circle cx="50" cy="45" r="29" fill="none" stroke="{metal[2]}" stroke-opacity=".7" stroke-width="1.5"/>',
        )


def draw():
    for part in (cup, wreath, sky, plates, medals):
        part()


if __name__ == "__main__":
    draw()
