"""The badges of the online grades, and the signs of the three rates."""
from math import cos, pi, sin

from brush import brushed
from marks import GOLD, IVORY, run
from paper import save

NUMBERS = "一二三四五六七八九十"
BRONZE, SILVER, GILT = ("#ffe0bd", "#d59a6a", "#8a552c"), ("#ffffff", "#c9d6df", "#76889a"), ("#fff0c4", GOLD, "#a67c33")
SHIELD = "M100 8L178 30V104Q178 164 100 194Q22 164 22 104V30Z"


def star(points, outer, inner):
    corners = (
        (100 + r * sin(i * pi / points), 100 - r * cos(i * pi / points))
        for i in range(2 * points)
        for r in (inner if i % 2 else outer,)
    )
    return "M" + "L".join(f"{x:.0f} {y:.0f}" for x, y in corners) + "Z"


def badge(grade):
    """At a plate's size only the number and the colours can be read, so those tell the grade."""
    if grade < 10:
        number, kind = NUMBERS[9 - grade], "級"
        metal, field = (BRONZE, ("#2f7a58", "#123d2c")) if grade < 5 else (SILVER, ("#2f6fb0", "#14345e"))
        body = f'<path d="{SHIELD}" fill="url(#g)" stroke="url(#r)" stroke-width="11" stroke-linejoin="round"/>'
    else:
        number, kind = "初" if grade == 10 else NUMBERS[grade - 10], "段"
        metal, field = GILT, ("#c0281f", "#5d0a0e") if grade < 15 else ("#3b2a5e", "#0c0818")
        body = (
            f'<path d="{star(16, 99, 87)}" fill="url(#r)"/>'
            '<circle cx="100" cy="100" r="81" fill="url(#g)" stroke="#3a2408" stroke-width="3"/>'
        )
    return (
        f'<defs>{run("g", *field)}{run("r", *metal)}</defs>{body}'
        f'{brushed(number, (54, 36, 92, 76), IVORY, "kaisho", 7)}'
        f'{brushed(kind, (74, 118, 52, 50), metal[0], "kaisho", 3)}'
    )


def draw():
    for grade in range(20):
        save(f"grades/{grade}", 200, 200, badge(grade))
    for number, (sign, field) in enumerate(
        (("東", ("#3a9467", "#15503a")), ("半", ("#3f8fd4", "#184a82")), ("三", ("#cf5a2c", "#7a2a0d")))
    ):
        save(
            f"rates/{number}",
            200,
            200,
            f'<defs>{run("g", *field)}{run("r", *GILT)}</defs><path d="{star(3, 94, 94)}" fill="url(#g)" '
            f'stroke="url(#r)" stroke-width="10" stroke-linejoin="round"/>'
            f'{brushed(sign, (50, 48, 100, 104), IVORY, "kaisho", 6)}',
        )


if __name__ == "__main__":
    draw()
