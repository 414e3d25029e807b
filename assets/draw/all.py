"""Draws every picture anew."""
import diary
import effects
import logo
import marks
import news
import portraits
import tables
import tiles
import words

for sheet in (tiles, words, marks, portraits, tables, effects, logo, news, diary):
    sheet.draw()
