"""Light, ink and drifting things for calls and wins. All white, to be tinted, turned and scaled by the scene."""
from math import cos, pi, sin
from random import Random

from paper import save
from strokes import brush, drops


def fade(name, *stops):
    return (
        f'<radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="250" cy="250" r="250">'
        + "".join(f'<stop offset="{at}" stop-color="#fff" stop-opacity="{alpha}"/>' for at, alpha in stops)
        + "</radialGradient>"
    )


def wedges(seed, count, inner, outer, thin, thick):
    """Long triangles around the middle; their points lie inside."""
    dice, path = Random(seed), ""
    for i in range(count):
        angle = (i + dice.uniform(-0.3, 0.3)) * 2 * pi / count
        half = dice.uniform(thin, thick) * pi / count
        near, far = inner * dice.uniform(0.8, 1.25), outer * dice.uniform(0.86, 1)
        path += f"M{250 + near * cos(angle):.0f} {250 + near * sin(angle):.0f}"
        path += (
            "".join(
                f"L{250 + far * cos(angle + side):.0f} {250 + far * sin(angle + side):.0f}" for side in (-half, half)
            )
            + "Z"
        )
    return path


def fan(x, y, count, first, last, longest, shortest, wide, alpha):
    """Feathers that spread from a joint, the longest one first."""
    feathers = ""
    for i in range(count):
        t = i / (count - 1)
        angle, far = (first + (last - first) * t) * pi / 180, longest + (shortest - longest) * t * t
        along, across = (cos(angle), sin(angle)), (-sin(angle) * wide, cos(angle) * wide)

        def at(way, side):
            return f"{x + far * way * along[0] + side * across[0]:.0f} {y + far * way * along[1] + side * across[1]:.0f}"

        feathers += (
            f'<path d="M{at(0, 0)}C{at(.3, -1)} {at(.8, -1)} {at(1, 0)}C{at(.85, .8)} {at(.4, 1)} {at(0, 0)}Z" '
            f'fill-opacity="{alpha * (1, 0.72)[i % 2]:.2f}"/>'
        )
    return feathers


def draw():
    save(
        "effects/sparrow",  # of light, in flight
        600,
        440,
        '<g fill="#fff">'
        + fan(268, 262, 10, -134, -94, 235, 120, 20, 0.42)
        + fan(372, 276, 6, 4, 30, 215, 180, 14, 0.8)
        + fan(300, 264, 13, -86, -6, 262, 130, 22, 0.6)
        + '<path d="M62 246L102 230Q118 202 156 202Q194 204 232 232Q310 238 396 276Q356 316 284 314Q182 308 142 270Q122 254 62 '
        '246Z"/></g>',
    )
    save(
        "effects/glow",
        500,
        500,
        f'<defs>{fade("g", (0, .95), (.25, .55), (.6, .14), (1, 0))}</defs><circle cx="250" cy="250" r="250" '
        'fill="url(#g)"/>',
    )
    save(
        "effects/rays",
        500,
        500,
        f'<defs>{fade("g", (0, .9), (.35, .45), (.82, 0), (1, 0))}</defs><path d="{wedges(4, 22, 4, 250, .3, .7)}" '
        'fill="url(#g)"/>',
    )
    save(
        "effects/burst",
        500,
        500,
        f'<defs>{fade("g", (0, 0), (.4, .25), (.7, .9), (1, 0))}</defs><path d="{wedges(9, 64, 150, 250, .2, .75)}" '
        'fill="url(#g)"/>',
    )
    save(
        "effects/ring",
        500,
        500,
        f'<defs>{fade("g", (0, 0), (.72, 0), (.88, .75), (.93, .95), (1, 0))}</defs><circle cx="250" cy="250" '
        'r="250" fill="url(#g)"/>',
    )
    dice = Random(3)
    line = [(30, 250, 150), (240, 205, 270), (800, 185, 300), (1300, 195, 290), (1520, 215, 240)]
    ink = brush(line, "sweep", dice, hairs=26) + drops(24, (800, 200), (770, 185), 20, dice)
    save("effects/stroke", 1600, 400, f'<path d="{ink}" fill="#fff"/>')
    save(  # a spark in flight, or a beam across the table
        "effects/streak",
        400,
        40,
        f'<defs>{fade("g", (0, 1), (.3, .75), (.65, .2), (1, 0))}</defs><circle cx="250" cy="250" r="250" '
        'fill="url(#g)" transform="scale(.8 .08)"/>',
    )
    turn = [(k / 20, k * pi / 11.2 - 2.4) for k in range(21)]
    ring = [(500 + (330 + 50 * t) * cos(a), 500 + (330 + 50 * t) * sin(a), 60 + 110 * sin(pi * min(1, t * 1.6 + 0.08) ** 0.8)) for t, a in turn]
    save("effects/storm", 1000, 1000, f'<path d="{brush(ring, "sweep", dice, hairs=26)}" fill="#fff"/>')
    save("effects/spark", 100, 100, '<path d="M50 0Q54 46 100 50Q54 54 50 100Q46 54 0 50Q46 46 50 0Z" fill="#fff"/>')
    save("effects/petal", 100, 100, '<path d="M50 96C14 70 6 34 30 8L46 18L58 4C92 30 88 70 50 96Z" fill="#fff"/>')
    save(
        "effects/feather",
        60,
        160,
        '<path d="M30 150C0 120 0 50 32 4C62 50 60 110 34 132L31 158H28Z" fill="#fff"/>'
        '<path d="M30 142L32 30M31 110L14 92M31 86L12 66M32 62L17 46M31 98L48 80M32 74L48 56" stroke="#000" '
        'stroke-opacity=".22" stroke-width="3" fill="none"/>',
    )


if __name__ == "__main__":
    draw()
