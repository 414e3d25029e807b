"""A broad brush, stroke by stroke: a centre line with its widths, torn edges, and gaps where the hairs run dry."""
from math import cos, hypot, pi, sin
from random import Random

# Characters in a box of 100 by 100: points (x, y, width), and how the stroke ends. "stop" presses, "sweep" runs dry.
CHARS = {
    "ロ": [
        ([(20, 20, 18), (23, 50, 15), (28, 84, 18)], "stop"),
        ([(15, 27, 15), (46, 22, 14), (76, 18, 20), (82, 24, 22), (78, 52, 16), (71, 87, 15)], "stop"),
        ([(26, 78, 14), (50, 76, 14), (76, 73, 17)], "stop"),
    ],
    "ン": [
        ([(9, 17, 9), (21, 27, 20), (33, 38, 22)], "stop"),
        ([(11, 86, 20), (32, 80, 24), (60, 60, 18), (82, 35, 11), (97, 9, 3)], "sweep"),
    ],
    "ツ": [
        ([(8, 24, 8), (16, 37, 19), (23, 50, 20)], "stop"),
        ([(36, 14, 8), (44, 28, 19), (50, 41, 20)], "stop"),
        ([(88, 11, 18), (86, 34, 23), (70, 62, 17), (46, 82, 10), (20, 95, 3)], "sweep"),
    ],
    "モ": [
        ([(20, 22, 17), (48, 20, 14), (82, 15, 19)], "stop"),
        ([(4, 51, 18), (44, 48, 15), (97, 41, 20)], "stop"),
        ([(45, 18, 17), (42, 46, 17), (42, 70, 18), (52, 84, 19), (72, 87, 15), (90, 82, 9), (99, 72, 3)], "sweep"),
    ],
    "ホ": [
        ([(6, 37, 17), (44, 34, 14), (86, 29, 18)], "stop"),
        ([(47, 8, 18), (49, 45, 16), (48, 80, 17), (42, 90, 10), (30, 84, 3)], "stop"),
        ([(32, 53, 15), (22, 66, 14), (5, 82, 3)], "sweep"),
        ([(65, 50, 8), (78, 63, 17), (90, 76, 20)], "stop"),
    ],
    "チ": [
        ([(82, 7, 17), (56, 18, 15), (18, 26, 4)], "sweep"),
        ([(3, 51, 18), (46, 47, 14), (97, 40, 19)], "stop"),
        ([(52, 18, 15), (55, 46, 17), (46, 74, 13), (18, 96, 3)], "sweep"),
    ],
    "ー": [([(4, 45, 20), (14, 52, 22), (50, 51, 16), (88, 45, 22), (96, 50, 18)], "stop")],
    "カ": [
        ([(9, 37, 17), (44, 32, 14), (76, 26, 19), (83, 32, 21), (79, 60, 16), (70, 88, 14), (60, 93, 9), (46, 82, 3)], "stop"),
        ([(45, 6, 17), (45, 40, 17), (34, 69, 14), (5, 95, 3)], "sweep"),
    ],
    "テ": [
        ([(18, 16, 16), (48, 14, 13), (80, 9, 17)], "stop"),
        ([(3, 44, 18), (46, 40, 14), (97, 34, 19)], "stop"),
        ([(53, 40, 17), (52, 62, 16), (40, 82, 12), (15, 97, 3)], "sweep"),
    ],
    "イ": [
        ([(84, 4, 19), (64, 30, 17), (38, 50, 12), (4, 65, 3)], "sweep"),
        ([(55, 32, 14), (57, 62, 17), (56, 95, 20)], "stop"),
    ],
    "ノ": [([(86, 5, 19), (76, 38, 22), (50, 70, 15), (8, 96, 3)], "sweep")],
    "ハ": [
        ([(33, 18, 18), (30, 46, 17), (19, 70, 11), (1, 89, 3)], "sweep"),
        ([(57, 14, 9), (74, 46, 18), (93, 84, 22)], "stop"),
    ],
    "タ": [
        ([(38, 2, 17), (29, 25, 14), (3, 50, 3)], "sweep"),
        ([(31, 22, 13), (58, 19, 13), (84, 16, 20), (87, 24, 20), (72, 58, 17), (46, 82, 10), (14, 97, 3)], "sweep"),
        ([(28, 42, 8), (48, 52, 16), (66, 66, 18)], "stop"),
    ],
    "フ": [([(5, 19, 18), (46, 16, 14), (84, 11, 21), (90, 19, 22), (76, 54, 18), (50, 80, 11), (14, 97, 3)], "sweep")],
    "ル": [
        ([(30, 14, 17), (30, 46, 17), (22, 72, 12), (1, 93, 3)], "sweep"),
        ([(56, 8, 17), (56, 48, 16), (55, 84, 17), (64, 88, 17), (84, 72, 11), (101, 44, 3)], "sweep"),
    ],
    "え": [  # stands among characters of thinner strokes
        ([(40, 6, 5), (49, 12, 10), (57, 19, 11)], "stop"),
        ([(24, 40, 8), (46, 37, 6), (68, 32, 10), (71, 37, 9), (52, 58, 6), (32, 76, 6), (14, 90, 9)], "stop"),
        ([(38, 70, 4), (50, 62, 6), (56, 70, 8), (57, 84, 8), (66, 90, 8), (80, 89, 8), (93, 83, 3)], "sweep"),
    ],
    "゛": [([(82, -4, 7), (88, 5, 13), (91, 12, 12)], "stop"), ([(97, -9, 7), (103, 0, 13), (106, 7, 12)], "stop")],
    "゜": [([(92, -8, 7), (102, 1, 7), (92, 11, 7), (82, 1, 7), (91, -8, 7)], "stop")],
    "0": [([(47, 5, 14), (30, 20, 16), (21, 52, 19), (30, 84, 18), (45, 94, 16), (61, 80, 18), (67, 48, 20), (60, 18, 17), (43, 6, 13)], "stop")],
    "1": [([(27, 26, 8), (40, 12, 16), (50, 4, 18), (49, 48, 17), (47, 96, 19)], "stop")],
    "2": [
        ([(21, 30, 9), (30, 12, 14), (45, 6, 16), (61, 20, 19), (57, 46, 17), (38, 70, 14), (18, 90, 15)], "stop"),
        ([(18, 90, 15), (40, 84, 15), (57, 90, 18), (74, 80, 6)], "sweep"),
    ],
    "3": [
        ([(22, 18, 9), (40, 6, 15), (58, 12, 18), (58, 30, 17), (40, 46, 11)], "stop"),
        ([(38, 46, 11), (60, 52, 17), (66, 74, 19), (48, 94, 16), (28, 92, 10), (17, 82, 3)], "sweep"),
    ],
    "4": [
        ([(50, 2, 16), (35, 34, 15), (15, 64, 15), (44, 64, 14), (76, 60, 17)], "stop"),
        ([(56, 32, 15), (56, 66, 17), (53, 98, 18)], "stop"),
    ],
    "5": [
        ([(31, 10, 13), (28, 30, 13), (25, 48, 11), (43, 42, 15), (61, 52, 18), (64, 74, 19), (48, 94, 15), (30, 93, 9), (17, 84, 3)], "sweep"),
        ([(31, 11, 13), (48, 9, 14), (68, 5, 17)], "stop"),
    ],
    "6": [([(57, 3, 13), (38, 22, 16), (24, 54, 19), (28, 82, 18), (47, 94, 16), (64, 78, 18), (60, 56, 16), (44, 48, 12), (28, 62, 9)], "stop")],
    "7": [([(17, 17, 16), (43, 14, 13), (66, 11, 19), (66, 20, 19), (51, 52, 17), (40, 96, 18)], "stop")],
    "8": [([(63, 16, 12), (45, 5, 14), (28, 18, 17), (34, 38, 16), (56, 56, 17), (64, 78, 18), (45, 95, 15), (25, 80, 17), (32, 56, 14), (56, 36, 12), (61, 14, 9)], "stop")],
    "9": [([(63, 28, 12), (50, 7, 14), (31, 14, 17), (25, 36, 18), (40, 52, 14), (57, 42, 12), (64, 22, 12), (63, 56, 17), (53, 96, 18)], "stop")],
}
# Kana whose sign stands at their upper right.
MARKED = {"ポ": "ホ゜", "パ": "ハ゜", "ダ": "タ゛", "ブ": "フ゛"}


def spline(points, steps):
    """Smooth through all points (Catmull-Rom), in any number of dimensions."""
    ends = [points[0], *points, points[-1]]
    out = []
    for a, b, c, d in zip(ends, ends[1:], ends[2:], ends[3:]):
        for t in (k / steps for k in range(steps)):
            out.append(
                tuple(
                    b[j] + 0.5 * t * (c[j] - a[j] + t * (2 * a[j] - 5 * b[j] + 4 * c[j] - d[j] + t * (3 * (b[j] - c[j]) + d[j] - a[j])))
                    for j in range(len(a))
                )
            )
    return [*out, points[-1]]


class Stroke:
    """Places on a stroke: t along it from 0 to 1 (a little beyond, too), side across it from -1 to 1."""

    def __init__(self, points, scale=1.0, at=(0, 0)):
        self.line = [(at[0] + x * scale, at[1] + y * scale, w * scale / 2) for x, y, w in spline(points, 8)]
        self.length = sum(hypot(b[0] - a[0], b[1] - a[1]) for a, b in zip(self.line, self.line[1:]))

    def __call__(self, t, side):
        last = len(self.line) - 1
        i = min(last - 1, max(0, int(t * last)))
        f = t * last - i
        a, b = self.line[i], self.line[i + 1]
        # Corners stay round: the normal turns between the neighbours.
        def normal(k):
            p, q = self.line[max(0, k - 1)], self.line[min(last, k + 1)]
            size = hypot(q[0] - p[0], q[1] - p[1]) or 1
            return (p[1] - q[1]) / size, (q[0] - p[0]) / size
        m, n = normal(i), normal(i + 1)
        g = min(1, max(0, f))
        x, y, w = (a[j] + (b[j] - a[j]) * f for j in range(3))
        w = max(w, 0.2)
        return x + (m[0] + (n[0] - m[0]) * g) * w * side, y + (m[1] + (n[1] - m[1]) * g) * w * side


def closed(points):
    """Smooth outline through the points, as quadratic curves between their middles."""
    def spot(p):
        return f"{p[0]:.0f} {p[1]:.0f}"
    middle = [((a[0] + b[0]) / 2, (a[1] + b[1]) / 2) for a, b in zip(points, points[1:] + points[:1])]
    return "M" + spot(middle[-1]) + "".join(f"Q{spot(p)} {spot(m)}" for p, m in zip(points, middle)) + "z"


def brush(points, end, dice, scale=1.0, at=(0, 0), hairs=0):
    """Path data of one stroke. Above 0, `hairs` is how many of them run dry and end alone, as in a very broad brush."""
    on = Stroke(points, scale, at)
    width = max(w for _, _, w in on.line)
    steps = max(6, int(on.length / width * 2.2))

    def edge(side):
        return [on(i / steps, side * (1 + dice.uniform(-0.05, 0.05))) for i in range(steps + 1)]

    def cap(t, forward, reach):
        more = width * reach / on.length * (1 if forward else -1)
        return [on(t + more * dice.uniform(0.3, 1), s if forward else -s) for s in (0.72, 0.36, 0, -0.36, -0.72)]

    def comb():
        tips = []
        for i in range(hairs):
            side = 1 - 2 * (i + 0.5) / hairs
            tips += [on(dice.uniform(0.8, 0.93), side + 0.6 / hairs), on(dice.uniform(0.95, 1.06), side)]
        return tips

    last = comb() if hairs else cap(1, True, 0.9 if end == "stop" else 0.1)
    path = closed(edge(1)[: -2 if hairs else None] + last + edge(-1)[: -2 if hairs else None][::-1] + cap(0, False, 0.8))
    gaps = hairs or (9 if end == "sweep" else 5)
    for i in range(gaps):
        side = ((i + 0.5) / gaps * 2 - 1) * 0.86 + dice.uniform(-0.05, 0.05)
        start = dice.uniform(0.3, 0.7) if end == "sweep" else dice.uniform(0.15, 0.6)
        stop = dice.uniform(0.8, 0.92) if hairs else dice.uniform(0.9, 1) if end == "sweep" else start + dice.uniform(0.15, 0.38)
        half = dice.uniform(0.3, 0.7) / gaps if hairs else dice.uniform(0.025, 0.055)
        way = [(start + (stop - start) * k / 5, half * sin(pi * (k + 0.25) / 5.5)) for k in range(6)]
        path += closed([on(t, side - h) for t, h in way] + [on(t, side + h) for t, h in way[::-1]])
    return path


def drops(count, middle, reach, size, dice):
    """Path data of what a brush spatters around its stroke."""
    path = ""
    for _ in range(count):
        angle, far, r = dice.uniform(0, 2 * pi), dice.uniform(0.75, 1.05), size * dice.uniform(0.15, 1) ** 2
        x, y = middle[0] + cos(angle) * reach[0] * far, middle[1] + sin(angle) * reach[1] * far
        out = angle + dice.uniform(-0.4, 0.4)
        path += closed(
            [(x + cos(out - k * pi / 3) * r * (1.9 if k == 0 else 1), y + sin(out - k * pi / 3) * r) for k in range(6)]
        )
    return path


def written(char, scale, at, dice):
    parts = MARKED.get(char, char)
    return "".join(brush(points, end, dice, scale, at) for part in parts for points, end in CHARS[part])
