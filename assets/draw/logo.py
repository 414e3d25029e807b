"""The game's name: brushed characters in the eye of a storm, and the sparrow that rides it."""
from math import cos, pi, sin
from random import Random

from brush import outline
from paper import save

METAL = (
    '<linearGradient id="m" gradientUnits="userSpaceOnUse" x1="0" y1="{}" x2="0" y2="{}"><stop stop-color="#fffbe9"/>'
    '<stop offset=".5" stop-color="#f4d27c"/><stop offset="1" stop-color="#bd7d22"/></linearGradient>'
)
WIND = ("#2f8f8a", "#1d6a6b", "#57b5a8", "#175457")


def storm(x, y, radius, flat, colours):
    """A ring drawn in one turn of a broad brush: bristles that run dry one after the other."""
    dice = Random(7)
    art = ""
    for i in range(26):
        r = radius * (0.78 + 0.3 * i / 25)
        start = -pi * (0.62 + dice.uniform(0, 0.10))
        turn = pi * (1.86 - dice.uniform(0, 0.45) * (i % 3 > 0) - 0.012 * i)
        points = [
            (x + (r + 16 * t) * cos(start + turn * t), y + (r + 16 * t) * sin(start + turn * t) * flat)
            for t in [k / 14 for k in range(15)]
        ]
        path = f"M{points[0][0]:.0f} {points[0][1]:.0f}"
        for k in range(1, 14):
            mx, my = (points[k][0] + points[k + 1][0]) / 2, (points[k][1] + points[k + 1][1]) / 2
            path += f"Q{points[k][0]:.0f} {points[k][1]:.0f} {mx:.0f} {my:.0f}"
        art += f'<path d="{path}" stroke="{colours[i % len(colours)]}" stroke-width="{dice.uniform(5, 11):.0f}"/>'
    return f'<g fill="none" stroke-linecap="round">{art}</g>'


SPARROW = (  # in flight to the left, about 300 wide
    '<path d="M150 118C176 70 214 22 286 2C276 52 250 96 214 128Z" fill="#8a4a22"/><path d="M176 112C200 74 226 44 '
    '262 24C252 62 232 92 206 116Z" fill="#c98445"/>'
    '<path d="M62 96C84 66 124 70 150 92C186 104 226 122 300 128L262 142L296 156C238 168 176 182 122 168C84 158 54 '
    '128 62 96Z" fill="#fff1d6"/>'
    '<path d="M58 100C72 62 122 62 152 92C186 106 228 122 300 128L262 142C200 142 150 124 118 106C100 96 80 94 58 '
    '100Z" fill="#9a5427"/>'
    '<path d="M64 98L30 112L66 122Z" fill="#2b211d"/><circle cx="86" cy="100" r="6.5" fill="#1a1412"/><circle '
    'cx="106" cy="122" r="9" fill="#3a2a22"/>'
    '<path d="M134 128C150 168 186 206 236 222C238 184 222 148 196 126Z" fill="#8a4a22"/><path d="M152 136C168 166 '
    '192 188 220 202C218 176 206 152 188 134Z" fill="#c98445"/>'
)


def gilded(path, bold, rim):
    """A shape to define, and the layers that draw it."""
    return (
        f'<path id="w" d="{path}" stroke-linejoin="round"/>',
        f'<use href="#w" stroke="#0a0605" stroke-width="{bold + rim * 2.4:g}" stroke-opacity=".8"/>'
        f'<use href="#w" stroke="#bd7d22" stroke-width="{bold + rim:g}"/>'
        f'<use href="#w" fill="url(#m)" stroke="url(#m)" stroke-width="{bold:g}"/>',
    )


def draw():
    path = outline("嵐", (212, 92, 330, 336)) + outline("雀", (560, 100, 320, 330))
    shape, letters = gilded(path, 3, 15)
    seal = (
        f'<rect x="92" y="196" width="96" height="186" rx="18" fill="#b8211f" stroke="#f4d27c" stroke-width="4"/>'
        f'<path d="{outline("麻", (106, 210, 68, 74))}{outline("雀", (106, 294, 68, 74))}" fill="#fff3d2" '
        'stroke="#fff3d2" stroke-width="2"/>'
    )
    save(
        "logo/wordmark",
        1000,
        520,
        f"<defs>{METAL.format(90, 430)}{shape}</defs>{storm(530, 262, 420, .52, WIND)}{letters}{seal}"
        f'<g transform="translate(745 4) scale(.78)">{SPARROW}</g>',
    )
    save("logo/sparrow", 310, 230, SPARROW)
    shape, letters = gilded(outline("雀", (66, 66, 380, 380)), 20, 16)
    save(
        "logo/icon",
        512,
        512,
        f'<defs>{METAL.format(60, 450)}{shape}<linearGradient id="g" x2="0" y2="1"><stop stop-color="#17504c"/><stop '
        'offset="1" stop-color="#08211f"/>'
        '</linearGradient></defs><rect width="512" height="512" rx="112" '
        f'fill="url(#g)"/>{storm(256, 256, 214, 1, WIND)}{letters}',
    )


if __name__ == "__main__":
    draw()
