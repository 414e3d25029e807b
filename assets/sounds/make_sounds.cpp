// Plays every sound of the game into a folder: make_sounds FOLDER
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <thread>

#include "instruments.h"
#include "loudness.h"
#include "wave.h"

using namespace sound;

namespace {

// "D4", "Eb5"; the A above middle C is A4.
double Hertz(std::string_view note) {
    // Half steps above C, so an octave digit holds from C up to B. "Eb5" is worked out as 4 for E,
    // 3 after the flat, and 440 * 2^((3 - 9) / 12 + 1), about 622 hertz. The letter must lie
    // within A to G and the octave must be a single digit, as only the last character is read for
    // it.
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // A to G above C
    int key = steps[note[0] - 'A'];
    if (note[1] == 'b') key--;
    return 440 * std::pow(2, (key - 9) / 12.0 + (note.back() - '4'));
}

// Calls `play` for notes alone but counts dots too, so `step` is a place in time and not the
// number of notes played: "D5 . . A4" gives steps 0 and 3. Spaces and bar lines take no step, and
// nobody checks that a bar is full. How long a step lasts is up to the caller, which lets the same
// notation serve for eighths, quarters and whole bars.
void Notes(std::string_view text, const std::function<void(int step, double hertz)>& play) {
    int step = 0;
    for (std::size_t i = 0; i < text.size();) {
        if (text[i] == ' ' || text[i] == '|') {
            i++;
            continue;
        }
        // A note ends only at a space, so a bar line needs one before it, or it would be read as
        // the octave. After the last note `find` gives npos, which the minimum turns into the end
        // of the text.
        const std::size_t end = std::min(text.find(' ', i), text.size());
        if (text[i] != '.') play(step, Hertz(text.substr(i, end - i)));
        step++;
        i = end;
    }
}

// Several strings one after the other.
void Run(Clip& clip, double at, double gap, std::string_view notes, double loud, double ring) {
    // The strings overlap, as `ring` is far longer than `gap` in the calls here. The sine gives
    // neighbouring steps different places, at most a quarter of the way to either side.
    Notes(notes,
          [&](int step, double hertz) { Koto(clip, at + gap * step, hertz, loud, ring, 0.25 * std::sin(step * 1.3)); });
}

// --- At the table ---------------------------------------------------------------------------------------------------

void Discard(Clip& c, double pitch) { Tile(c, 0, 1, pitch); }
void Draw(Clip& c) {
    // The slide lasts 0.07 seconds, so the tile lands while it is still fading.
    Hiss(c, 0, 700, 3800, 0.16, 0.02, 0.05);
    Tile(c, 0.045, 0.55, 1.16, 0.5);
}
void SetDown(Clip& c) {
    Tile(c, 0, 0.9, 0.95);
    Tile(c, 0.034, 0.4, 1.07, 0.6);
}
void Deal(Clip& c) {  // four tiles at a time
    // Each knock has a softer, higher one 0.021 seconds behind it. Even tiles lie to the left and
    // odd ones to the right.
    for (int i = 0; i < 4; i++) {
        Tile(c, 0.11 * i, 0.8, 0.94 + 0.03 * (i % 3), 0.9, 0.2 * (i % 2 ? 1 : -1));
        Tile(c, 0.11 * i + 0.021, 0.42, 1.08 - 0.02 * i, 0.4);
    }
}
void LineUp(Clip& c) {  // a hand is laid open: tiles fall over in a row
    Hiss(c, 0, 500, 3200, 0.12, 0.05, 0.2);
    // The square lets the gaps grow, from 0.0185 seconds between the first two tiles to 0.0295
    // between the last two. The remainder makes the pitch jump about instead of climbing, while
    // the pan moves steadily from left to right. The last of the row falls at 0.288, before the
    // closing knock at 0.36.
    for (int i = 0; i < 13; i++)
        Tile(c, 0.018 * i + 0.0005 * i * i, 0.36 + 0.02 * i, 0.93 + 0.017 * ((i * 5) % 9), 0.45, -0.5 + i / 13.0);
    Tile(c, 0.36, 0.95, 0.93);
}
void Call(Clip& c) {  // the called tile is slid over and clacks against its neighbours
    Hiss(c, 0, 600, 3400, 0.22, 0.05, 0.05);
    Tile(c, 0.075, 0.75, 1.05, 0.6, 0.2);
    Tile(c, 0.098, 0.6, 0.96, 0.6, -0.1);
    Tile(c, 0.126, 1, 0.9, 1.1);
}
void Riichi(Clip& c) {  // a tile set down with weight, the stick, and a string that stays in the air
    Tile(c, 0, 0.75, 0.86, 1.2);
    Taiko(c, 0.002, 71, 0.6, 0.7);
    Clapper(c, 0.17, 0.32, 1.5);
    Clapper(c, 0.215, 0.16, 1.62);
    Run(c, 0.05, 0.045, "D4 A4 D5 E5 A5", 0.42, 1.3);
    Bell(c, 0.23, 1174.7, 0.22, 1.2);
    // Room works on what the clip already holds, so it has to come after all the instruments; a
    // sound added later would stay without echo.
    Room(c, 0.22, 1.1);
}
void Dice(Clip& c) {
    // Long and short gaps take turns, and both shrink by a tenth with every knock: the first ones
    // fall at 0, 0.105, 0.148 and 0.233 seconds. Loudness drops to 0.86 of the knock before.
    double at = 0, gap = 0.105;
    for (int i = 0; i < 13; i++) {
        const double loud = 0.75 * std::pow(0.86, i);
        // Another seed for each knock, so that the noise does not repeat itself.
        Hiss(c, at, 2500, 9000, loud * 0.5, 0.0003, 0.003, std::uint32_t(i + 3));
        Mode(c, at, 2900 + 260 * ((i * 7) % 5), 0.5 * loud, 0.024, i % 2 ? 0.3 : -0.3);
        Mode(c, at, 4700 + 310 * ((i * 3) % 4), 0.3 * loud, 0.014);
        Mode(c, at, 240, 0.4 * loud, 0.05);
        at += gap * (i % 2 ? 0.45 : 1);
        gap *= 0.9;
    }
}

// --- Screens --------------------------------------------------------------------------------------------------------

void Button(Clip& c) {
    // Three whole multiples of 880 hertz, the higher ones softer and shorter. The longest takes
    // 0.084 seconds (1.2 times its ring), which fits the 0.1 seconds that `main` gives this clip.
    Mode(c, 0, 880, 0.5, 0.07);
    Mode(c, 0, 1760, 0.2, 0.04);
    Mode(c, 0, 2640, 0.10, 0.025);
    Hiss(c, 0, 1200, 5000, 0.15, 0.0005, 0.005);
}
void Close(Clip& c) {
    Mode(c, 0, 880, 0.35, 0.08);
    // The second tone is a fifth below the first.
    Mode(c, 0.05, 587.3, 0.5, 0.13);
    Mode(c, 0.05, 1174.7, 0.15, 0.07);
}
void Point(Clip& c) {  // points run up for a second
    // 36 steps would make an octave, so each is a third of a half step, and the sixteen climb from
    // 1046.5 to about 1397 hertz. The last starts at 0.84 seconds and has died away before the
    // clip ends at 1.0.
    for (int i = 0; i < 16; i++) {
        const double at = 0.056 * i, hertz = 1046.5 * std::pow(2, i / 36.0);
        Mode(c, at, hertz, 0.3 + 0.012 * i, 0.06);
        Mode(c, at, hertz * 2.76, 0.10, 0.03);
    }
}
void Start(Clip& c) {
    Taiko(c, 0, 79, 0.7, 0.8);
    Run(c, 0.03, 0.06, "D4 E4 G4 A4 D5", 0.4, 1.3);
    Bell(c, 0.38, 1174.7, 0.14, 1.1);
    Room(c, 0.25, 1.2);
}

// --- Words and wins -------------------------------------------------------------------------------------------------

void Word(Clip& c) {  // a brush word lands
    // The noise swells for 0.07 seconds and so leads straight into the drum and the wood at 0.075.
    Hiss(c, 0, 300, 2600, 0.4, 0.07, 0.06);
    Taiko(c, 0.075, 94, 0.8, 0.4);
    Clapper(c, 0.075, 0.4, 0.95);
    Room(c, 0.12, 0.5);
}
void Stroke(Clip& c) {  // one character of a long name: the next may follow within a tenth of a second
    // The same drum and wood as in Word, but with a shorter ring and without Room, so that little
    // reaches into the next stroke.
    Taiko(c, 0, 94, 0.8, 0.25);
    Clapper(c, 0, 0.4, 0.95);
}
void Win(Clip& c) {  // lies under every win, so it keeps to one chord
    Taiko(c, 0, 106, 0.4, 0.7);
    Run(c, 0.02, 0.038, "D4 A4 D5 G5 A5 D6", 0.34, 1.5);
    Bell(c, 0.24, 880, 0.12, 1.3);
    Room(c, 0.3, 1.3);
}
// Gives 0.25, 0.35 and 0.45 seconds for sizes 1 to 3. Ron and Tsumo both place their main stroke
// by it, so a change here moves them together, and the table has to follow.
double Hit(int size) { return 0.15 + 0.1 * size; }  // when the word of a win lands, which the table shows
void Ron(Clip& c, int size) {                       // falls on the discard like a stroke
    const double hit = Hit(size);
    // Two soft strokes per size, each louder than the last, lead up to the hit. For size 3 they
    // run from 0 to 0.275 seconds, with the hit at 0.45.
    for (int i = 0; i < 2 * size; i++) Taiko(c, 0.055 * i, 94, 0.12 + 0.05 * i, 0.2);
    // `hit` is the rise here, so the noise is at its fullest just as the drum falls.
    Hiss(c, 0, 300, 3000, 0.25, hit, 0.06);
    Taiko(c, hit, 71, 1, 0.9 + 0.25 * size);
    Clapper(c, hit, 0.55, 0.9);
    Run(c, hit + 0.02, 0.03,
        size == 3   ? "D3 A3 D4 A4 D5 E5 G5 A5 D6"
        : size == 2 ? "D3 A3 D4 A4 D5 A5"
                    : "D3 A3 D4 A4",
        0.36, 1.7);
    if (size > 1) Bell(c, hit, 196, 0.45, 1.4 + 0.5 * size);
    // The biggest win goes on after the hit: a second run at 0.55 seconds and a last drum at 1.15
    // seconds after it.
    if (size > 2) {
        Bell(c, hit + 0.02, 98, 0.7, 3);
        Run(c, hit + 0.55, 0.075, "A4 D5 E5 G5 A5 D6", 0.3, 1.4);
        Taiko(c, hit + 1.15, 71, 0.8, 1.1);
    }
    Room(c, 0.3, 1.2 + 0.4 * size);
}
void Tsumo(Clip& c, int size) {  // rises, as from the player's own hand
    // Chosen by size - 1, so size must be 1, 2 or 3.
    const char* runs[] = {"A3 D4 E4 A4 D5", "A3 D4 E4 G4 A4 D5 E5", "D3 A3 D4 E4 G4 A4 D5 E5 G5 A5"};
    // Divides the time up to the peak so that the run leads into it. With Hit as it stands the gap
    // is 0.05 seconds for every size. Sizes 1 and 2 have 5 and 7 notes and end one gap before the
    // peak; size 3 has 10, and its last note falls on the peak. A change to Hit or to the number
    // of notes shifts this.
    const double peak = Hit(size), gap = peak / (3 + 2 * size);
    Hiss(c, 0, 500, 4200, 0.22, peak, 0.12);
    Run(c, 0, gap, runs[size - 1], 0.4, 1.6);
    Taiko(c, peak, 79, 0.75 + 0.08 * size, 0.8 + 0.2 * size);
    Bell(c, peak + 0.02, 587.3, 0.12 + 0.07 * size, 1 + 0.6 * size);
    if (size > 1) Bell(c, peak + 0.12, 880, 0.16, 1.5);
    if (size > 2) {
        Bell(c, peak, 98, 0.7, 3);
        // Six strokes that grow louder, the last at 0.845 seconds after the peak, lead to the deep
        // one at 0.95.
        for (int i = 0; i < 6; i++) Taiko(c, peak + 0.42 + 0.085 * i, 94, 0.2 + 0.06 * i, 0.25);
        Taiko(c, peak + 0.95, 71, 0.95, 1.2);
        Run(c, peak + 0.97, 0.035, "D4 A4 D5 A5 D6", 0.34, 1.6);
    }
    Room(c, 0.3, 1.2 + 0.4 * size);
}
void ExhaustiveDraw(Clip& c) {
    Run(c, 0, 0.13, "A4 G4 E4 D4 A3", 0.42, 1.5);
    Bell(c, 0.5, 146.8, 0.4, 1.8);
    Room(c, 0.3, 1.5);
}
void Result(Clip& c) {
    // The dot is step 4, at 4 * 0.085 = 0.34 seconds, and the drum below falls exactly into that
    // hole.
    Run(c, 0, 0.085, "D4 G4 A4 D5 . E5 D5 A5", 0.38, 1.5);
    Taiko(c, 0.34, 79, 0.5, 0.8);
    Bell(c, 0.6, 1174.7, 0.12, 1.3);
    Room(c, 0.3, 1.3);
}

// --- Music ----------------------------------------------------------------------------------------------------------

struct Piece {
    double step;              // seconds of an eighth note
    std::string_view melody;  // eight eighths a bar
    // Their number alone sets the length of the piece. Melody notes beyond the last bar would wrap
    // round to its start.
    std::string_view roots;   // one a bar
    // One character per eighth; a dot is silent, and other characters than 0, 1 and 2 have no tone
    // to stand for.
    std::string_view figure;  // which tone of the bar's chord the low string plays: 0 root, 1 fifth, 2 octave
    // A note is held for four quarters at most, even if more dots follow.
    std::string_view flute;   // quarter notes, each held for as long as dots follow
};

// Lays the low strings and pads, the melody and the flute over each other in one round clip, then
// softens it and adds the room. What rings past the end lands at the start, so the loop closes
// without a seam in the notes.
Clip Play(const Piece& piece) {
    int bars = 0;
    // The clip needs its full length before anything is added, hence a first walk that only
    // counts. Table has 32 bars of 8 * 0.39 seconds, which makes 99.84 seconds.
    Notes(piece.roots, [&](int bar, double) { bars = bar + 1; });
    const double bar = piece.step * 8;
    Clip clip(bar * bars, true);
    Notes(piece.roots, [&](int i, double root) {
        constexpr double tones[] = {1, 1.5, 2};
        // In every fourth bar only the first character of the figure is played.
        const std::size_t length = i % 4 == 3 ? 1 : piece.figure.size();  // then it takes a breath
        for (std::size_t k = 0; k < length; k++)
            if (piece.figure[k] != '.')
                Koto(clip, i * bar + double(k) * piece.step, root * tones[piece.figure[k] - '0'], k ? 0.085 : 0.13, 2.4,
                     -0.3);
        // Root, fifth and octave, each softer than the one before. The octave enters after a
        // quarter of the bar and ends with it.
        Pad(clip, i * bar, root, 0.015, bar);
        Pad(clip, i * bar, root * 1.5, 0.009, bar);
        Pad(clip, i * bar + bar / 4, root * 2, 0.006, bar * 0.75);
    });
    Notes(piece.melody, [&](int i, double hertz) {
        // Shifts each note by up to 0.006 seconds either way. The added 0.01 below keeps even the
        // first note from starting before zero.
        const double late = 0.006 * std::sin(i * 2.7);  // no hand is a clock
        Koto(clip, i * piece.step + 0.01 + late, hertz, i % 8 ? 0.15 : 0.18, 2.8, 0.25);
    });
    // How long a note lasts depends on where the next one starts, so the flute's notes are
    // gathered first and played afterwards.
    std::vector<std::pair<int, double>> held;
    Notes(piece.flute, [&](int i, double hertz) { held.emplace_back(i, hertz); });
    for (std::size_t i = 0; i < held.size(); i++) {
        // The last note counts up to the end of the piece. With a step of 0.39, a note followed by
        // two dots lasts 3 * 2 * 0.39 = 2.34 seconds; the 0.12 added below lets its fade reach
        // into the next one.
        const int next = i + 1 < held.size() ? held[i + 1].first : bars * 4;
        const double length = std::min(4, next - held[i].first) * 2 * piece.step;
        Flute(clip, held[i].first * 2 * piece.step, held[i].second, 0.022, length + 0.12, 0.1);
    }
    Soften(clip, 1800);  // the bright sounds are those of the tiles
    Room(clip, 0.4, 2.2);
    return clip;
}

// Calm, for long matches: few notes, and none that asks for attention. In the second half the strings only answer the
// flute.
constexpr Piece Table{.step = 0.39,
                      .melody =
                          "D5 . . A4 . B4 . . | A4 . G4 . E4 . . . | G4 . . A4 . B4 . D5 | B4 . . . A4 . . . |"
                          "E5 . . D5 . B4 . . | D5 . B4 . A4 . . . | G4 . A4 . . E4 . . | D4 . . . . . . . |"
                          "A4 . . B4 . D5 . . | E5 . D5 . B4 . . . | G5 . . E5 . D5 . . | E5 . . . . . B4 . |"
                          "D5 . . B4 . A4 . . | G4 . E4 . G4 . A4 . | B4 . . A4 . . E4 . | D4 . . . . . . . |"
                          ". . . . D5 . B4 . | . . . . E5 . D5 . | . . . . A4 . B4 . | D5 . . . . . . . |"
                          ". . . . B4 . E5 . | . . . . D5 . B4 . | . . . . . . . . | A4 . B4 . D5 . . . |"
                          ". . . . A4 . D5 . | . . . . . . . . | . . . . G4 . B4 . | A4 . . . . . . . |"
                          ". . . . D5 . E5 . | D5 . B4 . A4 . . . | . . . . A4 . D5 . | . . . . . . . .",
                      .roots =
                          "D3 A2 G2 D3 E3 D3 A2 D3 D3 E3 G2 E3 D3 G2 A2 D3"
                          " G2 A2 D3 D3 E3 G2 A2 A2 D3 G2 E3 A2 G2 A2 D3 D3",
                      .figure = "0.1.2.1.",
                      .flute =
                          ". . . . | . . . . | . . . . | . . . . | . . . . | . . . . | . . . . | . . A4 . |"
                          "D5 . . . | E5 . . B4 | D5 . . . | B4 . . . | A4 . . . | . . . . | . . . . | . . . . |"
                          "B4 . . . | A4 . . . | D5 . . . | A4 . . . | G4 . . . | B4 . . . | A4 . . . | . . E4 . |"
                          "D5 . . . | B4 . D5 . | E5 . . . | A4 . . . | B4 . . . | E4 . . . | D4 . . . | . . . ."};

// Darker, with the half steps of old koto tunes.
constexpr Piece Night{.step = 0.33,
                      .melody =
                          "A4 . Bb4 . A4 . F4 . | E4 . . . . . . . | D5 . . Bb4 . A4 . . | F4 . E4 . . . . . |"
                          "A4 . Bb4 . D5 . E5 . | F5 . E5 . D5 . . . | Bb4 . A4 . F4 . E4 . | A4 . . . . . . . |"
                          "E5 . . F5 . E5 . . | D5 . Bb4 . A4 . . . | D5 . E5 . . Bb4 . . | A4 . . . . . . . |"
                          "F4 . A4 . Bb4 . A4 . | D5 . . Bb4 . A4 . . | F4 . E4 . D4 . E4 . | A3 . . . . . . . |"
                          ". . . . F4 . E4 . | . . . . . . . . | . . . . D5 . Bb4 . | A4 . . . . . . . |"
                          ". . . . A4 . D5 . | . . . . Bb4 . A4 . | . . . . . . . . | E5 . F5 . E5 . . . |"
                          ". . . . A4 . F4 . | . . . . D5 . Bb4 . | . . . . . . . . | . . . . A4 . Bb4 . |"
                          ". . . . D5 . . . | . . . . F4 . A4 . | Bb4 . A4 . . . . . | . . . . . . . .",
                      .roots =
                          "A2 A2 D3 A2 A2 D3 Bb2 A2 A2 D3 Bb2 A2 D3 D3 Bb2 A2"
                          " D3 D3 Bb2 A2 D3 Bb2 A2 A2 D3 Bb2 D3 A2 Bb2 D3 A2 A2",
                      .figure = "0..1.2..",
                      .flute =
                          ". . . . | . . . . | . . . . | . . . . | . . . . | . . . . | . . . . | . . E4 . |"
                          "A4 . . . | Bb4 . A4 . | D5 . . . | A4 . . . | . . . . | . . . . | . . . . | . . . . |"
                          "A4 . . . | D5 . . . | Bb4 . . . | A4 . . . | F4 . . . | D5 . . . | E5 . . . | . . . . |"
                          "D5 . . . | Bb4 . . . | A4 . . . | E4 . . . | F4 . . . | D4 . . . | E4 . . . | . . . ."};

// Wide and slow: the title.
constexpr Piece Title{.step = 0.42,
                      .melody =
                          "D4 A4 D5 . E5 . . . | D5 . B4 . A4 . . . | G4 B4 D5 . G5 . . . | E5 . D5 . B4 . . . |"
                          "E4 B4 E5 . G5 . . . | A5 . G5 . E5 . D5 . | B4 . D5 . E5 . B4 . | A4 . . . . . . . |"
                          "D4 A4 D5 . A5 . . . | G5 . E5 . D5 . . . | G4 D5 G5 . B5 . A5 . | D5 . . . . . . . |"
                          "B4 . D5 . G5 . . . | A5 . . E5 . D5 . . | E4 A4 E5 . A5 . G5 . | E5 . . . B4 . . . |"
                          "G4 D5 G5 . B5 . . . | B5 . A5 . G5 . E5 . | A4 . E5 . D5 . B4 . | A4 . . . . . . . |"
                          "D4 A4 D5 . E5 . G5 . | B5 . A5 . G5 . D5 . | E5 . D5 . B4 . A4 . | D5 . . . . . . .",
                      .roots = "D3 D3 G2 G2 E3 E3 G2 A2 D3 E3 G2 D3 G2 D3 A2 E3 G2 E3 A2 A2 D3 G2 A2 D3",
                      .figure = "0.1.2.1.",
                      .flute =
                          "A4 . . . | D5 . B4 . | G4 . . . | B4 . . . | E5 . . . | D5 . . B4 | D5 . E5 . | A4 . . . |"
                          "D5 . . . | E5 . D5 . | B4 . A4 . | D5 . . . | D5 . . . | A4 . D5 . | E5 . . . | B4 . . . |"
                          "D5 . . . | G4 . B4 . | E5 . . . | A4 . B4 . | D5 . . . | B4 . . . | A4 . B4 . | D5 . . ."};

// --- Into files -----------------------------------------------------------------------------------------------------

void Save(const std::string& folder, const std::string& name, Clip clip, double loudness) {
    // A round clip is left alone, since a fade would tear a hole into the loop.
    if (!clip.round) {  // the end fades, so that it cannot click
        // A fiftieth of a second, 882 samples, or the whole clip if that is shorter. The very last
        // sample becomes 0.
        const std::size_t fade = std::min<std::size_t>(clip.left.size(), Rate / 50);
        for (std::size_t i = 0; i < fade; i++)
            for (auto* ear : {&clip.left, &clip.right}) (*ear)[ear->size() - 1 - i] *= float(i) / float(fade);
    }
    // Measured after the fade, so it fits what is written. A clip at -29 that should be at -23 is
    // raised by 6 decibels, about twice the amplitude. Peaks play no part in it; SaveWave cuts off
    // what goes beyond 1.
    const float gain = float(std::pow(10, (loudness - Loudness(clip)) / 20));
    for (auto* ear : {&clip.left, &clip.right})
        for (float& s : *ear) s *= gain;
    const std::string path = folder + "/" + name + ".wav";
    if (!SaveWave(path, clip)) {
        std::fprintf(stderr, "%s could not be written\n", path.c_str());
        std::exit(1);
    }
}

}  // namespace

int main(int count, char** words) {
    if (count != 2) {
        std::fprintf(stderr, "make_sounds FOLDER\n");
        return 1;
    }
    const std::string folder = words[1];
    std::filesystem::create_directories(folder);

    std::vector<std::thread> music;
    // The loops take the longest to compute, so each gets its own thread while the effects are
    // made on this one. The lambda copies the name and the pointer, because the loop's own
    // variables are gone before the thread is done; the pieces themselves live as long as the
    // program.
    for (const auto& [name, piece] : {std::pair{"bgm", &Table}, std::pair{"bgm2", &Night}, std::pair{"title2", &Title}})
        music.emplace_back([=] { Save(folder, name, Play(*piece), -25); });

    // A win plays its own clip over "win1" and the music: together they must stay below the loudest that a file holds.
    const struct {
        const char* name;
        // Length of the clip, beyond which an effect's sound is cut off, and the level in decibels
        // that its loudest tenth of a second is brought to.
        double seconds, loudness;
        std::function<void(Clip&)> play;
    } effects[] = {
        {"decide3", 0.16, -23, [](Clip& c) { Discard(c, 1); }},
        {"decide3_2", 0.16, -24, [](Clip& c) { Discard(c, 0.96); }},
        {"decide3_3", 0.16, -22.5, [](Clip& c) { Discard(c, 1.05); }},
        {"decide3_4", 0.16, -23.5, [](Clip& c) { Discard(c, 0.98); }},
        {"draw", 0.18, -27, Draw},
        {"set1", 0.55, -26, Deal},
        {"set2", 0.2, -24, SetDown},
        {"lineup", 0.55, -23, LineUp},
        {"call", 0.3, -21, Call},
        {"reach3", 1.7, -18, Riichi},
        {"dice2", 1.0, -26, Dice},
        {"button", 0.1, -27, Button},
        {"close3", 0.22, -27, Close},
        {"point", 1.0, -27, Point},
        {"start", 1.9, -17.5, Start},
        {"Normal", 0.7, -19.5, Word},
        {"putout2", 0.25, -21, Stroke},
        {"win1", 2.0, -21, Win},
        {"Ron_1", 2.0, -16.5, [](Clip& c) { Ron(c, 1); }},
        {"Ron_2", 2.8, -15, [](Clip& c) { Ron(c, 2); }},
        {"Ron_3", 4.2, -14, [](Clip& c) { Ron(c, 3); }},
        {"Tumo_1", 2.0, -10.5, [](Clip& c) { Tsumo(c, 1); }},
        {"Tumo_2", 2.8, -15, [](Clip& c) { Tsumo(c, 2); }},
        {"Tumo_3", 4.2, -14, [](Clip& c) { Tsumo(c, 3); }},
        {"ryukyoku2", 2.6, -18, ExhaustiveDraw},
        {"result", 2.4, -18, Result},
    };
    // These clips are not round, so Save fades their ends.
    for (const auto& effect : effects) {
        Clip clip(effect.seconds);
        effect.play(clip);
        Save(folder, effect.name, std::move(clip), effect.loudness);
    }
    // Must come before `music` goes: destroying a thread that was not joined would terminate the
    // program.
    for (std::thread& t : music) t.join();
}
