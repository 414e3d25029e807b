#pragma once

#include <string>

#include "engine/widgets.h"
#include "net/form.h"
#include "wire/rewards.h"
#include "wire/tickets.h"

namespace economy {

class Wallet;
using wire::VideoPlace;

// A match against the computer that has just ended.
struct FinishedMatch {
    int userRank = -1;
    bool getsureiKai = false, tofuMode = false;
};

// One place at which a video earns ticket pieces or coins. Its cool-down is the server's.
class TicketVideoManager : public engine::Component {
public:
    // Its dialogs open in `dialogs`, which must outlive it.
    TicketVideoManager(engine::Object& dialogs, VideoPlace at, FinishedMatch after = {})
        : layer(dialogs), videoPlace(at), match(after) {}

    // Fetches the ticket record, if the server has this place switched on. Where no video can be shown, the icon stays
    // hidden all the same.
    void OpenVideoIcon();
    void TellMatchReward();  // once it has come
    void VideoFlagOn();      // the icon is pressed

    VideoPlace Place() const { return videoPlace; }
    bool IsIconShown() const;
    bool IsReady() const;
    std::string RestTimeText() const;  // empty once the cool-down is over

private:
    bool IsSwitchedOnByServer() const;
    engine::Routine Load();
    void Init(const wire::TicketJson& record);
    void VideoShow();
    engine::Routine Announce();
    // Returns the claim, which can still be made when this has gone.
    std::function<void()> GetTicket();

    engine::Object& layer;
    VideoPlace videoPlace;
    FinishedMatch match;
    bool opened = false;
    double endTime = 0;
};

engine::Button& AddVideoButton(engine::Object& parent, TicketVideoManager& video);

net::Form ClaimOf(const engine::Actor& by, const FinishedMatch& match, VideoPlace video);
void GetMstTicket(Wallet& wallet, std::function<void(bool)> result);  // how the wallet asks for its record

bool CanOfferVideos(const engine::Actor& by);
inline constexpr const char* NoVideo = "動画を再生できませんでした。\nしばらくしてからお試しください。";

std::string VideoMessage(const wire::TicketJson& record, VideoPlace place);

}  // namespace economy
