#include "guide/help/yaku_list.h"

#include "data/reading.h"
#include "engine/log.h"

namespace guide {

static HelpHaiModel ReadEntry(std::string_view entry) {
    const std::vector<std::string_view> fields = data::Split(entry, ",", 3);
    HelpHaiModel model;
    if (!data::Read(fields[0], model.id)) engine::LogWarning(fields[0]);
    if (fields.size() < 3) engine::LogWarning(entry);
    model.naki = fields.size() > 1 && fields[1] != "0";
    model.reverse = fields.size() > 2 && fields[2] != "0";
    return model;
}

HelpYakuModel ReadYakuRow(std::string_view row) {
    data::Pieces fields(row, "^");
    const auto next = [&fields] { return std::string(fields.Next().value_or("")); };
    HelpYakuModel model{next(), next(), next(), next(), next(), {}};
    data::Pieces entries(fields.Next().value_or(""), "_");
    while (const auto entry = entries.Next())
        if (!entry->empty()) model.helpHaiModelList.push_back(ReadEntry(*entry));
    return model;
}

}  // namespace guide
