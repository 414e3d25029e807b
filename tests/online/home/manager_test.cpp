#include "online/home/manager.h"

#include <gtest/gtest.h>

#include "engine/version.h"

namespace online {
namespace {

using enum wire::ManagerType;
using Rows = std::vector<wire::ManagerDto>;

wire::ManagerDto Row(bool active, wire::ManagerType type, const char* value = "") {
    return {.active = active, .type = type, .value = value};
}
Manager With(Rows rows, int punishmentSec = 0, int delaySec = 0) {
    rows.insert(rows.begin(), Row(true, Master));
    return Manager(wire::ManagerJson{.managementList = rows, .punishmentSec = punishmentSec, .delaySec = delaySec});
}
data::DateTime At(const std::string& time) { return data::ReadDateTime("2026/01/31 " + time + ":00").value(); }
wire::ManagerDto Hours(const char* from, const char* to) { return {true, Period, "hours", from, to}; }
Rows Needs(const char* version) {
    return {Row(true, Version, version), Row(true, Version, "old"), Row(true, Version, "https://a,https://b")};
}
const wire::ManagerDto works = Row(true, Maintenance, "works");

TEST(Gate, SaysTheFirstReasonWhyItIsShut) {
    const struct {
        Manager manager;
        const char *time, *app;
        std::string says;
    } cases[] = {
        {Manager(), "12:00", "3.0.0", "通信エラー"},
        {Manager(wire::ManagerJson{.managementList = {Row(false, Master), works}}), "12:00", "3.0.0", "通信エラー"},
        {With({}), "12:00", "3.0.0", ""},
        {With({Hours("22:00", "2:00")}), "23:00", "3.0.0", ""},
        {With({Hours("22:00", "2:00")}), "02:00", "3.0.0", ""},
        {With({Hours("22:00", "2:00"), works}), "12:00", "3.0.0", "hours"},
        {With({Hours("10:00", "22:00:30"), works}), "22:00", "3.0.0", "works"},
        {With({Hours("10:00", "10:00")}), "10:00", "3.0.0", "hours"},
        {With({Hours("soon", "9:00")}), "00:00", "3.0.0", ""},
        {With({Hours("", "")}), "05:00", "3.0.0", ""},
        {With({{false, Period, "hours", "1:00", "2:00"}, Row(false, Maintenance, "works")}), "05:00", "3.0.0", ""},
        {With(Needs("3.3.0"), 60), "12:00", "3.2.9", "old"},
        {With(Needs("3.2.9")), "12:00", "3.10.0", ""},
        {With(Needs("3.2")), "12:00", "3.2.5", ""},
        {With(Needs("3.2.1")), "12:00", "3.2", "old"},
        {With(Needs("")), "12:00", "0.1", ""},
        {With({}, 60, 600), "12:00", "3.0.0",
         "お客様のプレイ状況がシステムで検知されたため、1分間の参加制限を実施しております。"},
        {With({}, 0, 121), "12:00", "3.0.0",
         "お客様のプレイ状況がシステムで検知されたため、3分間の参加制限を実施しております。"},
    };
    for (const auto& one : cases)
        EXPECT_EQ(one.manager.WhyClosed(At(one.time), one.app).value_or(Manager::Refusal()).text, one.says)
            << "case " << &one - cases;
    EXPECT_EQ(With(Needs("4")).WhyClosed(At("12:00"), "3.0.0")->url, "https://a");
}

TEST(Gate, OnlyANewerRequiredVersionSaysThatAComputerPlaysOn) {
    EXPECT_FALSE(With({}).ActiveDaiso());
    EXPECT_FALSE(With(Needs("3.2.9")).ActiveDaiso());
    EXPECT_TRUE(With(Needs("3.2.10")).ActiveDaiso());
    EXPECT_FALSE(With(Needs("3.2.10")).WhyClosed(At("12:00"), engine::programVersion)) << "nobody would ever see it";
}

TEST(TitleLabel, IsPlainOrTellsTheNextOpeningHours) {
    const auto label = [](bool plain, const char* text, const char* time) {
        return With({Hours("9:05", "22:00"), Row(plain, TitleLabel, text), Row(true, TitleLabel, text)})
            .GetTitleLabel(At(time))
            .value_or("none");
    };
    EXPECT_EQ(label(true, "$SH:mm$", "12:00"), "$SH:mm$");
    EXPECT_EQ(label(true, "", "12:00"), "none");
    EXPECT_EQ(label(false, "次回 $DM/d(ddd) $SH:mm$～$EHH時", "12:00"), "次回 1/31(土) 9:05～22時");
    EXPECT_EQ(label(false, "$Dyyyy-MM-dd$$SH'h'\\m", "23:00"), "2026-02-019hm");
    EXPECT_EQ(label(false, "$S{}%d'open$E\\", "12:00"), "{}31open");
}

}  // namespace
}  // namespace online
