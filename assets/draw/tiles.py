"""The tile set: 34 faces, three red fives, the back and a blank, in two looks of the same size.

tiles/        the face as it lies on the table's tile boxes
tiles/front/  the whole tile seen from the front, for hands and pictures in dialogs
"""
from math import cos, pi, sin
from pathlib import Path

from brush import outline

HERE = Path(__file__).resolve().parent.parent / "tiles"
INK, RED, GREEN, BLUE, IVORY = "#1a1b24", "#c5161d", "#0a7a3c", "#17459c", "#fdf8ea"


def brushed(char, box, colour, hand, weight=8, stretch=1.2):
    return (f'<path d="{outline(char, box, hand, stretch)}" fill="{colour}" stroke="{colour}" '
            f'stroke-width="{weight}" stroke-linejoin="round"/>')


def disc(x, y, r, colour):
    return f'<circle cx="{x:g}" cy="{y:g}" r="{r:g}" fill="{colour}"/>'


# --- characters ---------------------------------------------------------------------------------

NUMERALS = [("一", "gyosho", 300, 0), ("二", "gyosho", 250, 0), ("三", "gyosho", 285, 0), ("四", "gyosho", 270, 0),
            ("五", "gyosho", 300, 0), ("六", "kaisho", 300, 12), ("七", "gyosho", 300, 0), ("八", "kaisho", 290, 12),
            ("九", "gyosho", 300, 6)]


def character(number, ink=INK):
    char, hand, height, weight = NUMERALS[number - 1]
    return (brushed(char, (82, 208 - height // 2, 436, height), ink, hand, 4 + weight)
            + brushed("萬", (105, 396, 390, 356), RED, "kaisho", 12))


# --- circles ------------------------------------------------------------------------------------

def coin(x, y, r, colour):
    """A ring around a flower of ivory petals; the petals melt into a bright heart when small."""
    petals = "".join(disc(x + r * .3 * cos(a * pi / 3), y + r * .3 * sin(a * pi / 3), r * .13, IVORY) for a in range(6))
    return (disc(x, y, r, colour) + disc(x, y, r * .77, IVORY) + disc(x, y, r * .58, colour)
            + petals + disc(x, y, r * .13, IVORY))


def great_coin():
    x, y = 300, 400
    art = disc(x, y, 232, GREEN) + disc(x, y, 196, IVORY)
    for i in range(16):
        a = i * pi / 8
        art += disc(x + 165 * cos(a), y + 165 * sin(a), 23, GREEN if i % 2 else BLUE)
    art += disc(x, y, 130, RED)
    for i in range(8):
        turn = i * 45
        art += f'<path d="M300 385C276 350 276 315 300 290C324 315 324 350 300 385Z" fill="{IVORY}" transform="rotate({turn} 300 400)"/>'
    return art + disc(x, y, 22, IVORY) + disc(x, y, 12, RED)


L, M, R = 152, 300, 448
COINS = {
    2: (112, [(M, 212, GREEN), (M, 588, BLUE)]),
    3: (98, [(138, 150, BLUE), (M, 400, RED), (462, 650, GREEN)]),
    4: (108, [(L, 200, BLUE), (R, 200, GREEN), (L, 600, GREEN), (R, 600, BLUE)]),
    5: (96, [(140, 168, BLUE), (460, 168, GREEN), (M, 400, RED), (140, 632, GREEN), (460, 632, BLUE)]),
    6: (97, [(180, 150, GREEN), (420, 150, GREEN), (180, 424, RED), (420, 424, RED), (180, 644, RED), (420, 644, RED)]),
    7: (80, [(122, 118, GREEN), (300, 188, GREEN), (478, 258, GREEN),
             (198, 468, RED), (402, 468, RED), (198, 664, RED), (402, 664, RED)]),
    8: (84, [(x, y, BLUE) for y in (118, 306, 494, 682) for x in (198, 402)]),
    9: (82, [(x, y, c) for y, c in ((144, GREEN), (400, RED), (656, BLUE)) for x in (118, 300, 482)]),
}


def circles(number, colour=None):
    if number == 1:
        return great_coin()
    r, places = COINS[number]
    return "".join(coin(x, y, r, colour or c) for x, y, c in places)


# --- bamboo -------------------------------------------------------------------------------------

def cane(x, y, height, colour, turn=0, width=62):
    """Two joints of bamboo with a light line along them."""
    h, w, waist, gap = height / 2, width / 2, width * .34, 5
    joint = (f"M{-w:g} {-h + 14:g}Q{-w:g} {-h:g} {-w + 14:g} {-h:g}H{w - 14:g}Q{w:g} {-h:g} {w:g} {-h + 14:g}"
             f"Q{waist:g} {-h / 2:g} {w:g} {-gap - 12:g}V{-gap:g}H{-w:g}V{-gap - 12:g}Q{-waist:g} {-h / 2:g} {-w:g} {-h + 14:g}Z")
    half = (f'<path d="{joint}" fill="{colour}"/>'
            f'<path d="M0 {-h + 26:g}V{-gap - 24:g}" stroke="{IVORY}" stroke-width="{width * .15:g}" stroke-linecap="round"/>')
    return (f'<g transform="translate({x:g} {y:g}) rotate({turn:g})">{half}<g transform="scale(1-1)">{half}</g></g>')


UP, DOWN = 216, 584
CANES = {
    2: (300, 74, [(M, UP, GREEN), (M, DOWN, GREEN)]),
    3: (300, 74, [(M, UP, GREEN), (170, DOWN, GREEN), (430, DOWN, GREEN)]),
    4: (300, 74, [(170, UP, GREEN), (430, UP, GREEN), (170, DOWN, GREEN), (430, DOWN, GREEN)]),
    5: (290, 72, [(130, UP, GREEN), (470, UP, GREEN), (M, 400, RED), (130, DOWN, GREEN), (470, DOWN, GREEN)]),
    6: (300, 72, [(x, y, GREEN) for y in (UP, DOWN) for x in (130, 300, 470)]),
    7: (206, 70, [(M, 146, RED)] + [(x, y, GREEN) for y in (410, 646) for x in (130, 300, 470)]),
    9: (214, 70, [(x, y, RED if x == 300 else GREEN) for y in (154, 400, 646) for x in (130, 300, 470)]),
}


def bird():
    feathers = ""
    for turn, length in ((-62, 300), (-40, 330), (-18, 318), (2, 270)):
        feathers += (f'<g transform="translate(352 470) rotate({turn})"><path d="M-12 0L-7 {length - 60}H7L12 0Z" fill="{GREEN}"/>'
                     f'<path d="M0 {length - 118}C46 {length - 70} 44 {length} 0 {length}C-44 {length} -46 {length - 70} 0 {length - 118}Z" fill="{GREEN}"/>'
                     f'<circle cy="{length - 38}" r="25" fill="{IVORY}"/><circle cy="{length - 38}" r="17" fill="{RED}"/></g>')
    crest = "".join(f'<path d="M232 130L{x} {y}" stroke="{GREEN}" stroke-width="11"/>' + disc(x, y, 17, RED)
                    for x, y in ((190, 62), (248, 48), (304, 70)))
    legs = (f'<path d="M226 560L212 700M212 690L150 722M212 690L214 738M212 690L268 722M280 570L290 650" fill="none" '
            f'stroke="{RED}" stroke-width="20" stroke-linecap="round" stroke-linejoin="round"/>')
    body = (f'<path d="M150 190C152 96 300 90 306 196C310 262 352 300 400 362C452 430 462 520 416 566C340 612 214 604 170 520'
            f'C126 430 176 340 172 268C168 240 150 226 150 190Z" fill="{GREEN}"/>')
    wing = (f'<path d="M236 356C310 330 392 392 420 520C340 540 236 500 236 356Z" fill="{IVORY}"/>'
            f'<path d="M254 372C316 356 380 410 402 506C336 516 254 476 254 372Z" fill="{BLUE}"/>'
            f'<path d="M282 400C322 404 358 446 378 490M274 430C300 452 330 474 360 492" fill="none" stroke="{IVORY}" stroke-width="9" stroke-linecap="round"/>')
    head = (f'<path d="M166 168L70 204L164 226Z" fill="{RED}"/>' + disc(222, 178, 27, IVORY) + disc(216, 178, 15, INK))
    return legs + feathers + crest + body + wing + head


def bamboo(number, colour=None):
    if number == 1:
        return bird()
    if number == 8:  # M over W
        art = ""
        for mirror in ("", ' transform="matrix(1 0 0-1 0 800)"'):
            art += (f"<g{mirror}>" + cane(104, 214, 300, GREEN) + cane(496, 214, 300, GREEN)
                    + cane(222, 226, 290, GREEN, -34, 58) + cane(378, 226, 290, GREEN, 34, 58) + "</g>")
        return art
    height, width, places = CANES[number]
    return "".join(cane(x, y, height, colour or c, 0, width) for x, y, c in places)


# --- honours ------------------------------------------------------------------------------------

HONOURS = {1: ("東", "kaisho", INK, 16), 2: ("南", "gyosho", INK, 8), 3: ("西", "gyosho", INK, 8), 4: ("北", "kaisho", INK, 18),
           6: ("發", "kaisho", GREEN, 18), 7: ("中", "gyosho", RED, 8)}


def honour(number):
    if number == 5:  # a frame, so that it is not taken for a tile whose face is missing
        return f'<rect x="84" y="92" width="432" height="616" rx="34" fill="none" stroke="{BLUE}" stroke-width="16"/>'
    char, hand, colour, weight = HONOURS[number]
    return brushed(char, (62, 96, 476, 608), colour, hand, weight, 1.3)


# --- the two looks ------------------------------------------------------------------------------

CORNER = f'<path d="M452 0H544Q600 0 600 56V148Z" fill="{RED}"/>'  # tells a red five without its colour

DEFS = ('<linearGradient id="i" x2="0" y2="1"><stop stop-color="#fffdf5"/><stop offset="1" stop-color="#f4ecd8"/></linearGradient>')


def table_look(art):
    return (f'<defs>{DEFS}</defs><rect width="600" height="800" rx="56" fill="url(#i)"/>{art}'
            '<rect x="6" y="6" width="588" height="788" rx="50" fill="none" stroke="#b9ae92" stroke-opacity=".7" stroke-width="12"/>')


def front_look(art):
    return (f'<defs>{DEFS}<linearGradient id="s" x2="0" y2="1"><stop offset=".9" stop-color="#d9ceb2"/><stop offset="1" stop-color="#a3906a"/>'
            '</linearGradient></defs><rect width="600" height="800" rx="62" fill="url(#s)"/>'
            '<rect width="600" height="762" rx="62" fill="url(#i)"/>'
            f'<g transform="translate(15 4) scale(.95)">{art}</g>'
            '<rect x="7" y="7" width="586" height="748" rx="55" fill="none" stroke="#fff" stroke-width="10"/>'
            '<rect x="2" y="2" width="596" height="796" rx="60" fill="none" stroke="#8f8263" stroke-opacity=".55" stroke-width="4"/>')


BACK = ('<defs><linearGradient id="b" x2="0" y2="1"><stop stop-color="#e3a03a"/><stop offset="1" stop-color="#c67a1c"/></linearGradient></defs>'
        '<rect width="600" height="800" rx="56" fill="url(#b)"/>'
        '<rect x="10" y="10" width="580" height="780" rx="48" fill="none" stroke="#f6cf84" stroke-opacity=".75" stroke-width="14"/>')


def save(name, body):
    path = HERE / f"{name}.svg"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 800">{body}</svg>\n')


def draw():
    faces = {"blank": "", "m0": character(5, RED) + CORNER, "p0": circles(5, RED) + CORNER, "s0": bamboo(5, RED) + CORNER}
    for n in range(1, 10):
        faces[f"m{n}"], faces[f"p{n}"], faces[f"s{n}"] = character(n), circles(n), bamboo(n)
    for n in range(1, 8):
        faces[f"z{n}"] = honour(n)
    for name, art in faces.items():
        save(name, table_look(art))
        save(f"front/{name}", front_look(art))
    save("back", BACK)
    save("front/back", BACK)


if __name__ == "__main__":
    draw()
