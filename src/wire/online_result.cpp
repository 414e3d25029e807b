/*
 * Turns a match result into a flat text and back. Separators nest: "$" between fields, "=" between
 * the parts of the bonus, "," between days, "%" inside a day. Both directions walk the fields
 * through `InOrder`, so its order is the format. Reading is lenient and keeps defaults for what
 * does not parse.
 */
#include "wire/online_result.h"

#include <charconv>

namespace wire {

namespace {

// Gives one field more than there are separators, so an empty text yields one empty field. The
// views point into `text`.
std::vector<std::string_view> Fields(std::string_view text, char separator) {
    std::vector<std::string_view> fields;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        fields.push_back(text.substr(0, end));
    fields.push_back(text);
    return fields;
}

void Take(std::string_view field, int& number) {
    int read = 0;
    const auto [end, error] = std::from_chars(field.begin(), field.end(), read);
    // The whole field must be a number in range: "12x", an empty field or an overflow leaves
    // `number` alone.
    if (error == std::errc() && end == field.end()) number = read;
}
void Take(std::string_view field, Text& text) { text = field; }
// Even an empty field sets the bonus, to an empty record; only a missing field leaves it unset.
void Take(std::string_view field, std::optional<CoinJson>& bonus) { bonus = ReadCoinJson(field); }

std::string Field(int number) { return std::to_string(number); }
std::string Field(const Text& text) { return text; }
std::string Field(const std::optional<CoinJson>& bonus) { return bonus ? ToString(*bonus) : ""; }
std::string Field(const LoginBonusDto& day) { return Field(day.id) + "%" + Field(day.volume); }

LoginBonusDto ReadDay(std::string_view text) {
    LoginBonusDto day;
    if (const auto parts = Fields(text, '%'); parts.size() == 2) {
        Take(parts[0], day.id);
        Take(parts[1], day.volume);
    }
    return day;
}

void InOrder(auto& j, const auto& visit) {
    // The comma fold visits strictly from left to right, on which both conversions depend.
    const auto each = [&visit](auto&... field) { (visit(field), ...); };
    each(j.coin, j.getCoin, j.rate, j.getRate, j.prevGradePoint, j.gradePoint, j.getGradePoint, j.needGradePoint,
         j.prevGrade, j.grade, j.rank, j.tensu, j.name, j.coinJson, j.fCoin, j.magnificationRate,
         j.magnificationDifference);
}

}  // namespace

CoinJson ReadCoinJson(std::string_view text) {
    CoinJson bonus;
    const auto parts = Fields(text, '=');
    if (parts.size() != 5) return bonus;
    for (const std::string_view day : Fields(parts[0], ','))
        if (!day.empty()) bonus.loginBonusList.push_back(ReadDay(day));
    if (!parts[1].empty()) bonus.todayBonus = ReadDay(parts[1]);
    Take(parts[2], bonus.loginCount);
    Take(parts[3], bonus.coin);
    Take(parts[4], bonus.bonus);
    return bonus;
}

std::string ToString(const CoinJson& bonus) {
    std::string days;
    for (const LoginBonusDto& day : bonus.loginBonusList) days += (days.empty() ? "" : ",") + Field(day);
    return days + "=" + (bonus.todayBonus ? Field(*bonus.todayBonus) : "") + "=" + Field(bonus.loginCount) + "=" +
           Field(bonus.coin) + "=" + Field(bonus.bonus);
}

std::optional<OnlineResultJson> OnlineResultJson::ConvertJson(std::string_view text) {
    if (text.empty()) return {};
    OnlineResultJson result;
    const auto fields = Fields(text, '$');
    auto next = fields.begin();
    InOrder(result, [&](auto& field) {
        // Missing fields at the end keep their defaults; surplus ones are ignored.
        if (next != fields.end()) Take(*next++, field);
    });
    return result;
}

std::string OnlineResultJson::ConvertString() const {
    std::string text;
    InOrder(*this, [&text](const auto& field) { text += Field(field) + "$"; });
    // Removes the "$" after the last field.
    text.pop_back();
    return text;
}

}  // namespace wire
