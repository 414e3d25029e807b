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
import words

for sheet in (adverts, tiles, words, marks, portraits, tables, effects, logo, lobby, news, diary, grades):
    sheet.draw()
