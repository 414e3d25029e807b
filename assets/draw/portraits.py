"""Player icons: round portraits put together from few parts, so that they look like one family."""
from paper import save

WHITE, INK, PINK, BEAK = "#fffaf0", "#2a2224", "#f0928f", "#f2a12e"


def dot(x, y, rx, colour, ry=None, turn=0):
    spin = f' transform="rotate({turn} {x} {y})"' if turn else ""
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry or rx}" fill="{colour}"{spin}/>'


def pair(x, y, rx, colour, ry=None, turn=0):
    """The same on both sides of the face; x counts from its middle."""
    return dot(100 - x, y, rx, colour, ry, -turn) + dot(100 + x, y, rx, colour, ry, turn)


def shape(path, colour):
    return f'<path d="{path}" fill="{colour}"/>'


def mirrored(path, colour):
    return shape(path, colour) + f'<g transform="matrix(-1 0 0 1 200 0)">{shape(path, colour)}</g>'


def lines(path, colour=INK, width=5):
    return (
        f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linecap="round" '
        'stroke-linejoin="round"/>'
    )


def head(colour, rx=62, ry=56, y=112):
    return dot(100, y, rx, colour, ry)


def eyes(apart=25, y=106, r=8.5):
    return (
        pair(apart, y, r, INK)
        + dot(100 - apart + 3, y - 3, r * 0.32, WHITE)
        + dot(100 + apart + 3, y - 3, r * 0.32, WHITE)
    )


def smile(y=134, nose=INK, width=7):
    return dot(100, y - 9, width, nose, width * 0.72) + lines(
        f"M86 {y}Q93 {y + 8} 100 {y - 2}Q107 {y + 8} 114 {y}", INK, 4
    )


def cheeks(y=126):
    return pair(42, y, 9, PINK, 6)


def beak(y=122, colour=BEAK, wide=15, high=13):
    return shape(f"M{100 - wide} {y}Q100 {y - high} {100 + wide} {y}Q100 {y + high * 1.7} {100 - wide} {y}Z", colour)


POINTED = "M44 104L42 40Q74 46 92 70Z"
INNER = "M54 82L53 56Q68 60 78 70Z"


def cat(fur, inner=PINK, marks="", muzzle=WHITE):
    return (
        mirrored(POINTED, fur)
        + mirrored(INNER, inner)
        + head(fur)
        + marks
        + dot(100, 134, 26, muzzle, 18)
        + eyes()
        + smile(136, PINK)
        + lines("M36 118L58 122M34 134L57 132M164 118L142 122M166 134L143 132", INK, 3)
    )


def bear(fur, muzzle, ears=None, marks=""):
    return (
        pair(46, 66, 21, ears or fur)
        + pair(46, 66, 11, muzzle)
        + head(fur)
        + marks
        + dot(100, 132, 24, muzzle, 18)
        + eyes()
        + smile(136)
    )


def dog(fur, face, ears):
    return (
        mirrored(ears, fur)
        + head(fur)
        + shape("M100 96Q70 92 46 118Q56 166 100 168Q144 166 154 118Q130 92 100 96Z", face)
        + pair(23, 86, 7, face, 5)
        + eyes()
        + smile(136)
    )


def rabbit(fur):
    return (
        pair(24, 52, 15, fur, 42, 8)
        + pair(24, 54, 7, PINK, 30, 8)
        + head(fur, 58, 50, 120)
        + eyes(24, 114)
        + smile(140, PINK)
        + cheeks(132)
    )


def bird(feathers, mask, crown="", cap=None):
    return (
        crown
        + head(feathers, 60, 58, 110)
        + pair(24, 116, 29, mask, 32)
        + (shape(cap[0], cap[1]) if cap else "")
        + eyes(26, 108)
        + beak()
    )


def tiger():
    stripes = lines(
        "M100 58V78M84 60L88 76M116 60L112 76M42 104L58 108M40 120L56 120M158 104L142 108M160 120L144 120", INK, 7
    )
    return (
        pair(46, 68, 19, "#f0962c")
        + pair(46, 68, 10, WHITE)
        + head("#f0962c")
        + stripes
        + dot(100, 134, 27, WHITE, 20)
        + eyes()
        + smile(136, PINK)
    )


def lion():
    mane = "".join(
        f'<ellipse cx="100" cy="50" rx="19" ry="22" fill="#a8561b" transform="rotate({i * 30} 100 112)"/>'
        for i in range(12)
    )
    return (
        mane
        + dot(100, 112, 62, "#a8561b")
        + head("#f3b64c", 50, 48, 114)
        + dot(100, 134, 22, WHITE, 16)
        + eyes(21, 108)
        + smile(136)
    )


def monkey():
    return (
        pair(60, 112, 19, "#8a5636")
        + pair(60, 112, 11, "#f3c8a0")
        + head("#8a5636")
        + pair(20, 106, 24, "#f3c8a0", 26)
        + dot(100, 134, 38, "#f3c8a0", 26)
        + eyes(20)
        + lines("M94 122V123M106 122V123", INK, 5)
        + lines("M80 136Q100 154 120 136", INK, 4)
    )


def pig():
    return (
        mirrored("M46 94Q36 54 48 46Q76 52 84 70Z", "#ec8f98")
        + head("#f7b3b6")
        + eyes(30, 100)
        + dot(100, 126, 24, "#ec8f98", 18)
        + pair(8, 126, 4, INK, 6)
        + lines("M86 152Q100 160 114 152", INK, 4)
    )


def cow():
    return (
        mirrored("M60 74Q46 62 50 40Q66 48 78 62Z", "#e6d2a4")
        + mirrored("M52 92Q24 92 20 76Q40 68 62 78Z", INK)
        + head(WHITE, 56, 56)
        + shape("M100 57Q150 58 155 104Q140 128 118 116Q100 100 100 57Z", INK)
        + dot(100, 142, 38, PINK, 24)
        + pair(14, 138, 4, INK, 6)
        + dot(75, 104, 8.5, INK)
        + dot(125, 104, 11, WHITE)
        + dot(125, 104, 8.5, INK)
        + lines("M88 152Q100 158 112 152", INK, 4)
    )


def frog():
    return (
        pair(32, 66, 24, "#5fb04b")
        + head("#5fb04b", 68, 50, 118)
        + pair(32, 66, 15, WHITE)
        + pair(32, 67, 9, INK)
        + dot(100, 146, 46, "#cfe8a4", 20)
        + lines("M56 122Q100 156 144 122", INK, 5)
        + lines("M94 108V109M106 108V109", INK, 4)
        + cheeks(118)
    )


def panda():
    return (
        pair(48, 64, 22, INK)
        + head(WHITE)
        + pair(26, 108, 17, INK, 20, 30)
        + pair(24, 105, 7.5, WHITE)
        + pair(24, 105, 5, INK)
        + smile(138)
    )


def koala():
    return (
        pair(58, 84, 29, "#8d9aa6")
        + pair(58, 84, 17, "#f1d0d0")
        + head("#a9b6c1", 56, 54)
        + eyes(28, 104)
        + dot(100, 122, 13, INK, 18)
        + lines("M86 148Q100 156 114 148", INK, 4)
    )


def tanuki():
    return (
        pair(44, 66, 20, "#5a4334")
        + head("#a37b56")
        + mirrored("M100 112Q84 88 56 96Q38 108 42 128Q70 140 92 122Z", "#4a362b")
        + dot(100, 136, 25, "#f2dfc0", 19)
        + pair(25, 108, 8, WHITE)
        + pair(25, 108, 5.5, INK)
        + smile(138)
    )


def fox():
    return (
        mirrored("M42 104L36 34Q72 44 92 72Z", "#e27628")
        + mirrored("M50 80L48 52Q64 58 76 70Z", INK)
        + shape("M38 96Q100 36 162 96Q166 134 100 172Q34 134 38 96Z", "#e27628")
        + mirrored("M100 172Q100 130 74 122Q50 116 39 112Q46 146 100 172Z", WHITE)
        + eyes(27, 108)
        + dot(100, 160, 9, INK, 7)
    )


def owl():
    return (
        mirrored("M48 96L40 44Q72 50 90 66Z", "#7b5a3c")
        + head("#7b5a3c", 62, 60)
        + pair(25, 104, 29, "#f4e3c1")
        + pair(25, 104, 17, "#f2b632")
        + pair(25, 104, 10, INK)
        + dot(71, 100, 3, WHITE)
        + dot(121, 100, 3, WHITE)
        + beak(126, "#d9822b", 10, 9)
    )


def sparrow():
    return (
        head("#fff3dc", 62, 58, 112)
        + shape("M36 112Q38 50 100 50Q162 50 164 112Q150 84 124 92Q108 96 100 112Q92 96 76 92Q50 84 36 112Z", "#95502a")
        + pair(44, 130, 12, "#4a332a")
        + eyes(25, 112)
        + shape("M84 124Q100 112 116 124L100 148Z", "#4a3c36")
        + lines("M88 126Q100 132 112 126", "#8b7a70", 3)
    )


def penguin():
    return (
        head("#27384a", 62, 60)
        + pair(23, 112, 28, WHITE, 32)
        + dot(100, 140, 36, WHITE, 28)
        + eyes(24, 106)
        + beak(122)
        + cheeks(128)
    )


def chick():
    return (
        lines("M100 56Q92 38 82 40M100 56Q102 36 112 34", "#e8a81e", 7)
        + head("#ffdb58", 60, 58)
        + eyes(28, 104)
        + beak(120)
        + cheeks(122)
    )


def crane():
    return (
        shape("M58 200Q50 150 66 104L116 108Q104 150 130 200Z", INK)
        + dot(94, 90, 38, WHITE)
        + shape("M58 78Q84 34 128 72Q92 62 58 78Z", "#d3262b")
        + shape("M126 80L192 102L122 108Z", "#d9b45a")
        + dot(106, 88, 8, INK)
        + dot(109, 85, 2.6, WHITE)
    )


def mouse():
    return (
        pair(50, 66, 31, "#9aa5b1")
        + pair(50, 66, 20, "#f4bcbc")
        + head("#b4bec8", 54, 50, 118)
        + eyes(22, 112)
        + smile(140, PINK, 8)
        + lines("M40 130L62 132M160 130L138 132", INK, 3)
    )


def hamster():
    return (
        pair(44, 68, 16, "#e2a45a")
        + pair(44, 68, 8, PINK)
        + head("#e2a45a", 66, 56)
        + shape("M100 60Q112 96 100 118Q88 96 100 60Z", WHITE)
        + pair(30, 138, 32, WHITE, 24)
        + eyes(27)
        + smile(134, PINK)
        + cheeks(128)
    )


def deer():
    return (
        lines("M72 66Q60 46 66 24M64 46L48 34M128 66Q140 46 134 24M136 46L152 34", "#8a5a34", 8)
        + pair(56, 86, 19, "#c58a52", 10, 20)
        + head("#c58a52", 48, 58, 116)
        + dot(100, 146, 25, "#f6e2c4", 22)
        + pair(12, 78, 4, WHITE)
        + dot(100, 68, 4, WHITE)
        + eyes(25, 108)
        + smile(146, INK, 9)
    )


def elephant():
    return (
        pair(62, 104, 34, "#7c93a8", 40)
        + pair(62, 106, 21, "#c5aab4", 27)
        + head("#93a9bc", 48, 52, 104)
        + eyes(23, 98)
        + lines("M100 116V150Q100 170 120 164", "#93a9bc", 26)
        + lines("M90 128H110M90 142H110", "#7c93a8", 4)
    )


def sheep():
    wool = "".join(
        f'<circle cx="100" cy="56" r="21" fill="{WHITE}" transform="rotate({i * 36} 100 108)"/>' for i in range(10)
    )
    return (
        wool
        + dot(100, 108, 52, WHITE)
        + pair(50, 108, 17, "#4c4348", 9, 24)
        + head("#5d5258", 36, 42, 118)
        + pair(15, 110, 8, WHITE)
        + pair(15, 111, 5, INK)
        + lines("M90 136Q100 144 110 136", WHITE, 4)
    )


def whale():
    return (
        lines("M100 62V44M100 46Q86 24 74 36M100 46Q114 24 126 36", "#dff3ff", 7)
        + shape("M28 112Q40 60 104 62Q170 66 172 122Q150 164 98 162Q42 160 28 112Z", "#2f78b7")
        + shape("M32 124Q96 140 170 128Q148 164 98 162Q50 160 32 124Z", "#e9f5fb")
        + eyes(36, 108, 8)
        + lines("M88 122Q100 132 112 122", INK, 4)
        + cheeks(120)
    )


def octopus():
    legs = "".join(
        f'<circle cx="{x}" cy="{y}" r="15" fill="#d8483c"/>'
        for x, y in ((48, 152), (74, 162), (100, 165), (126, 162), (152, 152))
    )
    return (
        legs
        + head("#e65a4b", 56, 56, 100)
        + eyes(22, 104)
        + dot(100, 126, 11, "#b52f2a", 10)
        + dot(100, 126, 5, INK)
        + shape("M52 68Q100 44 148 68L144 78Q100 58 56 78Z", WHITE)
        + dot(100, 60, 8, "#d3262b")
    )


def daruma():
    return (
        head("#c9252b", 66, 64, 108)
        + dot(100, 112, 44, "#f7dcb8", 36)
        + lines("M62 92Q74 80 92 92M138 92Q126 80 108 92", INK, 9)
        + pair(20, 110, 12, WHITE)
        + pair(20, 110, 6, INK)
        + lines("M72 134Q86 128 96 134M128 134Q114 128 104 134", INK, 6)
        + lines("M80 164Q100 172 120 164", "#f0c04a", 7)
    )


def dragon():
    return (
        lines("M66 66Q56 42 68 28M134 66Q144 42 132 28", "#f0c04a", 10)
        + mirrored("M46 120Q22 110 26 86Q44 90 56 100Z", "#1f7a58")
        + head("#2f9d74", 56, 54, 108)
        + dot(100, 138, 38, "#8ed6a6", 26)
        + pair(24, 100, 13, "#ffe27a")
        + pair(24, 100, 7, INK, 10)
        + pair(13, 130, 4, INK)
        + lines("M76 146Q100 160 124 146", INK, 4)
        + lines("M66 140Q36 148 34 168M134 140Q164 148 166 168", "#f0c04a", 5)
        + shape("M92 56L100 38L108 56L104 74H96Z", "#f0c04a")
    )


def fuji():
    return (
        dot(138, 62, 22, "#e0432f")
        + shape("M6 160L78 66Q100 58 122 66L194 160V200H6Z", "#2f5d8f")
        + shape("M78 66Q100 58 122 66L142 92L126 86L114 102L100 88L86 102L74 86L58 92Z", WHITE)
        + shape("M0 150Q50 136 100 150T200 150V200H0Z", "#e9f1f4")
    )


def wave():
    return (
        dot(60, 66, 24, "#fbe7a5")
        + shape(
            "M0 140Q40 150 66 116Q92 62 150 66Q178 70 180 96Q160 82 142 94Q128 108 144 134Q164 152 200 140V200H0Z",
            "#1f5f9f",
        )
        + lines("M74 124Q98 78 146 78M92 136Q104 104 128 94M10 162Q50 172 90 158T190 160", "#dff0f7", 7)
    )


def blossom():
    petals = "".join(
        f'<g transform="rotate({i * 72} 100 100)"><circle cx="100" cy="62" r="27" fill="#f7a9bb"/></g>'
        for i in range(5)
    )
    stamens = "".join(
        f'<g transform="rotate({i * 72 + 36} 100 100)"><path d="M100 100V70" stroke="#c63a5c" stroke-width="4"/>'
        '<circle cx="100" cy="68" r="5" fill="#f4cf56"/></g>'
        for i in range(5)
    )
    return petals + dot(100, 100, 22, "#fbd3dc") + stamens + dot(100, 100, 8, "#c63a5c")


SHIBA = "M46 100L44 42Q76 50 92 72Z"
CAST = [  # number by number; players keep theirs, so new ones go to the end
    ("#7cc0b4", sparrow()),
    ("#f2c46d", cat("#3d3a44", "#8b6f86", muzzle="#57525e")),
    ("#8fc7e8", dog("#d98a3d", WHITE, SHIBA)),
    ("#b9d98c", fox()),
    ("#f0b48a", tanuki()),
    ("#9ad0a0", rabbit(WHITE)),
    ("#e9d08c", bear("#8a5a3a", "#e8c9a0")),
    ("#a8d977", panda()),
    ("#f3d3a2", koala()),
    ("#6fb3a2", tiger()),
    ("#7fb4df", lion()),
    ("#f2d25f", monkey()),
    ("#a7d8d0", pig()),
    ("#8ecb7b", cow()),
    ("#f6e08a", frog()),
    ("#8ad0ee", penguin()),
    ("#46507a", owl()),
    ("#7ed0c4", chick()),
    ("#5a86b8", crane()),
    ("#f3c0a6", mouse()),
    ("#b6a4de", hamster()),
    ("#8fbf7a", deer()),
    ("#f5dd93", elephant()),
    ("#86c56e", sheep()),
    ("#f7d79a", whale()),
    ("#5aa6c4", octopus()),
    ("#f3e2b4", daruma()),
    ("#7a3f58", dragon()),
    ("#f6c9a8", fuji()),
    ("#f0a27c", wave()),
    ("#4c8a72", blossom()),
    (
        "#e58a8f",
        cat(
            WHITE,
            PINK,
            shape("M100 56Q60 56 44 92Q70 108 90 90Z", "#e08a34")
            + shape("M110 57Q146 62 157 96Q132 100 118 84Z", "#3d3a44"),
        ),
    ),
    ("#d9e6ee", bear("#ffffff", "#e4edf2", "#ffffff")),
    ("#c9a7d8", rabbit("#b98a64")),
]


def draw():
    for number, (ground, art) in enumerate(CAST, 1):
        save(
            f"icons/usericon_{number}",
            200,
            200,
            '<defs><clipPath id="c"><circle cx="100" cy="100" r="98"/></clipPath></defs><g clip-path="url(#c)">'
            f'<path d="M0 0H200V200H0Z" fill="{ground}"/>'
            f'<path d="M0 200V168Q100 128 200 168V200Z" fill="#000" fill-opacity=".1"/>{art}</g>',
        )


if __name__ == "__main__":
    draw()
