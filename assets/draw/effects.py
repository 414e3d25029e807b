"""Light, ink and drifting things for calls and wins. All white, to be tinted, turned and scaled by the scene."""
from math import cos, pi, sin
from random import Random

from paper import save
from words import sweep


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


def draw():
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
        f'<defs>{fade("g", (0, .9), (.35, .5), (1, 0))}</defs><path d="{wedges(4, 22, 4, 250, .3, .7)}" '
        'fill="url(#g)"/>',
    )
    save(
        "effects/burst",
        500,
        500,
        f'<defs>{fade("g", (0, 0), (.45, .2), (1, 1))}</defs><path d="{wedges(9, 64, 150, 250, .2, .75)}" '
        'fill="url(#g)"/>',
    )
    save(
        "effects/ring",
        500,
        500,
        f'<defs>{fade("g", (0, 0), (.72, 0), (.88, .75), (.93, .95), (1, 0))}</defs><circle cx="250" cy="250" '
        'r="250" fill="url(#g)"/>',
    )
    save("effects/stroke", 1600, 400, sweep(1600, 400, "#fff", "stroke"))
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
