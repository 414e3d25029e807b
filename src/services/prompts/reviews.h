#pragma once

#include "engine/object.h"

namespace services {

// When the player is asked for a review or an update: stage.Shared<Reviews>()
// Never without a store page to lead to, and for a review never again once the player has rated or refused.
class Reviews : public engine::Component {
public:
    // Each counts one occasion, and says whether its dialog is to be opened.
    bool RateCheck(int rank);  // at the end of a match: the question
    bool TitleCheck();         // at the title: the request. Also starts the store's own review, if that is due.
    bool UpdateCheck();

    void ShowReview();  // the store's own, simulated

private:
    bool HasStorePage() const;

    bool dispInAppReview = false, updateShown = false;
};

}  // namespace services
