#pragma once

#include "economy/challenges/challenge_set.h"
#include "engine/widgets.h"

namespace economy {

enum class DailyChallengeState { Try, Complete, Rest };

// One place of a set: a challenge with its rewards and its progress, or the time until the next one.
// A line when upright, a card when wide.
class ChallengeCell : public engine::Stack {
public:
    ChallengeCell();
    ChallengeCell(const ChallengeCell&) = delete;

    void SetInfo(Period of, const std::optional<Challenge>& challenge, double endsAt);
    void UpdateChengeAble(bool able);
    const std::optional<Challenge>& Data() const { return data; }
    DailyChallengeState State() const;
    bool HasRunOut() const;  // it is empty, and the next set is due

    engine::Routine In();
    engine::Routine Out();

    engine::Subject<> changeRequest;

protected:
    void OnFrame() override;

private:
    void AddRewards();
    void AddTask();
    void AddRest();
    double RestTime() const;

    Period period = Period::Daily;
    std::optional<Challenge> data;
    double endTime = 0;
    bool chengeAble = false;

    struct Amount {
        Reward reward;
        engine::Text* text;
        engine::Object* boostMark;
    };
    std::vector<Amount> amounts;
    engine::Text* restTimeText = nullptr;
    engine::Button* changeButton = nullptr;
};

std::string TimesText(int amount);  // "×30"

}  // namespace economy
