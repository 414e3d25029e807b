#pragma once

#include "cpu/kinds.h"

// Which kinds can bring a hand nearer to a form at all: a cheap question before the real count.
// Each result is a number of reasons; 0 means that drawing the kind cannot help.
namespace cpu {

IDCount GetShantenDownHaiId(rules::HaiSpan hai);              // four melds and a pair
IDCount GetShantenDownHaiIdChitoitsu(rules::HaiSpan hai);
IDCount GetShantenDownHaiIdKokushimuso(rules::HaiSpan hai);

}  // namespace cpu
