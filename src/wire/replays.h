#pragma once

#include "wire/values.h"

// Lists of hands to watch. `data` is the text of a hand record.
namespace wire {

struct PaifuDto {
    int id = 0;
    Text userInfo;
    Text name;
    Text description;
    Text data;
    Text insertDatetime;

    void Keys(auto& keys) { keys(id, userInfo, name, description, data, insertDatetime); }
};

// The player's online matches.
struct PaifuJson {
    Text error;
    int userId = 0;
    List<PaifuDto> paifuDto = List<PaifuDto>::Empty();
    List<PaifuDto> paifuDtoHan = List<PaifuDto>::Empty();
    List<PaifuDto> paifuDtoSan = List<PaifuDto>::Empty();

    void Keys(auto& keys) { keys(error, userId, paifuDto, paifuDtoHan, paifuDtoSan); }
};

struct PaifuPicUpDto {
    int id = 0;
    Text ver;
    Text description;
    int han = 0;
    Text data;
    Text filterYaku;
    Text userName;
    Text insertDatetimeString;

    void Keys(auto& keys) { keys(id, ver, description, han, data, filterYaku, userName, insertDatetimeString); }
};

// Notable hands of all players.
struct PaifuPicUpJson {
    Text error;
    List<PaifuPicUpDto> paifuPicUpList;

    void Keys(auto& keys) { keys(error, paifuPicUpList); }
};

}  // namespace wire
