"""The diary's categories: a medallion each, in a colour of its own."""
from math import cos, pi, sin

from brush import brushed
from marks import GOLD, IVORY, run
from paper import save


def calendar():
    days = "".join(
        f'<rect x="{66 + 25 * x}" y="{95 + 23 * y}" width="18" height="16" rx="4" '
        f'fill="{"#cf3a2c" if (x, y) == (2, 1) else "#9db5ab"}"/>'
        for x in range(3)
        for y in range(2)
    )
    return (
        f'<rect x="54" y="56" width="92" height="90" rx="13" fill="{IVORY}"/>'
        '<path d="M54 84V69Q54 56 67 56H133Q146 56 146 69V84Z" fill="#cf3a2c"/>'
        f'<path d="M78 48V66M122 48V66" stroke="{GOLD}" stroke-width="9" stroke-linecap="round"/>{days}'
    )


def tile():
    return (
        '<g transform="rotate(10 100 100)"><rect x="65" y="50" width="78" height="106" rx="13" fill="#d18a2a"/>'
        f'<rect x="58" y="44" width="78" height="104" rx="12" fill="{IVORY}"/>'
        f'{brushed("中", (69, 56, 56, 80), "#c5161d", "kaisho", 4)}</g>'
    )


def glory():
    rays = "".join(
        f'{"ML"[i > 0]}{100 + r * cos(i * pi / 16):.0f} {100 + r * sin(i * pi / 16):.0f}'
        for i in range(32)
        for r in (80 if i % 2 else 56,)
    )
    return f'<path d="{rays}Z" fill="#ff9a3c" fill-opacity=".4"/>' + brushed(
        "役", (52, 52, 96, 96), "#fff1c9", "kaisho", 5
    )


def cup():
    return (
        f'<g stroke="{GOLD}" stroke-width="8" stroke-linejoin="round" stroke-linecap="round">'
        '<path d="M70 66H50Q48 98 76 102M130 66H150Q152 98 124 102" fill="none"/>'
        f'<path d="M70 54H130V82Q130 112 100 118Q70 112 70 82ZM100 118V140M78 148L84 138H116L122 148Z" fill="{GOLD}"/>'
        '</g><path d="M104 66A19 19 0 1 0 117 94A16 16 0 0 1 104 66Z" fill="#4b3a82"/>'
    )


def globe():
    return (
        f'<g fill="none" stroke="{IVORY}" stroke-width="7"><circle cx="100" cy="100" r="52" fill="#fff" '
        'fill-opacity=".12"/><ellipse cx="100" cy="100" rx="23" ry="52"/><path d="M52 82H148M52 118H148"/></g>'
    )


def draw():
    for number, (top, low, art) in enumerate(
        (
            ("#4f8a8c", "#22474d", calendar),
            ("#3a9467", "#15503a", tile),
            ("#cf3a2c", "#7a0d12", glory),
            ("#7460b8", "#372a66", cup),
            ("#3f8fd4", "#184a82", globe),
        )
    ):
        save(
            f"diary/{number}",
            200,
            200,
            f'<defs>{run("g", top, low)}{run("r", "#fff0c4", GOLD, "#a67c33")}</defs>'
            f'<circle cx="100" cy="100" r="94" fill="url(#g)" stroke="url(#r)" stroke-width="7"/>{art()}',
        )


if __name__ == "__main__":
    draw()
