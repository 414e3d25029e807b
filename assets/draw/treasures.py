"""What can be earned and worn: rewards, packs, titles, and the pictures of the shop."""
from brush import brushed
from grades import BRONZE, GILT, SHIELD, SILVER, star
from marks import GOLD, IVORY, run
from paper import save

DIAMOND = ("#ffffff", "#aeeaff", "#5b8fe0")
GREEN, BLUE, RED = ("#45b27c", "#17603f"), ("#4c9fe6", "#1a4f8e"), ("#e2503c", "#8f1716")
PURPLE, AMBER, PINK = ("#9a66d8", "#4a2380"), ("#f59a3a", "#b4500e"), ("#ffd0d8", "#f08aa2")
RUNS = {"gilt": GILT, "silver": SILVER, "bronze": BRONZE, "diamond": DIAMOND, "green": GREEN, "blue": BLUE, "red": RED,
        "purple": PURPLE, "amber": AMBER, "pink": PINK, "coin": ("#ffe9a0", "#f2bd45", "#c98518"),
        "wood": ("#8a4f2a", "#4a2410"), "night": ("#34506b", "#101c2c")}
DARK = "#5a3408"


def picture(name, body, width=200, height=200):
    used = "".join(run(key, *colours) for key, colours in RUNS.items() if f"url(#{key})" in body)
    save(name, width, height, f"<defs>{used}</defs>{body}")


def at(x, y, size, body, turn=0):
    """A drawing of 200 by 200, with its middle at x, y."""
    return f'<g transform="translate({x} {y})rotate({turn})scale({size:g})translate(-100 -100)">{body}</g>'


def line(text, x, y, size, colour, weight=5):
    return "".join(brushed(c, (x + i * size, y, size * 0.94, size), colour, "kaisho", weight) for i, c in enumerate(text))


def glint(x, y, r):
    return f'<path d="M{x} {y - r}q0 {r} {r} {r}q-{r} 0-{r} {r}q0-{r}-{r}-{r}q{r} 0 {r}-{r}Z" fill="#fffbe9"/>'


def coin():
    dots = "".join(f'<circle cx="{x}" cy="{y}" r="8"/>' for x, y in ((100, 53), (147, 100), (100, 147), (53, 100)))
    return (
        f'<circle cx="100" cy="106" r="86" fill="#8a5410"/><circle cx="100" cy="99" r="86" fill="url(#coin)" stroke="{DARK}" stroke-width="4"/>'
        '<circle cx="100" cy="99" r="68" fill="#e9ab32" stroke="#b87914" stroke-width="5"/>'
        f'<g fill="#fff0b8">{dots}</g><rect x="77" y="77" width="46" height="46" rx="6" fill="{DARK}" stroke="#fff0b8" stroke-width="8"/>'
        '<path d="M30 80A74 74 0 0 1 78 28" fill="none" stroke="#fffbe9" stroke-width="6" stroke-linecap="round"/>'
    )


def stack(x, bottom, count):
    return "".join(
        f'<path d="M{x - 32} {y}v10a32 12 0 0 0 64 0v-10Z" fill="#c98518" stroke="{DARK}" stroke-width="2.5"/>'
        f'<ellipse cx="{x}" cy="{y}" rx="32" ry="12" fill="url(#coin)" stroke="{DARK}" stroke-width="2.5"/>'
        for y in range(bottom, bottom - 12 * count, -12)
    )


def pile():
    return stack(100, 138, 9) + stack(46, 152, 5) + stack(154, 152, 4) + at(100, 150, 0.46, coin()) + glint(160, 60, 16)


def ticket(colour, emblem):
    return (
        f'<path d="M18 48H182q10 0 10 10V84a16 16 0 0 0 0 32V142q0 10-10 10H18q-10 0-10-10V116a16 16 0 0 0 0-32V58q0-10 10-10Z" '
        f'fill="url(#{colour})" stroke="url(#gilt)" stroke-width="7"/>'
        f'<path d="M142 58V144" stroke="{GOLD}" stroke-width="4" stroke-dasharray="7 7"/>{glint(160, 100, 11)}{emblem}'
    )


def entry(colour, sign):
    return ticket(colour, brushed(sign, (44, 62, 78, 76), IVORY, "kaisho", 5))


def clock(colour, emblem):
    face = (
        f'<circle cx="150" cy="146" r="38" fill="{IVORY}" stroke="url(#gilt)" stroke-width="9"/>'
        '<path d="M150 122V146L166 156" fill="none" stroke="#1a1b24" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>'
    )
    return at(98, 86, 0.96, ticket(colour, emblem), -12) + face


def bust(colour):
    return f'<g fill="{colour}"><circle cx="100" cy="80" r="27"/><path d="M54 146q4-36 46-36t46 36q-46 26-92 0Z"/></g>'


def gem(colour, metal, emblem):
    return (
        f'<path d="{star(3, 90, 90)}" fill="url(#{colour})" stroke="url(#{metal})" stroke-width="12" stroke-linejoin="round"/>'
        f'<path d="M100 18L171 59L29 120V59Z" fill="#fff" opacity=".14"/>{emblem}'
    )


def crown(colour):
    return f'<path d="M52 134L42 70L76 96L100 54L124 96L158 70L148 134Z" fill="{colour}" stroke="{colour}" stroke-width="8" stroke-linejoin="round"/>'


RP = ('<path d="M52 130V70H76a17 17 0 0 1 0 34H52M74 104L92 130M114 130V70H138a17 17 0 0 1 0 34H114" fill="none" '
      f'stroke="{IVORY}" stroke-width="14" stroke-linecap="round" stroke-linejoin="round"/>')


def rewards():
    piece = (
        '<path d="M44 44H128L112 68L146 84L122 106L160 126L138 156H44q-10 0-10-10V118a18 18 0 0 0 0-36V54q0-10 10-10Z" '
        f'fill="url(#amber)" stroke="url(#gilt)" stroke-width="8" stroke-linejoin="round"/>{glint(86, 100, 28)}'
    )
    for number, body in enumerate((
        at(100, 100, 1.15, piece, -14) + glint(166, 44, 15),
        at(100, 100, 0.96, entry("green", "東"), -14),
        coin(),
        at(100, 100, 0.96, entry("blue", "半"), -14),
        f'<circle cx="100" cy="100" r="84" fill="url(#green)" stroke="url(#gilt)" stroke-width="12"/>{bust(IVORY)}',
        gem("blue", "silver", at(100, 96, 0.9, bust(IVORY))),
        f'<path d="{SHIELD}" fill="url(#red)" stroke="url(#gilt)" stroke-width="11" stroke-linejoin="round"/>{at(100, 98, 0.85, crown(IVORY))}',
        gem("purple", "gilt", at(100, 102, 0.8, crown(IVORY))),
        clock("red", line("無料", 30, 72, 54, IVORY, 4)),
        clock("purple", at(82, 100, 0.85, RP)),
        f'<path d="{star(12, 96, 82)}" fill="url(#gilt)"/><circle cx="100" cy="100" r="73" fill="url(#red)"/>{at(100, 100, 0.9, RP)}',
    ), 1):
        picture(f"rewards/{number}", body)
    picture("rewards/coin_other", pile())
    return piece


def packs():
    bag = (
        f'<path d="M72 62L54 24q46-14 92 0L128 62q54 34 52 88q-2 40-80 40t-80-40q-2-54 52-88Z" fill="url(#red)" stroke="#5d0a0e" stroke-width="4"/>'
        f'<path d="M66 62q34 12 68 0" fill="none" stroke="{GOLD}" stroke-width="10" stroke-linecap="round"/>'
        f'{brushed("福", (62, 88, 76, 80), "#ffe9a0", "kaisho", 4)}{at(164, 164, 0.32, coin())}{glint(172, 52, 15)}'
    )
    heap = "".join(at(x, y, 0.32, coin(), x) for x, y in ((100, 48), (66, 62), (136, 60), (42, 88), (84, 84), (122, 86), (160, 88)))
    chest = (
        f'{heap}<rect x="12" y="92" width="176" height="94" rx="8" fill="url(#wood)" stroke="#24130b" stroke-width="4"/>'
        '<path d="M12 100H188M12 178H188M32 94V184M168 94V184" stroke="#d9ab4e" stroke-width="12"/>'
        f'{line("千両", 48, 113, 53, "#ffe9a0", 3)}{glint(176, 36, 16)}{glint(26, 40, 11)}'
    )
    few = at(68, 84, 0.52, coin(), -15) + at(136, 92, 0.52, coin(), 20) + at(98, 132, 0.56, coin())
    for number, body in enumerate((few, pile(), bag, chest), 1):
        picture(f"words/pack_coin_{number}", body)
    for name, colour, sign in (("ticket", "green", "東"), ("hanchan", "blue", "半")):
        for number, count in enumerate((1, 3, 5), 1):
            behind = "".join(at(100, 100 - 8 * i + 6 * (count - 1), 0.82, ticket(colour, ""), -12 - 6 * i) for i in range(count - 1, 0, -1))
            picture(f"words/pack_{name}_{number}", behind + at(100, 100 + 6 * (count - 1), 0.82, entry(colour, sign), -12))
    picture("words/pack_pass", at(100, 100, 0.96, ticket("night", line("嵐雀", 30, 72, 54, "#ffe9a0", 4)), -14))
    edge = 'stroke="#a8435f" stroke-width="4" stroke-linejoin="round"'
    picture("words/piggy_bank", (
        f'{at(94, 34, 0.3, coin())}<path d="M24 112q-20-4-14-18t16 0" fill="none" stroke="#f08aa2" stroke-width="6" stroke-linecap="round"/>'
        f'<g fill="#e9799a" {edge}><rect x="50" y="150" width="28" height="38" rx="9"/><rect x="112" y="150" width="28" height="38" rx="9"/></g>'
        f'<ellipse cx="98" cy="118" rx="76" ry="58" fill="url(#pink)" {edge}/><path d="M122 72L146 46L156 84Z" fill="#f5a0b5" {edge}/>'
        f'<rect x="160" y="104" width="32" height="38" rx="14" fill="#f5a0b5" {edge}/><path d="M172 118v9M182 118v9" stroke="#a8435f" stroke-width="4" stroke-linecap="round"/>'
        '<circle cx="142" cy="104" r="6" fill="#1a1b24"/><ellipse cx="136" cy="128" rx="11" ry="7" fill="#ef7795"/>'
        f'<path d="M74 72q20-5 40 0" fill="none" stroke="#7a2740" stroke-width="7" stroke-linecap="round"/>{glint(58, 104, 13)}'
    ))


def titles():
    """Two characters on a plaque; the higher the colour, the richer its rim."""
    names = ("新人 見習 常連 門前 鳴手 若葉", "速攻 堅守 技巧 強運 粘腰 疾風", "達人 名人 豪腕 鉄壁 軍師 雷光", "雀豪 雀聖 無双 天運 龍神 嵐雀")
    rims = (
        '<circle cx="100" cy="100" r="94" fill="url(#bronze)"/>',
        f'<path d="{star(4, 98, 98)}" transform="rotate(22.5 100 100)" fill="url(#silver)"/>',
        f'<path d="{star(16, 100, 86)}" fill="url(#gilt)"/>',
        f'<path d="{star(8, 100, 74)}" transform="rotate(22.5 100 100)" fill="#8f7be8"/><path d="{star(8, 100, 82)}" fill="url(#diamond)"/>',
    )
    fields = (("#2f7a58", "#0f3324"), ("#2f6fb0", "#102c52"), ("#c0281f", "#54090c"), ("#4a2f86", "#0c0818"))
    for rank, (row, rim, field, metal) in enumerate(zip(names, rims, fields, (BRONZE, SILVER, GILT, DIAMOND))):
        for i, name in enumerate(row.split()):
            stars = "".join(glint(100 + 20 * (k - rank / 2), 152, 9) for k in range(rank + 1))
            picture(f"degrees/userdegree_{6 * rank + i + 1}", (
                f'<defs>{run("f", *field)}</defs>{rim}<circle cx="100" cy="100" r="79" fill="url(#f)" stroke="{metal[2]}" stroke-width="3"/>'
                f'{at(100, 42, 0.26, crown(metal[1]))}{line(name, 29, 62, 73, IVORY, 4)}{stars}'
            ))


def shop(piece):
    film = (
        '<rect x="14" y="34" width="150" height="112" rx="20" fill="url(#night)" stroke="url(#gilt)" stroke-width="9"/>'
        f'<path d="M72 64L116 90L72 116Z" fill="{IVORY}" stroke="{IVORY}" stroke-width="8" stroke-linejoin="round"/>'
    )
    picture("words/icon_movie", film + at(108, 154, 0.5, piece, -14) + at(158, 146, 0.42, coin()))
    picture("words/icon_movie_2", film + at(150, 144, 0.5, coin()))
    picture("words/icon_movie_3", film + at(148, 144, 0.64, piece, -14))
    picture("words/icon_movie_off", at(100, 108, 0.8, at(111, 100, 1, film)) + (
        '<g fill="none" stroke="#ff6a55" stroke-width="14"><circle cx="100" cy="100" r="90"/><path d="M36 36L164 164"/></g>'
    ))
    for name, colour, prize in (("coin", "red", pile()), ("ticket", "green", at(100, 100, 1.1, piece, -14))):
        picture(f"words/offerwall_{name}", (
            f'<rect x="4" y="4" width="992" height="192" rx="26" fill="url(#{colour})" stroke="url(#gilt)" stroke-width="8"/>'
            f'{at(120, 100, 0.82, prize)}{line("無料報酬", 280, 40, 120, IVORY, 6)}{glint(850, 70, 34)}{glint(910, 130, 22)}'
        ), 1000, 200)
    for number, (name, colour) in enumerate((("東風", "green"), ("半荘", "blue"), ("三麻", "red")), 1):
        picture(f"words/logo_1_{number}", (
            f'<path d="M50 20H550L592 100L550 180H50L8 100Z" fill="url(#{colour})" stroke="url(#gilt)" stroke-width="10" stroke-linejoin="round"/>'
            f'{at(98, 102, 0.62, crown("#ffe9a0"))}{line(name + "会員", 150, 50, 100, IVORY, 5)}'
        ), 600, 200)
    for number, sign in enumerate("梅竹松寿", 1):
        ink = "#ff6a55"
        picture(f"words/stamp_{number}", at(100, 100, 1, (
            f'<circle cx="100" cy="100" r="88" fill="#2a0806" fill-opacity=".55" stroke="{ink}" stroke-width="11"/>'
            f'<circle cx="100" cy="100" r="73" fill="none" stroke="{ink}" stroke-width="3"/>{brushed(sign, (50, 48, 100, 104), ink, "kaisho", 6)}'
        ), -10))


def draw():
    shop(rewards())
    packs()
    titles()


if __name__ == "__main__":
    draw()
