#pragma once

#include "data/match_kind.h"
#include "data/number_text.h"
#include "ui/dialog.h"
#include "wire/online_result.h"

namespace online {

// The place that the player has taken, and what that does to coins, rate and grade points.
class RankedResultDialog : public ui::Dialog {
public:
    RankedResultDialog(const wire::OnlineResultJson& j, data::GameType type);

protected:
    void OnStart() override { Start(CountUp()); }

private:
    using NumberText = std::string(double);
    struct Data {
        engine::Text* haveText;
        NumberText* text;
        std::int64_t before;
        std::int64_t getNum;
        std::int64_t num = 0;  // the part of the change that is shown
    };
    void AddValue(engine::Object& list, std::string_view picture, const char* label, std::int64_t after, int change,
                  NumberText* text = data::Floored);
    engine::Routine CountUp();

    std::vector<Data> dataList;
    engine::Object* magnification = nullptr;
    engine::Button* close;
};

void ShowGradeChange(engine::Object& layer, int prevGrade, int grade);
void ShowFirstBonus(engine::Object& layer, int coins);
void ShowBestScore(engine::Object& layer, int before, int after);

}  // namespace online
