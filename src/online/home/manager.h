#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

#include "data/date_time.h"
#include "wire/online_user.h"

namespace online {

// The server's management list: the switches by which it opens and closes online play. Without a list, or with its
// master switch off, no row is found.
class Manager {
public:
    static constexpr const char* Error = "通信エラー";

    Manager() = default;
    explicit Manager(std::optional<wire::ManagerJson> reply);

    // What the player is told instead of being let in.
    struct Refusal {
        std::string text;
        std::string url{};  // opened once the player has read it
        bool punishment = false;
    };
    std::optional<Refusal> WhyClosed(data::DateTime now, std::string_view appVersion) const;

    bool IsActive() const { return !json.managementList.empty(); }
    bool IsPeriod(data::DateTime now) const;
    int CheckVersion(std::string_view appVersion) const;  // -1: the app is older than the server wants it, 1: newer
    bool IsTitleButton() const { return ActiveRow(wire::ManagerType::TitleButton); }
    bool IsTitleLabel() const;
    std::optional<std::string> GetTitleLabel(data::DateTime now) const;
    bool ActiveDaiso() const;  // a computer plays on for an absent player

private:
    std::vector<const wire::ManagerDto*> Rows(wire::ManagerType type) const;
    const wire::ManagerDto* ActiveRow(wire::ManagerType type, std::size_t index = 0) const;
    std::string GetValue(wire::ManagerType type, std::size_t index = 0) const;
    std::chrono::seconds Bound(wire::Text wire::ManagerDto::* which) const;
    std::string FillIn(std::string_view pattern, data::DateTime now) const;

    wire::ManagerJson json;
};

std::string GetPunishmentText(int seconds);

}  // namespace online
