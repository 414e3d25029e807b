#pragma once

#include <span>

#include "guide/support/faq_list.h"
#include "ui/dialog.h"

namespace guide {

// Categories that open to their questions, and those to their answers; the game's own unless others are given.
ui::Dialog& OpenFAQ(const engine::Actor& by);
ui::Dialog& OpenFAQ(const engine::Actor& by, std::span<const FAQMst> mstList);

}  // namespace guide
