#pragma once

#include <functional>
#include <map>
#include <optional>

#include "engine/object.h"
#include "wire/notices.h"

namespace guide {

// What the server has to tell, one item at a time: stage.Shared<NewsManager>()
class NewsManager : public engine::Component {
public:
    enum class JumpType { OnlineHome = 1, GetsureiKaiHome, TitileShopCoin, TitileShopTicket, OnlineHomeShop, Setting };

    // For a screen that has finished loading: shows its next item, unless it has gone before the news arrive.
    void Check(engine::Actor& screen);

    // News can lead there for as long as the owner lives. The two coin shops also wait for a balance to be known.
    void OfferJump(JumpType target, engine::Actor& owner, std::function<void()> go);

    void GetNews(std::function<void(bool)> result);
    std::optional<wire::NewsJson> NewsJsonData;  // from the first good reply to the end of the run

private:
    struct Way {
        engine::Weak<engine::Actor> owner;
        std::function<void()> go;
    };
    void CheckAndOpen();
    void Open(const wire::MstNewsDto& item);
    bool CanJump(JumpType target) const;

    std::map<JumpType, Way> ways;
    engine::Weak<engine::Object> open;
};

}  // namespace guide
