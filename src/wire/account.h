#pragma once

#include "wire/values.h"

// The account, its backup and its move to another device.
namespace wire {

inline constexpr const char* UnknownPlayer = "unknown player";  // the error for an id that the server has not given

struct UserDto {
    Text generateId;  // the only credential: never log or show it
    Text insertDateTime_s;
    int account_status = 0;

    void Keys(auto& keys) { keys(generateId, insertDateTime_s, account_status); }
};

struct UserJson {
    Text error;
    std::optional<UserDto> user;
    Text serverDateTime;

    void Keys(auto& keys) { keys(error, user, serverDateTime); }
};

struct DeleteRequestMpo {
    Text error;
    int errorCode = 0;

    void Keys(auto& keys) { keys(error, errorCode); }
};

struct RestoreJson {
    Text error;
    int restore = 0;

    void Keys(auto& keys) { keys(error, restore); }
};

struct TblUserSaveDtoSmall {
    Text senseki;
    Text getsureikai_senseki;
    Text senseki_10;
    Text settei;
    Text icon_record;
    Text daily_challenge;
    Text name;
    Text weekly_challenge;

    void Keys(auto& keys) {
        keys(senseki, getsureikai_senseki, senseki_10, settei, icon_record, daily_challenge, name, weekly_challenge);
    }
};

struct SaveJson {
    Text error;
    std::optional<TblUserSaveDtoSmall> dto;
    Text diarySaveData;

    void Keys(auto& keys) { keys(error, dto, diarySaveData); }
};

struct DeviceChangeJson {
    Text error;
    Text name;  // the id of the transfer
    Text password;
    Text expirationDatetime;
    int errorCode = 0;
    std::optional<TblUserSaveDtoSmall> dto;
    Text diarySaveData;

    void Keys(auto& keys) { keys(error, name, password, expirationDatetime, errorCode, dto, diarySaveData); }
};

}  // namespace wire
