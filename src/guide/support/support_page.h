#pragma once

#include "ui/setting_page.h"

namespace guide {

// The page of the settings that leads to help, answers and the mail forms.
void BuildSupport(ui::SettingPage& page);

}  // namespace guide
