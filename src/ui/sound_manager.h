#pragma once
#include <map>
#include <string_view>

#include "engine/object.h"
#include "engine/sound.h"

namespace ui {

// The clips by name.
struct Sound {
    enum Name {
        bgm,
        button,
        call,
        close3,
        decide3,
        dice2,
        draw,
        lineup,
        Normal,
        point,
        putout2,
        reach3,
        result,
        Ron_1,
        Ron_2,
        Ron_3,
        ryukyoku2,
        set1,
        set2,
        start,
        title2,
        Tumo_1,
        Tumo_2,
        Tumo_3,
        win1,
        bgm2,
    };
    static std::string_view Text(Name name);
    static bool IsMusic(Name name) { return name == bgm || name == bgm2 || name == title2; }
};

// The one place that plays sound, and the player's settings for it: stage.Shared<SoundManager>()
class SoundManager : public engine::Component {
public:
    void PlayBgm(Sound::Name name);  // goes on if it is already playing
    void PlayGameBgm(int setting) { PlayBgm(setting == 0 ? Sound::bgm : Sound::bgm2); }
    void StopBgm() { music.Stop(); }
    void PlaySe(Sound::Name name, float share = 1);  // from its start, at that share of the player's volume
    void StopSe(Sound::Name name);
    void StopSe();

    bool MuteBgm() const;
    bool MuteSe() const;
    void SetMuteBgm(bool mute);
    void SetMuteSe(bool mute);
    void ForceMuteBgm(bool force);  // for as long as something else is to be heard; the setting stays
    float VolumeBgm() const;
    float VolumeSe() const;
    void SetVolumeBgm(float zeroToOne);
    void SetVolumeSe(float zeroToOne);

    const engine::Sound& Music() const { return music; }
    const engine::Sound* Effect(Sound::Name name) const;  // null if it was never played

protected:
    void OnCreated() override;

private:
    engine::Sound music{"", true};
    std::map<Sound::Name, engine::Sound> effects;
};

void PlaySe(const engine::Actor& by, Sound::Name name, float share = 1);

// Plays when its object is shown. In a match, music is the one that the player has chosen for matches.
class PlaySound : public engine::Component {
public:
    explicit PlaySound(Sound::Name n, bool whenShown = true) : name(n), onEnable(whenShown) {}
    Sound::Name name;
    bool onEnable;
    void Play();
    void Stop();

protected:
    void OnShown() override;
};

}  // namespace ui
