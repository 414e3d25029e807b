"""The brush font that the game carries: the characters of its headings and rounds, and no others.

For a new heading add its characters to HEADINGS and run `/usr/bin/python3 assets/draw/font.py`. It needs the Debian
packages python3-fonttools and fonts-kouzan-mouhitsu. Remove the second one afterwards: assets/README.md says why.
"""
from fontTools import subset

from brush import FILES, FOLDER
from paper import ASSETS

KANA = "".join(map(chr, [*range(0x3041, 0x3097), *range(0x30A1, 0x30FD)]))
ROUNDS = "東南西北一二三四五六七八九十百千局本場"
HEADINGS = (
    "設定 日記 牌譜 月例会 終局 称号 最近の対局 全体戦績１２３ 基本 詳細 役傾向 東風戦 半荘戦 三麻戦 "
    "回数 率 連対率 連勝数 平均得点 平均順位 平均和了点 満貫 跳満 倍満 数え役満 総合得点"
)


def draw():
    options = subset.Options(name_IDs=[1, 2], name_languages=[0x409], hinting=False)
    font = subset.load_font(FOLDER + FILES["kaisho"], options)
    some = subset.Subsetter(options)
    some.populate(text=KANA + ROUNDS + HEADINGS)
    some.subset(font)
    font["name"].setName("Ranjaku Brush", 1, 3, 1, 0x409)  # a desktop may have the whole font under its own name
    subset.save_font(font, ASSETS / "brush.ttf", options)


if __name__ == "__main__":
    draw()
