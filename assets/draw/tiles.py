"""The tile set: 34 faces, three red fives, the back and a blank, in two looks of the same size.

tiles/        the face as it lies on the table's tile boxes
tiles/front/  the whole tile seen from the front, for hands and pictures in dialogs
"""
from math import cos, pi, sin

from brush import brushed
from paper import save

INK, RED, GREEN, BLUE, IVORY = "#1a1b24", "#c5161d", "#0a7a3c", "#17459c", "#fdf8ea"


def disc(x, y, r, colour):
    return f'<circle cx="{x:g}" cy="{y:g}" r="{r:g}" fill="{colour}"/>'


# --- characters ---------------------------------------------------------------------------------

NUMERALS = [
    ("一", "gyosho", 300, 0),
    ("二", "gyosho", 250, 0),
    ("三", "gyosho", 285, 0),
    ("四", "gyosho", 270, 0),
    ("五", "gyosho", 300, 0),
    ("六", "kaisho", 300, 12),
    ("七", "gyosho", 300, 0),
    ("八", "kaisho", 290, 12),
    ("九", "gyosho", 300, 6),
]


def character(number, ink=INK):
    char, hand, height, weight = NUMERALS[number - 1]
    return brushed(char, (82, 208 - height // 2, 436, height), ink, hand, 4 + weight) + brushed(
        "萬", (105, 396, 390, 356), RED, "kaisho", 12
    )


# --- circles ------------------------------------------------------------------------------------


def coin(x, y, r, colour):
    """A ring around a flower; small coins keep a plain heart, so that their colour survives shrinking."""
    art = disc(x, y, r, colour) + disc(x, y, r * 0.73, IVORY) + disc(x, y, r * 0.59, colour)
    if r < 95:
        return art + disc(x, y, r * 0.2, IVORY)
    petals = "".join(
        disc(x + r * 0.3 * cos(a * pi / 3), y + r * 0.3 * sin(a * pi / 3), r * 0.12, IVORY) for a in range(6)
    )
    return art + petals + disc(x, y, r * 0.12, IVORY)


def great_coin():
    x, y = 300, 400
    art = disc(x, y, 232, GREEN) + disc(x, y, 196, IVORY)
    for i in range(16):
        a = i * pi / 8
        art += disc(x + 165 * cos(a), y + 165 * sin(a), 23, GREEN if i % 2 else BLUE)
    art += disc(x, y, 130, RED)
    for i in range(8):
        turn = i * 45
        art += (
            f'<path d="M300 385C276 350 276 315 300 290C324 315 324 350 300 385Z" fill="{IVORY}" '
            f'transform="rotate({turn} 300 400)"/>'
        )
    return art + disc(x, y, 22, IVORY) + disc(x, y, 12, RED)


L, M, R = 152, 300, 448
COINS = {
    2: (138, [(M, 216, GREEN), (M, 584, BLUE)]),
    3: (110, [(146, 158, BLUE), (M, 400, RED), (454, 642, GREEN)]),
    4: (116, [(L, 200, BLUE), (R, 200, GREEN), (L, 600, GREEN), (R, 600, BLUE)]),
    5: (102, [(140, 168, BLUE), (460, 168, GREEN), (M, 400, RED), (140, 632, GREEN), (460, 632, BLUE)]),
    6: (
        103,
        [(178, 148, GREEN), (422, 148, GREEN), (178, 430, RED), (422, 430, RED), (178, 652, RED), (422, 652, RED)],
    ),
    7: (
        86,
        [
            (118, 120, GREEN),
            (300, 190, GREEN),
            (482, 260, GREEN),
            (198, 470, RED),
            (402, 470, RED),
            (198, 668, RED),
            (402, 668, RED),
        ],
    ),
    8: (87, [(x, y, BLUE) for y in (118, 306, 494, 682) for x in (196, 404)]),
    9: (86, [(x, y, c) for y, c in ((144, GREEN), (400, RED), (656, BLUE)) for x in (118, 300, 482)]),
}


def circles(number, colour=None):
    if number == 1:
        return great_coin()
    r, places = COINS[number]
    return "".join(coin(x, y, r, colour or c) for x, y, c in places)


# --- bamboo -------------------------------------------------------------------------------------


def cane(x, y, height, colour, turn=0, width=62):
    """Two joints of bamboo with a light line along them."""
    h, w, waist, gap = height / 2, width / 2, width * 0.38, 5
    joint = (
        f"M{-w:g} {-h + 14:g}Q{-w:g} {-h:g} {-w + 14:g} {-h:g}H{w - 14:g}Q{w:g} {-h:g} {w:g} {-h + 14:g}"
        f"Q{waist:g} {-h / 2:g} {w:g} {-gap - 12:g}V{-gap:g}H{-w:g}V{-gap - 12:g}Q{-waist:g} {-h / 2:g} {-w:g} "
        f"{-h + 14:g}Z"
    )
    half = (
        f'<path d="{joint}" fill="{colour}"/>'
        f'<path d="M0 {-h + 26:g}V{-gap - 24:g}" stroke="{IVORY}" stroke-width="{width * .12:g}" '
        'stroke-linecap="round"/>'
    )
    return f'<g transform="translate({x:g} {y:g}) rotate({turn:g})">{half}<g transform="scale(1-1)">{half}</g></g>'


UP, DOWN = 216, 584
CANES = {
    2: (306, 96, [(M, UP, GREEN), (M, DOWN, GREEN)]),
    3: (306, 90, [(M, UP, GREEN), (170, DOWN, GREEN), (430, DOWN, GREEN)]),
    4: (306, 90, [(170, UP, GREEN), (430, UP, GREEN), (170, DOWN, GREEN), (430, DOWN, GREEN)]),
    5: (292, 84, [(130, UP, GREEN), (470, UP, GREEN), (M, 400, RED), (130, DOWN, GREEN), (470, DOWN, GREEN)]),
    6: (306, 84, [(x, y, GREEN) for y in (UP, DOWN) for x in (130, 300, 470)]),
    7: (212, 84, [(M, 146, RED)] + [(x, y, GREEN) for y in (410, 646) for x in (130, 300, 470)]),
    9: (222, 84, [(x, y, RED if x == 300 else GREEN) for y in (154, 400, 646) for x in (130, 300, 470)]),
}


def plume(x, y, turn, length, width, colour, eye=""):
    """A feather that grows from (x, y), parted from its neighbours by an ivory edge."""
    k, w = length, width / 2
    spot = disc(k * 0.78, 0, w * 0.62, IVORY) + disc(k * 0.78, 0, w * 0.4, eye) if eye else ""
    return (
        f'<g transform="translate({x} {y}) rotate({turn})"><path d="M0 {-w * .3:g}C{k * .4:g} {-w * .35:g} '
        f"{k * .5:g} {-w:g} {k * .76:g} {-w:g}"
        f"C{k * .92:g} {-w:g} {k} {-w * .5:g} {k} 0C{k} {w * .5:g} {k * .92:g} {w:g} {k * .76:g} {w:g}C{k * .5:g} "
        f'{w:g} {k * .4:g} {w * .35:g} 0 {w * .3:g}Z" '
        f'fill="{colour}" stroke="{IVORY}" stroke-width="9"/>{spot}</g>'
    )


def bird():
    """A peacock; crest and train make its outline."""
    train = (
        plume(380, 455, 22, 190, 92, GREEN, RED)
        + plume(372, 470, 45, 262, 96, GREEN, RED)
        + plume(350, 470, 66, 284, 96, GREEN, RED)
        + plume(316, 480, 88, 262, 92, GREEN, RED)
    )
    crest = plume(214, 120, -112, 92, 34, RED) + plume(222, 118, -82, 100, 34, RED) + plume(236, 126, -50, 92, 34, RED)
    legs = (
        f'<path d="M236 550L226 660M206 540L180 704M110 726L180 704L236 732M180 704V738" fill="none" stroke="{RED}" '
        'stroke-width="22" '
        'stroke-linecap="round" stroke-linejoin="round"/>'
    )
    body = (
        '<path d="M136 174C136 88 262 80 276 166C284 232 334 262 378 318C428 384 448 462 420 530C350 572 226 566 '
        "166 484"
        f'C104 398 170 322 166 254C164 222 136 210 136 174Z" fill="{GREEN}"/>'
    )
    wing = plume(222, 330, 66, 210, 84, BLUE) + plume(226, 322, 50, 232, 84, BLUE) + plume(232, 312, 34, 224, 80, BLUE)
    head = (
        f'<path d="M150 146C118 150 90 168 68 198C100 202 130 204 156 200Z" fill="{RED}"/>'
        + disc(212, 166, 27, IVORY)
        + disc(206, 166, 15, INK)
    )
    return train + legs + crest + body + wing + head


def bamboo(number, colour=None):
    if number == 1:
        return bird()
    if number == 8:  # M over W
        art = ""
        for mirror in ("", ' transform="matrix(1 0 0-1 0 800)"'):
            art += (
                f"<g{mirror}>"
                + cane(88, 212, 310, GREEN, 0, 70)
                + cane(512, 212, 310, GREEN, 0, 70)
                + cane(217, 222, 270, GREEN, -28, 62)
                + cane(383, 222, 270, GREEN, 28, 62)
                + "</g>"
            )
        return art
    height, width, places = CANES[number]
    return "".join(cane(x, y, height, colour or c, 0, width) for x, y, c in places)


# --- honours ------------------------------------------------------------------------------------

HONOURS = {
    1: ("東", "kaisho", INK, 16),
    2: ("南", "gyosho", INK, 8),
    3: ("西", "gyosho", INK, 8),
    4: ("北", "kaisho", INK, 18),
    6: ("發", "kaisho", GREEN, 18),
    7: ("中", "gyosho", RED, 8),
}


def honour(number):
    if number == 5:  # a frame, so that it is not taken for a tile whose face is missing
        return f'<rect x="88" y="96" width="424" height="608" rx="30" fill="none" stroke="{BLUE}" stroke-width="24"/>'
    char, hand, colour, weight = HONOURS[number]
    return brushed(char, (62, 96, 476, 608), colour, hand, weight, 1.3)


# --- the two looks ------------------------------------------------------------------------------

CORNER = f'<path d="M452 0H544Q600 0 600 56V148Z" fill="{RED}"/>'  # tells a red five without its colour

DEFS = (
    '<linearGradient id="i" x2="0" y2="1"><stop stop-color="#fffdf5"/>'
    '<stop offset="1" stop-color="#f4ecd8"/></linearGradient>'
)


def table_look(art):
    return (
        f'<defs>{DEFS}</defs><rect width="600" height="800" rx="56" fill="url(#i)"/>{art}'
        '<rect x="6" y="6" width="588" height="788" rx="50" fill="none" stroke="#b9ae92" stroke-opacity=".7" '
        'stroke-width="12"/>'
    )


def front_look(art):
    return (
        f'<defs>{DEFS}<linearGradient id="s" x2="0" y2="1"><stop offset=".9" stop-color="#d9ceb2"/><stop offset="1" '
        'stop-color="#a3906a"/>'
        '</linearGradient></defs><rect width="600" height="800" rx="62" fill="url(#s)"/>'
        '<rect width="600" height="762" rx="62" fill="url(#i)"/>'
        f'<g transform="translate(15 4) scale(.95)">{art}</g>'
        '<rect x="7" y="7" width="586" height="748" rx="55" fill="none" stroke="#fff" stroke-width="10"/>'
        '<rect x="2" y="2" width="596" height="796" rx="60" fill="none" stroke="#8f8263" stroke-opacity=".55" '
        'stroke-width="4"/>'
    )


FRONT_BACK = (
    '<defs><linearGradient id="b" x2="0" y2="1"><stop stop-color="#e3a03a"/><stop offset="1" stop-color="#c67a1c"/>'
    "</linearGradient></defs>"
    '<rect width="600" height="800" rx="62" fill="#8a5210"/><rect width="600" height="762" rx="62" fill="url(#b)"/>'
    '<rect x="10" y="10" width="580" height="742" rx="52" fill="none" stroke="#f6cf84" stroke-opacity=".75" '
    'stroke-width="12"/>'
)
BACK = (
    '<defs><linearGradient id="b" x2="0" y2="1"><stop stop-color="#e3a03a"/><stop offset="1" stop-color="#c67a1c"/>'
    "</linearGradient></defs>"
    '<rect width="600" height="800" rx="56" fill="url(#b)"/>'
    '<rect x="10" y="10" width="580" height="780" rx="48" fill="none" stroke="#f6cf84" stroke-opacity=".75" '
    'stroke-width="14"/>'
)


def draw():
    faces = {
        "blank": "",
        "m0": character(5, RED) + CORNER,
        "p0": circles(5, RED) + CORNER,
        "s0": bamboo(5, RED) + CORNER,
    }
    for n in range(1, 10):
        faces[f"m{n}"], faces[f"p{n}"], faces[f"s{n}"] = character(n), circles(n), bamboo(n)
    for n in range(1, 8):
        faces[f"z{n}"] = honour(n)
    for name, art in faces.items():
        save(f"tiles/{name}", 600, 800, table_look(art))
        save(f"tiles/front/{name}", 600, 800, front_look(art))
    save("tiles/back", 600, 800, BACK)
    save("tiles/front/back", 600, 800, FRONT_BACK)


if __name__ == "__main__":
    draw()
