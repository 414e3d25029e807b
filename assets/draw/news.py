"""Pictures that news can ask for by number."""
from brush import outline
from logo import METAL, SPARROW, WIND, gilded, storm
from paper import save
from tiles import front_look, honour


def draw():
    shape, letters = gilded("".join(outline(char, (330 + 132 * i, 86, 124, 128)) for i, char in enumerate("お知らせ")), 4, 5)
    tiles = "".join(
        f'<g transform="translate({x} {y}) rotate({turn}) scale(.15)"><rect x="20" y="40" width="600" height="800" '
        f'rx="62" opacity=".4"/>{front_look(honour(number))}</g>'
        for number, x, y, turn in ((5, 42, 168, -16), (6, 122, 140, -2), (7, 206, 140, 13))
    )
    save(
        "news/news_1",
        900,
        300,
        f'<defs>{METAL.format(80, 220)}{shape}<linearGradient id="g" x2="1" y2="1"><stop stop-color="#17504c"/><stop '
        'offset="1" stop-color="#08211f"/></linearGradient><clipPath id="c"><rect width="900" height="300" rx="22"/>'
        '</clipPath></defs><g clip-path="url(#c)"><rect width="900" height="300" fill="url(#g)"/>'
        f'{storm(590, 150, 330, .45, WIND)}{tiles}<g transform="translate(300 6) scale(-.66 .66)">{SPARROW}</g>{letters}</g>'
        '<rect x="1.5" y="1.5" width="897" height="297" rx="21" fill="none" stroke="#a67c33" stroke-width="3"/>',
    )


if __name__ == "__main__":
    draw()
