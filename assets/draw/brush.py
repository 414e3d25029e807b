"""Brush characters as outlines, so that the pictures need no font when the game runs."""
from functools import lru_cache

from fontTools.pens.boundsPen import BoundsPen
from fontTools.pens.recordingPen import DecomposingRecordingPen
from fontTools.ttLib import TTFont

FOLDER = "/usr/share/fonts/truetype/kouzan-mouhitsu/"
FILES = {"kaisho": "kouzan-mouhitsu.ttf", "gyosho": "kouzan-mouhitsu-gyosho.ttf", "sosho": "KouzanBrushFontSousyo.ttf"}


@lru_cache
def _font(hand):
    font = TTFont(FOLDER + FILES[hand])
    return font.getBestCmap(), font.getGlyphSet()


def bounds(char, hand="kaisho"):
    names, glyphs = _font(hand)
    pen = BoundsPen(glyphs)
    glyphs[names[ord(char)]].draw(pen)
    return pen.bounds


def outline(char, box, hand="kaisho", stretch=1.15):
    """The path data of a character fitted into box (x, y, width, height), in whole units.

    stretch says how far one side may be drawn out beyond the character's own proportions.
    """
    names, glyphs = _font(hand)
    left, bottom, right, top = bounds(char, hand)
    x, y, width, height = box
    sx, sy = width / (right - left), height / (top - bottom)
    sx, sy = min(sx, sy * stretch), min(sy, sx * stretch)
    ox = x + width / 2 - (left + right) / 2 * sx
    oy = y + height / 2 + (top + bottom) / 2 * sy
    pen = DecomposingRecordingPen(glyphs)
    glyphs[names[ord(char)]].draw(pen)
    return _path(pen.value, lambda p: (round(ox + p[0] * sx), round(oy - p[1] * sy)))


def brushed(char, box, colour, hand="kaisho", weight=8, stretch=1.2):
    """A character in one colour, its strokes thickened by weight."""
    return (
        f'<path d="{outline(char, box, hand, stretch)}" fill="{colour}" stroke="{colour}" stroke-width="{weight}" '
        'stroke-linejoin="round"/>'
    )


def _path(commands, place):
    out, at = [], (0, 0)

    def step(letter, *points):
        nonlocal at
        text = " ".join(f"{px - at[0]} {py - at[1]}" for px, py in points).replace(" -", "-")
        out.append(letter + text)
        at = points[-1]

    start = (0, 0)
    for command, points in commands:
        spots = [place(p) for p in points]
        if command == "moveTo":
            step("m", spots[0])
            out[-1] = out[-1] if len(out) > 1 else "M" + out[-1][1:]  # characters may follow each other in one path
            start = at
        elif command == "lineTo":
            if spots[0] != at:
                step("l", spots[0])
        elif command == "qCurveTo":  # off-curve points with their implied points between them
            for i in range(len(spots) - 1):
                control = spots[i]
                end = spots[i + 1]
                if i < len(spots) - 2:
                    end = ((control[0] + end[0]) // 2, (control[1] + end[1]) // 2)
                if end != at:
                    step("q", control, end)
        elif command == "closePath":
            out.append("z")
            at = start
    return "".join(out)
