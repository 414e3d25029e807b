#include <gtest/gtest.h>

#include <algorithm>

#include "data/statistics.h"
#include "engine/preferences.h"
#include "guide/help/yaku_list.h"
#include "records/record_items.h"
#include "rules/names.h"

namespace app {
namespace {

using namespace rules;
using data::RecordType;

// What the statistics call a yaku that was won once, before a backup and its return.
std::string Counted(RecordType block, int number) {
    engine::Preferences before, after;
    data::RecordData counters(before), restored(after);
    counters.UpdateKeyOption(0, block, number, 1);
    restored.SetInheritanceString(counters.GetInheritanceString());
    const records::RecordPages pages = records::ValueSetUp(restored, false);
    std::string names;
    for (const records::RecordItem& item : pages.back())
        if (item.value > 0) names += item.name;
    return names;
}

// Several features have to hear of a new one.
TEST(Yaku, EachIsNamedCountedBackedUpAndExplained) {
    const std::vector<guide::HelpYakuModel> help = guide::LoadHelpYakuModel();
    const auto look = [&](const std::string& name, const std::string& counted) {
        EXPECT_NE(name, "");
        EXPECT_EQ(counted, name == "純正九連宝燈" ? "純正九蓮宝燈" : name);
        const std::string explained = name == "門前自摸" ? "門前清自摸" : counted;
        EXPECT_EQ(std::ranges::count(help, explained, &guide::HelpYakuModel::kanjiName), 1) << name;
    };
    for (int yaku = 0; yaku < YakuNameLength; yaku++)
        if (YakuName(yaku) != YakuName::Jikaze && YakuName(yaku) != YakuName::Bakaze)  // these go by their wind
            look(GetName(YakuName(yaku)), Counted(RecordType::yakuIndexStart, yaku));
    for (int yakuman = 0; yakuman < YakuManNameLength; yakuman++)
        look(GetName(YakuManName(yakuman)), Counted(RecordType::yakumanIndexStart, yakuman));
}

}  // namespace
}  // namespace app
