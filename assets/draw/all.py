"""Draws every picture anew."""
import adverts
import diary
import effects
import font
import grades
import lobby
import logo
import marks
import news
import portraits
import season_pass
import tables
import tiles
import tournament
import treasures
import words

for sheet in (
    adverts,
    diary,
    effects,
    font,
    grades,
    lobby,
    logo,
    marks,
    news,
    portraits,
    tables,
    tiles,
    tournament,
    treasures, season_pass,
    words,
):
    sheet.draw()
