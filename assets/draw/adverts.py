"""What the simulated adverts praise: a tea, an inn and a sweet that do not exist."""
from random import Random

from logo import SPARROW
from paper import save


def run(name, top, bottom):
    return f'<linearGradient id="{name}" x2="0" y2="1"><stop stop-color="{top}"/><stop offset="1" stop-color="{bottom}"/></linearGradient>'


def steam(places, height, width):
    h = height / 3
    curls = "".join(f'<path d="M{x} {y}q{-h / 2:.0f} {-h / 2:.0f} 0 {-h:.0f}t0 {-h:.0f}t0 {-h:.0f}"/>' for x, y in places)
    return f'<g fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="{width}" stroke-linecap="round">{curls}</g>'


def tea():
    return (
        run("c", "#fffaf0", "#d9ccae")
        + '<ellipse cx="50" cy="88" rx="38" ry="8" fill="#8a4a22"/>'
        + '<path d="M20 42C20 72 30 86 40 88H60C70 86 80 72 80 42Z" fill="url(#c)"/>'
        + '<path d="M23 62Q50 74 77 62L74 70Q50 81 26 70Z" fill="#2f6f8f"/>'
        + '<ellipse cx="50" cy="42" rx="30" ry="9" fill="#fffaf0"/><ellipse cx="50" cy="43" rx="26" ry="6.5" fill="#7fb53f"/>'
        + steam([(38, 32), (50, 30), (62, 32)], 24, 3)
    )


def inn():
    dice = Random(4)
    stars = "".join(
        f'<circle cx="{dice.randint(10, 390)}" cy="{dice.randint(10, 140)}" r="{dice.uniform(0.6, 1.6):.1f}"/>' for _ in range(40)
    )
    rocks = "".join(
        f'<ellipse cx="{x}" cy="{y}" rx="{r}" ry="{r * 0.62:.0f}" fill="{dice.choice(("#39404f", "#2c3240", "#485062"))}"/>'
        for x, y, r in [(x, 292 + dice.randint(-4, 4), dice.randint(20, 28)) for x in range(0, 420, 36)]
        + [(0, 370, 50), (44, 402, 46), (402, 366, 46), (356, 404, 50)]
    )
    return (
        run("s", "#101c48", "#e08a6c") + run("w", "#8fe0d8", "#1f7f8e") + run("m", "#39457c", "#5b5386")
        + '<clipPath id="f"><rect width="400" height="400" rx="18"/></clipPath><g clip-path="url(#f)">'
        + f'<rect width="400" height="300" fill="url(#s)"/><g fill="#fff" opacity=".8">{stars}</g>'
        + '<circle cx="312" cy="78" r="52" fill="#fff3cf" opacity=".12"/><circle cx="312" cy="78" r="34" fill="#fff3cf"/>'
        + '<path d="M-30 290Q90 230 138 122H182Q230 230 370 290Z" fill="url(#m)"/>'
        + '<path d="M138 122H182Q192 146 206 166L186 156L176 176L160 156L144 174L134 156L114 166Q128 146 138 122Z" fill="#f4f1f8"/>'
        + '<path d="M0 250Q70 226 140 262T400 232V300H0Z" fill="#1d2947"/>'
        + '<path d="M276 222H376V284H276Z" fill="#4a2c1c"/><path d="M252 228Q286 216 298 192H354Q366 216 400 228Z" fill="#141a2c"/>'
        + "".join(f'<rect x="{x}" y="236" width="22" height="30" fill="#ffd37a"/>' for x in (286, 315, 344))
        + f'<rect y="290" width="400" height="110" fill="url(#w)"/>{rocks}'
        + '<g fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="2"><ellipse cx="200" cy="360" rx="64" ry="12"/>'
        + '<ellipse cx="200" cy="360" rx="96" ry="21" stroke-opacity=".2"/></g>'
        + '<path d="M162 358C160 306 240 306 238 358Q200 370 162 358Z" fill="#fff1d6"/>'
        + '<path d="M164 344C170 308 230 308 236 344Q216 334 200 338Q184 334 164 344Z" fill="#9a5427"/>'
        + '<path d="M178 346q6 5 12 0M210 346q6 5 12 0" fill="none" stroke="#1a1412" stroke-width="2.5" stroke-linecap="round"/>'
        + '<path d="M194 349H206L200 358Z" fill="#2b211d"/><rect x="183" y="309" width="34" height="12" rx="4" fill="#fff"/>'
        + steam([(100, 352), (128, 336), (282, 340), (310, 356)], 72, 6)
        + "</g>"
    )


def dumplings():
    colours = (("#b5dc84", "#6c9f45"), ("#ffffff", "#dfd5c0"), ("#ffd0de", "#ec87a6"))
    balls = "".join(
        run(f"b{i}", *pair) + f'<circle cy="{52 - 68 * i}" r="40" fill="url(#b{i})"/>'
        f'<ellipse cx="-14" cy="{34 - 68 * i}" rx="12" ry="7" fill="#fff" opacity=".55"/>'
        for i, pair in enumerate(colours)
    )
    stick = f'<rect x="-4" y="-138" width="8" height="300" rx="4" fill="#dcb77a"/>{balls}'
    return (
        f'<g id="d" transform="translate(140 220) rotate(-14)">{stick}</g><use href="#d" transform="rotate(32 186 404)"/>'
        f'<g transform="translate(236 4) scale(.5)">{SPARROW}</g>'
    )


def draw():
    save("adverts/tea", 100, 100, tea())
    save("adverts/inn", 400, 400, inn())
    save("adverts/dumplings", 400, 400, dumplings())
