"""Draws every picture anew."""
import adverts
import diary
import effects
import grades
import lobby
import logo
import marks
import news
import portraits
import tables
import tiles
import tournament
import words

for sheet in (adverts, tiles, words, marks, portraits, tables, effects, logo, lobby, tournament, news, diary, grades):
    sheet.draw()
