#include "services/prompts/incentive.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "data/reading.h"
#include "engine/stage.h"
#include "net/post.h"
#include "services/device.h"
#include "services/language_filter.h"
#include "ui/main_manager.h"

namespace services {
namespace {

using wire::IncentiveDto;

std::string GetKey(const IncentiveDto& entry, std::string_view add) {
    return fmt::format("QM.Incentive.IncentiveDto.Judge.,id:{},spot:{}.{}", entry.id, entry.spot, add);
}

// A day alone stands for its first second.
data::DateTime DateOf(const std::string& text) {
    for (const char* rest : {"", ":00", " 0:00:00"})
        if (const auto date = data::ReadDateTime(text + rest)) return *date;
    throw std::invalid_argument("A prompt has the date \"" + text + '"');
}

bool Runs(const IncentiveDto& entry, data::DateTime now) {
    return (entry.start.empty() || DateOf(entry.start) <= now) && (entry.end.empty() || DateOf(entry.end) >= now);
}

bool IntervalIsOver(engine::Preferences& store, const IncentiveDto& entry) {
    constexpr int Always = 0, OnceOnly = -1, Used = -2;
    if (entry.interval == Always) return true;
    const std::string key = GetKey(entry, "intervalKey"), lastKey = GetKey(entry, "lastIntervalKey");
    const int count = store.GetInt(key);
    if (entry.interval == OnceOnly) {
        store.SetInt(key, Used);
        return count != Used;
    }
    // Not only when it is equal: the server may have shortened the interval meanwhile.
    const bool over = count == 0 || (entry.interval > 0 && count - store.GetInt(lastKey) >= entry.interval);
    store.SetInt(key, over ? 1 : data::Sum(count, 1));
    if (over) store.SetInt(lastKey, 1);
    return over;
}

}  // namespace

void Incentive::Load() {
    if (!NoData() || std::exchange(isConnect, true)) return;
    net::Post(*this, api::Incentive::GetIncentiveList, {}, [this](const auto& reply) {
        if (reply) Hold(reply->incentiveList);
        isConnect = false;
    });
}

void Incentive::Hold(std::vector<IncentiveDto> list) {
    incentiveDtoList = std::move(list);
    std::ranges::sort(incentiveDtoList, std::greater(), &IncentiveDto::id);
}

const IncentiveDto* Incentive::Judge(wire::PromptSpot spot) {
    const IncentiveDto* found = nullptr;
    bool failed = false;
    try {
        for (const IncentiveDto& entry : incentiveDtoList)
            if (entry.spot == int(spot) && IsDue(entry) && !found) found = &entry;
    } catch (const std::invalid_argument& error) {
        engine::LogError(error.what());
        failed = true;
    }
    onJudge.Send(spot, found != nullptr);
    return failed ? nullptr : found;
}

bool Incentive::IsDue(const IncentiveDto& entry) {
    if (!entry.active || !PromptAdmits(entry.language, GetStage().Shared<Device>().language)) return false;
    if (!Runs(entry, ui::StoreOf(*this).now())) return false;
    engine::Preferences& store = *GetStage().preferences;
    const std::string viewsKey = GetKey(entry, "firstViewKey");
    if (const int passed = store.GetInt(viewsKey); passed < entry.firstView) {
        store.SetInt(viewsKey, passed + 1);
        return false;
    }
    if (entry.last && store.GetInt(GetKey(entry, "lastKey")) == 1) return false;
    return IntervalIsOver(store, entry);
}

void Incentive::Last(const IncentiveDto& accepted) { GetStage().preferences->SetInt(GetKey(accepted, "lastKey"), 1); }

}  // namespace services
