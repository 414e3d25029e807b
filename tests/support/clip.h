#pragma once

#include <cstdlib>
#include <string>

// Writes a WebM clip of 160 x 90 pixels and some tenths of a second, silent and by default all red. False if that
// fails.
inline bool MakeClip(const std::string& file, const std::string& pattern = "red") {
    const std::string command = "gst-launch-1.0 -q videotestsrc num-buffers=8 pattern=" + pattern +
                                " ! video/x-raw,width=160,height=90,framerate=25/1 ! vp8enc ! webmmux"
                                " name=both ! filesink location='" +
                                file + "' audiotestsrc wave=silence num-buffers=12 ! vorbisenc ! both.";
    return std::system(command.c_str()) == 0;
}
