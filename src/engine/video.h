#pragma once
#include <memory>
#include <string>

#include "engine/pixmap.h"

namespace engine {

// A video file with its sound. It runs by the real time of the machine, not by the stage's clock.
// The decoders are loaded with the first video, and on a thread of their own: no start and no frame waits for them.
class Video {
public:
    enum class State { Preparing, Ready, Playing, Ended, Failed };

    explicit Video(const std::string& file);
    ~Video();
    Video(const Video&) = delete;

    State Poll();                  // once a frame: takes the newest picture, and says how things stand
    void Play(float volume);       // if it is ready
    const Picture& Frame() const;  // from the moment at which it is ready; the last one stays
    const std::string& Error() const;

private:
    struct Inside;
    std::unique_ptr<Inside> in;
};

}  // namespace engine
