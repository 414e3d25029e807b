#pragma once

#include <map>
#include <sstream>

#include "rules/dora.h"
#include "rules/hands.h"
#include "rules/hora.h"

// A win told as one line of text:
//
//   234m567p99s45m (777z) [1111p] ron=3m riichi dora=1m seat=E Kuitan=0
//
// First the concealed tiles, then called melds: (234m) or (777z) called, (1111m) a called kan, (111+1m) an added one,
// [1111m] a concealed one. Then, in any order:
//   ron=3m tsumo=3m                  the winning tile
//   seat=S round=E                   winds (E S W N)
//   riichi double-riichi ippatsu     what happened in the hand
//   first                            it is the winner's first turn
//   early-call call                  somebody called before the winner's first draw, or since its last discard
//   last                             no tile is left to draw
//   rinshan chankan                  the tile replaces one of the kan told last, or comes from somebody else's kan
//   passed                           somebody let the last tile pass before
//   dora=1m2p ura=5s                 indicators
//   discarded=3m honba=5 wins=7      own discards, counters, the dealer's wins in a row
//   Kuitan=0 Local_Renho=1 ...       rules
struct JudgedHand {
    TestMatch match;
    TestSeat seat, other;
    TileSet tiles;
    rules::HaiData* last = nullptr;
    rules::AgariType how = rules::AgariType::Ron;

    explicit JudgedHand(const std::string& line) : tiles(line.find("Sanma=1") != std::string::npos) {
        using rules::SettingType;
        if (line.find("Sanma=1") != std::string::npos) {
            match.settingValues[SettingType::Sanma] = rules::ON;
            match.models = rules::ModelTiles(true);
        }
        match.settingValues[SettingType::Kuitan] = rules::ON;
        match.settingValues[SettingType::Uradora] = rules::ON;
        match.settingValues[SettingType::Akadora] = rules::ON;
        match.turn = 30;
        match.seats = {&seat, &other};
        seat.fan = rules::Fan::Nan;

        std::istringstream words(line);
        std::string word;
        if (words >> word) seat.teHai = tiles.Take(word);
        while (words >> word) Read(word);
        if (!last) throw std::invalid_argument("the winning tile is missing: ron=3m or tsumo=3m");
        if (seat.teHai.size() + 3 * seat.furo.size() != 13)
            throw std::invalid_argument("a hand has 13 tiles without the winning one, each call counts three");
        other.fan = rules::Fan((int(seat.fan) + 1) % 4);
        if (how == rules::AgariType::Tsumo) seat.tsumo = last;
        if (!match.settingValues.IsOn(SettingType::Uradora)) match.uraDoraHai.clear();  // never turned at such a table
        TellEvents();
    }

    rules::Hora Judge() { return IsHora(match, seat, seat.teHai, last, how); }

private:
    std::map<std::string, bool> happened = {
        {"riichi", false},  {"double-riichi", false}, {"ippatsu", false}, {"first", false}, {"last", false},
        {"rinshan", false}, {"chankan", false},       {"passed", false},  {"call", false},  {"early-call", false},
    };

    void Read(const std::string& word) {
        static const std::map<std::string, rules::SettingType> settings = {
            {"Sanma", rules::SettingType::Sanma},
            {"Kuitan", rules::SettingType::Kuitan},
            {"HanShibari", rules::SettingType::HanShibari},
            {"Uradora", rules::SettingType::Uradora},
            {"Akadora", rules::SettingType::Akadora},
            {"FuritenAgari", rules::SettingType::FuritenAgari},
            {"Local_Renho", rules::SettingType::Local_Renho},
            {"Local_IsoSanshun", rules::SettingType::Local_IsoSanshun},
            {"Local_Sanrenko", rules::SettingType::Local_Sanrenko},
            {"Local_Surenko", rules::SettingType::Local_Surenko},
            {"Local_Daisharin", rules::SettingType::Local_Daisharin},
            {"Local_Parenchan", rules::SettingType::Local_Parenchan},
            {"WYakuman_SuankoTanki", rules::SettingType::WYakuman_SuankoTanki},
            {"WYakuman_Daisushi", rules::SettingType::WYakuman_Daisushi},
            {"WYakuman_JunseiChurenpohtoh", rules::SettingType::WYakuman_JunseiChurenpohtoh},
            {"WYakuman_KokushimusoJusanmenmachi", rules::SettingType::WYakuman_KokushimusoJusanmenmachi},
        };
        if (word.front() == '(' || word.front() == '[') return ReadCall(word);
        const std::size_t equals = word.find('=');
        if (equals == std::string::npos) {
            const auto known = happened.find(word);
            if (known == happened.end()) throw std::invalid_argument("unknown: " + word);
            known->second = true;
            return;
        }
        const std::string key = word.substr(0, equals), value = word.substr(equals + 1);
        if (key == "ron" || key == "tsumo") {
            last = tiles.One(value);
            how = key == "ron" ? rules::AgariType::Ron : rules::AgariType::Tsumo;
        } else if (key == "seat") {
            seat.fan = Wind(value);
        } else if (key == "round") {
            match.ba = Wind(value);
        } else if (key == "dora") {
            for (const rules::HaiData* hai : tiles.Take(value)) match.doraHaiList.push_back(Dora(*hai));
        } else if (key == "ura") {
            for (const rules::HaiData* hai : tiles.Take(value)) match.uraDoraHai.push_back(Dora(*hai));
        } else if (key == "discarded") {
            seat.daHaiAllList = tiles.Take(value);
        } else if (key == "honba") {
            match.honba = std::stoi(value);
        } else if (key == "wins") {
            match.renchanOyaCount = std::stoi(value);
        } else if (const auto setting = settings.find(key); setting != settings.end()) {
            match.settingValues[setting->second] = std::stoi(value);
        } else {
            throw std::invalid_argument("unknown: " + word);
        }
    }

    void ReadCall(std::string word) {
        using rules::NakiType;
        const std::size_t added = word.find('+');
        if (added != std::string::npos) word.erase(added, 1);
        const std::string meld = word.substr(1, word.size() - 2);
        seat.furo.push_back(tiles.Call(meld, word.front() == '['          ? NakiType::AnKan
                                             : added == std::string::npos ? NakiType::DaiMinKan
                                                                          : NakiType::KaKan));
    }

    static rules::Fan Wind(const std::string& letter) {
        const std::size_t wind = std::string("ESWN").find(letter);
        if (letter.size() != 1 || wind == std::string::npos) throw std::invalid_argument("no wind: " + letter);
        return rules::Fan(wind);
    }

    rules::HaiData* Dora(const rules::HaiData& indicator) const { return DoraToDoraHyouji(match, indicator); }

    void TellEvents() {
        using enum rules::PlayLogType;
        const auto tell = [&](rules::PlayLogType type, const rules::Seat& who) {
            match.playLog.push_back({type, last, &who});
        };
        const auto turn = [&](bool reach) {
            tell(Tsumo, seat);
            if (reach) tell(Reach, seat);
            tell(Dahai, seat);
        };
        seat.reach = happened["riichi"] || happened["double-riichi"];
        if (happened["last"]) match.turn = 0;
        if (happened["early-call"]) tell(Pon, other);
        if (!happened["first"]) {
            turn(happened["double-riichi"]);
            if (!happened["double-riichi"] || !happened["ippatsu"]) turn(happened["riichi"]);
            if (happened["riichi"] && !happened["ippatsu"]) turn(false);
        }
        if (happened["call"]) tell(Pon, other);
        if (happened["rinshan"]) {
            tell(Tsumo, seat);
            tell(rules::PlayLogType(seat.furo.back().nakiType), seat);
            if (happened["passed"]) tell(RonCancel, other);
        }
        if (how == rules::AgariType::Tsumo) return tell(Tsumo, seat);
        tell(Tsumo, other);
        tell(happened["chankan"] ? KaKan : Dahai, other);
        if (happened["passed"]) tell(RonReachImpossible, other);
    }
};

// 立直1 平和1 2翻30符 2000, or why the hand may not win.
inline std::string Summary(const rules::Hora& hora) {
    if (!hora) return *hora.error ? hora.error : "not complete";
    const rules::TensuInfo& info = *hora.tensuInfo;
    std::string text;
    for (const rules::HanType& line : info.hanTypeList) {
        text += line.name;
        if (line.doraType == rules::HanType::DoraType::None && line.point > 0) text += std::to_string(line.point);
        text += " ";
    }
    if (!info.IsYakuman()) text += std::to_string(info.hanPoint) + "翻" + std::to_string(info.fuPoint) + "符 ";
    if (info.manganType != rules::ManganType::None)
        text += std::string(rules::ManganTypeString[int(info.manganType)]) + " ";
    return text + std::to_string(info.point);
}
