#include "ui/sound_manager.h"

#include <algorithm>

#include "engine/stage.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"

namespace ui {
namespace {

constexpr std::string_view clips[] = {"bgm",    "button", "call",      "close3",  "decide3", "dice2",  "draw",
                                      "lineup", "Normal", "point",     "putout2", "reach3",  "result", "Ron_1",
                                      "Ron_2",  "Ron_3",  "ryukyoku2", "set1",    "set2",    "start",  "title2",
                                      "Tumo_1", "Tumo_2", "Tumo_3",    "win1",    "bgm2"};

// A discard is heard a hundred times in a match, so no two in a row sound alike.
constexpr std::string_view discards[] = {"decide3", "decide3_2", "decide3_3", "decide3_4"};
std::string_view DiscardAfter(std::string_view clip) {
    return discards[(std::ranges::find(discards, clip) - discards + 1) % std::ssize(discards)];
}

}  // namespace

std::string_view Sound::Text(Name name) { return clips[name]; }

void SoundManager::OnCreated() {
    SetVolumeBgm(VolumeBgm());
    SetVolumeSe(VolumeSe());
    SetMuteBgm(MuteBgm());
    SetMuteSe(MuteSe());
}

void SoundManager::PlayBgm(Sound::Name name) {
    if (!Sound::IsMusic(name) || (music.Clip() == Sound::Text(name) && music.IsPlaying())) return;
    music.SetClip(Sound::Text(name));
    music.Play();
}

void SoundManager::PlaySe(Sound::Name name, float share) {
    if (Sound::IsMusic(name)) return;
    engine::Sound& effect = effects.try_emplace(name, Sound::Text(name)).first->second;
    if (name == Sound::decide3) effect.SetClip(DiscardAfter(effect.Clip()));
    effect.SetMuted(MuteSe());
    effect.SetVolume(share * VolumeSe());
    effect.Play();
}

void SoundManager::StopSe(Sound::Name name) {
    if (const auto found = effects.find(name); found != effects.end()) found->second.Stop();
}
void SoundManager::StopSe() {
    for (auto& [name, effect] : effects) effect.Stop();
}

const engine::Sound* SoundManager::Effect(Sound::Name name) const {
    const auto found = effects.find(name);
    return found == effects.end() ? nullptr : &found->second;
}

bool SoundManager::MuteBgm() const { return SaveDataOf(*this).muteBgm; }
bool SoundManager::MuteSe() const { return SaveDataOf(*this).muteSe; }
float SoundManager::VolumeBgm() const { return SaveDataOf(*this).volumeBgm; }
float SoundManager::VolumeSe() const { return SaveDataOf(*this).volumeSe; }

void SoundManager::SetMuteBgm(bool mute) {
    music.SetMuted(mute);
    SaveDataOf(*this).muteBgm = mute;
}
void SoundManager::ForceMuteBgm(bool force) { music.SetMuted(force || MuteBgm()); }
void SoundManager::SetMuteSe(bool mute) {
    for (auto& [name, effect] : effects) effect.SetMuted(mute);
    SaveDataOf(*this).muteSe = mute;
}
void SoundManager::SetVolumeBgm(float zeroToOne) {
    music.SetVolume(zeroToOne);
    SaveDataOf(*this).volumeBgm = zeroToOne;
}
void SoundManager::SetVolumeSe(float zeroToOne) {
    for (auto& [name, effect] : effects) effect.SetVolume(zeroToOne);
    SaveDataOf(*this).volumeSe = zeroToOne;
}

void PlaySe(const engine::Actor& by, Sound::Name name, float share) {
    by.GetStage().Shared<SoundManager>().PlaySe(name, share);
}

void PlaySound::Play() {
    SoundManager& manager = GetStage().Shared<SoundManager>();
    if (Sound::IsMusic(name))
        manager.PlayBgm(name);
    else
        manager.PlaySe(name);
}
void PlaySound::Stop() {
    SoundManager& manager = GetStage().Shared<SoundManager>();
    if (Sound::IsMusic(name))
        manager.StopBgm();
    else
        manager.StopSe(name);
}
void PlaySound::OnShown() {
    if (!onEnable) return;
    if (Sound::IsMusic(name) && CurrentScene(*this) == SceneName::Game)
        GetStage().Shared<SoundManager>().PlayGameBgm(SaveDataOf(*this).gameBGM);
    else
        Play();
}

}  // namespace ui
