"""The cloth of the table in five colours, for wide and tall screens, and the frames around player icons."""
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
    frames()


if __name__ == "__main__":
    draw()
