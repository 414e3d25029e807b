#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// The way to the loudspeakers, for as long as it lives. Without a sound card everything plays silently. One for the
// whole process; sources also work without it and make no sound then.
class Speakers {
public:
    Speakers();
    ~Speakers();
    Speakers(const Speakers&) = delete;

    // To be called once a frame: a sound server that is started anew takes the device with it. Until it is back,
    // everything plays silently.
    static void Recover();

    // Also what begins meanwhile. Other sounds are heard all the same.
    static void PauseMusic(bool pause);
};

// One clip with a volume of its own. Playing it again starts it anew; sources play side by side, but only
// the loop that began last is heard.
class Sound {
public:
    explicit Sound(std::string_view clip = "", bool loop = false);
    ~Sound();
    Sound(const Sound&) = delete;

    static bool Exists(std::string_view clip);

    void SetClip(std::string_view clip);  // stops the one before
    const std::string& Clip() const;
    void Play();
    void Stop();
    bool IsPlaying() const;
    void SetVolume(float zeroToOne);
    float Volume() const;
    void SetMuted(bool muted);
    bool IsMuted() const;

private:
    struct Inside;
    std::unique_ptr<Inside> in;
};

}  // namespace engine
