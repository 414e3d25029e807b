#include "online/home/manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/reading.h"
#include "data/time_text.h"
#include "engine/version.h"

namespace online {

using namespace std::chrono;
using enum wire::ManagerType;

namespace {

seconds TimeOfDay(data::DateTime time) { return time - floor<days>(time); }

// "9:30" or "9:30:00". Anything else is midnight.
seconds ReadTimeOfDay(std::string_view text) {
    const auto parts = data::Split(text, ":", 3);
    if (parts.size() < 2 || parts.size() > 3) return {};
    int numbers[3] = {};
    for (std::size_t i = 0; i < parts.size(); i++)
        if (!data::Read(parts[i], numbers[i]) || numbers[i] < 0 || numbers[i] >= (i == 0 ? 24 : 60)) return {};
    return hours(numbers[0]) + minutes(numbers[1]) + seconds(numbers[2]);
}

}  // namespace

std::string GetPunishmentText(int seconds) {
    return fmt::format("お客様のプレイ状況がシステムで検知されたため、{}分間の参加制限を実施しております。",
                       (std::max(seconds, 1) - 1) / 60 + 1);
}

Manager::Manager(std::optional<wire::ManagerJson> reply) {
    const wire::ManagerDto* master = reply ? reply->managementList.AtPosition(0) : nullptr;
    if (master && master->active) json = std::move(*reply);
}

std::vector<const wire::ManagerDto*> Manager::Rows(wire::ManagerType type) const {
    std::vector<const wire::ManagerDto*> rows;
    for (const wire::ManagerDto& row : json.managementList)
        if (row.type == type) rows.push_back(&row);
    return rows;
}

const wire::ManagerDto* Manager::ActiveRow(wire::ManagerType type, std::size_t index) const {
    const auto rows = Rows(type);
    return index < rows.size() && rows[index]->active ? rows[index] : nullptr;
}

std::string Manager::GetValue(wire::ManagerType type, std::size_t index) const {
    const wire::ManagerDto* row = ActiveRow(type, index);
    return row ? std::string(row->value) : "";
}

seconds Manager::Bound(wire::Text wire::ManagerDto::* which) const {
    const wire::ManagerDto* row = ActiveRow(Period);
    return row ? ReadTimeOfDay(row->*which) : seconds();
}

std::optional<Manager::Refusal> Manager::WhyClosed(data::DateTime now, std::string_view appVersion) const {
    if (!IsActive()) return Refusal{Error};
    if (!IsPeriod(now)) return Refusal{GetValue(Period)};
    if (CheckVersion(appVersion) < 0) {
        const std::string links = GetValue(Version, 2);
        return Refusal{GetValue(Version, 1), links.substr(0, links.find(','))};
    }
    if (ActiveRow(Maintenance)) return Refusal{GetValue(Maintenance)};
    for (const int barred : {json.punishmentSec, json.delaySec})
        if (barred > 0) return Refusal{.text = GetPunishmentText(barred), .punishment = true};
    return {};
}

bool Manager::IsPeriod(data::DateTime now) const {
    const wire::ManagerDto* row = ActiveRow(Period);
    if (!row || (row->start_time.empty() && row->end_time.empty())) return true;
    const seconds start = Bound(&wire::ManagerDto::start_time), end = Bound(&wire::ManagerDto::end_time);
    const seconds time = TimeOfDay(now);
    return start < end ? start <= time && time <= end : start > end && (time >= start || time <= end);
}

// Only as far as the required version goes. A part that is missing or no number counts as 0.
int Manager::CheckVersion(std::string_view appVersion) const {
    const std::string version = GetValue(Version);
    if (version.empty()) return 0;
    data::Pieces wanted(version, "."), own(appVersion, ".");
    while (const auto part = wanted.Next()) {
        const int needs = data::ReadInt(*part).value_or(0), has = data::ReadInt(own.Next().value_or("")).value_or(0);
        if (has != needs) return has < needs ? -1 : 1;
    }
    return 0;
}

bool Manager::ActiveDaiso() const { return engine::CompareVersion(GetValue(Version), "3.2.9") > 0; }

bool Manager::IsTitleLabel() const { return std::ranges::any_of(Rows(TitleLabel), &wire::ManagerDto::active); }

std::optional<std::string> Manager::GetTitleLabel(data::DateTime now) const {
    const wire::ManagerDto* plain = ActiveRow(TitleLabel, 0);
    const wire::ManagerDto* row = plain ? plain : ActiveRow(TitleLabel, 1);
    if (!row || row->value.empty()) return {};
    return plain ? std::string(row->value) : FillIn(row->value, now);
}

// The pieces between '$' that begin with S, E or D tell the start, the end or the day of the next opening hours.
std::string Manager::FillIn(std::string_view pattern, data::DateTime now) const {
    const seconds start = Bound(&wire::ManagerDto::start_time), end = Bound(&wire::ManagerDto::end_time);
    const data::DateTime base = end < TimeOfDay(now) ? now + days(1) : now;
    std::string label;
    for (data::Pieces pieces(pattern, "$"); const auto piece = pieces.Next();) {
        if (piece->starts_with('S') || piece->starts_with('E'))
            label += data::FormatDate(floor<days>(base) + (piece->front() == 'S' ? start : end), piece->substr(1));
        else
            label += piece->starts_with('D') ? data::FormatDate(base, piece->substr(1)) : std::string(*piece);
    }
    return label;
}

}  // namespace online
