#pragma once

#include "engine/object.h"

namespace services {

// "Do you enjoy it?" A yes leads to the review request, a no to the feedback form, and that to the thanks.
void OpenQuestion(const engine::Actor& by);
void OpenFeedback(const engine::Actor& by);
void OpenThanks(const engine::Actor& by);

enum class ReviewPlace { AfterMatch, Title };  // each has its own texts, and its own count that "later" begins anew
void OpenReviewRequest(const engine::Actor& by, ReviewPlace place);

void OpenUpdatePrompt(const engine::Actor& by);

}  // namespace services
