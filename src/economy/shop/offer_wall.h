#pragma once

#include <memory>

#include "economy/shop/web_view.h"
#include "engine/object.h"

namespace economy {

// An outside service's signed page on which coins and ticket pieces are earned: stage.Shared<OfferWall>()
// Its hosts and sites come from the configuration; without them nothing opens.
class OfferWall : public engine::Component {
public:
    enum Kind { Ticket, Coin };

    void ShowOfferWall(Kind kind, bool isTest, const engine::Object& within);
    void Hide();
    bool IsShow() const { return view != nullptr; }
    void CheckOfferWallAddPoint();  // asks the server what has been earned there, and shows it

    // Without one the page opens in the system's browser.
    std::function<std::unique_ptr<WebView>(WebView::Setup)> makeWebView;

protected:
    void OnCreated() override;

private:
    std::string CreateURL(Kind kind, bool isTest) const;

    std::unique_ptr<WebView> view;
    bool nowCheckAddPoint = false;
};

bool IsShowOfferWall(const engine::Actor& by);  // the server offers it, and its host is known

// The page in a frame, whose closing takes the points in.
void OpenOfferWall(engine::Actor& by, OfferWall::Kind kind);

}  // namespace economy
