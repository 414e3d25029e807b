#pragma once

#include "wire/values.h"

// What the server has to tell every player (news, legal texts, prompts, adverts), and its answer to feedback.
namespace wire {

struct MstNewsDto {
    int id = 0;
    int active = 0;
    int sort = 0;
    int type = 0;
    Text title;
    Text text;
    int image = 0;
    int jump = 0;
    Text min_ver;  // the versions of the game that it is meant for
    Text max_ver;

    void Keys(auto& keys) { keys(id, active, sort, type, title, text, image, jump, min_ver, max_ver); }
};

struct NewsJson {
    Text error;
    List<MstNewsDto> news = List<MstNewsDto>::Empty();

    void Keys(auto& keys) { keys(error, news); }
};

struct MstLegalTextDto {
    int id = 0;
    Text text;

    void Keys(auto& keys) { keys(id, text); }
};

struct LegalTextJson {
    Text error;
    List<MstLegalTextDto> list = List<MstLegalTextDto>::Empty();

    void Keys(auto& keys) { keys(error, list); }
};

// A prompt.
struct IncentiveDto {
    int id = 0;
    int spot = 0;  // where in the game it may appear
    bool active = false;
    Text language;
    int firstView = 0;
    bool last = false;
    int interval = 0;
    Text title;
    Text message;
    Text textOk;
    Text textNg;
    Text url;
    Text video_url;
    Text start;  // date and time
    Text end;

    void Keys(auto& keys) {
        keys(id, spot, active, language, firstView, last, interval, title, message, textOk, textNg, url, video_url,
             start, end);
    }
};

struct IncentiveJson {
    Text error;
    List<IncentiveDto> incentiveList;

    void Keys(auto& keys) { keys(error, incentiveList); }
};

struct AdDto {
    int spot = 0;
    int type = 0;
    bool active = false;
    int percent = 0;
    Text language;

    void Keys(auto& keys) { keys(spot, type, active, percent, language); }
};

struct AdJson {
    Text error;
    List<AdDto> adList;

    void Keys(auto& keys) { keys(error, adList); }
};

struct FeedBackJson {
    Text error;
    int result = 0;

    void Keys(auto& keys) { keys(error, result); }
};

}  // namespace wire
