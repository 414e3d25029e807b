#pragma once

#include <string>

namespace data {

// Numbers as the screens show them, the same on every device. Halves go away from zero, where the C library takes
// the even neighbour or what the binary fraction happens to be nearer to. What is not finite shows as zero.

std::string TwoDecimals(double value);  // "0.00": 3.125 is "3.13"
std::string TwoDecimals(float value);
std::string Grouped(double value);  // "#,0": 6562.5 is "6,563"
std::string Floored(double value);  // rounded down, without separators: -12.5 is "-13"

}  // namespace data
