#include "debug/index_tools.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <numeric>

#include "data/debug.h"
#include "data/reading.h"
#include "debug/hand_index.h"
#include "engine/log.h"
#include "rules/shanten.h"

namespace debug {

using namespace rules;
using engine::LogInfo;
using engine::NextFrame;
using engine::Routine;

namespace {

constexpr int fullHand = 14, linesPerFrame = 25;

bool IsWholeHand(const std::vector<int>& digits) {
    return digits.front() != 0 && digits.back() != 0 && std::reduce(digits.begin(), digits.end()) == fullHand;
}

// Writes in blocks, and what is left when its run ends, however that ends.
class Dump {
public:
    Dump(const data::Debug& to, const char* name) : dumps(to), path(std::string("/_Debug/") + name) {}
    ~Dump() { dumps.SaveText(path, text); }
    void Write(std::string_view more) {
        constexpr std::size_t Block = 1 << 18;
        text += more;
        if (text.size() >= Block) dumps.SaveText(path, std::exchange(text, {}));
    }

private:
    const data::Debug& dumps;
    std::string path, text;
};

// Each group as the places of its tiles in the hand: "012,345,67_013,..."
std::string BestSplits(const HaiList& hand) {
    const int best = GetBestShanten(hand, {});
    std::vector<std::string> splits;
    for (const MentsuCombination& split : GetAllMentsuPaturn(hand, {}, CombSearchType::Full, best)) {
        std::vector<std::string> groups;
        for (const MentsuSpan some : {MentsuSpan(split.mentsuList), MentsuSpan(split.mentsuKouhoList)})
            for (const Mentsu& group : some) {
                std::string& places = groups.emplace_back();
                for (const HaiData* hai : group.HaiList())
                    places += fmt::format("{:X}", std::ranges::find(hand, hai) - hand.begin());
            }
        splits.push_back(fmt::format("{}", fmt::join(groups, ",")));
    }
    return fmt::format("{}", fmt::join(splits, "_"));
}

void TellNoHand(std::string_view line) { LogInfo("No hand has the shape " + std::string(line)); }

}  // namespace

Routine CombinationOutPut::Calculate(int column, int least, int most, std::vector<Digits>& result) {
    min = least;
    max = most;
    defaultColumn = column;
    co_await Calculate(column, {}, result);
}

Routine CombinationOutPut::Calculate(int n, Digits list, std::vector<Digits>& result) const {
    if (n <= 0) {
        if (result.size() % 100 == 0) co_await NextFrame();
        if (!list.empty() && IsWholeHand(list)) result.push_back(list);
        co_return;
    }
    list.emplace_back();
    for (int digit = min; digit <= max; digit++) {
        if (n == defaultColumn) LogInfo(fmt::format("progress{}", digit));
        list.back() = digit;
        co_await Calculate(n - 1, list, result);
    }
}

Routine AllTeHaiCombination(data::Debug& dumps) {
    CombinationOutPut comb;
    std::vector<CombinationOutPut::Digits> result;
    co_await comb.Calculate(4, 0, 4, result);
    std::string text;
    for (const auto& digits : result) {
        text += fmt::format("{}\n", fmt::join(digits, ""));
        co_await NextFrame();
    }
    dumps.SaveText("/_Debug/CombinationOutPut.txt", text);
    LogInfo("finish");
}

std::vector<std::string> IndexCreater::Indexes() {
    std::vector<std::string> indexes;
    for (int n = 0; n < 5 * 5 * 5 * 5 * 5; n++) {
        const std::vector<int> digits{n / 625, n / 125 % 5, n / 25 % 5, n / 5 % 5, n % 5};
        if (IsWholeHand(digits)) indexes.push_back(fmt::format("{}", fmt::join(digits, "")));
    }
    return indexes;
}

Routine IndexCreater::CreateStart(data::Debug& dumps) {
    Dump dump(dumps, "IndexShanten.txt");
    int position = 0;
    for (const std::string& index : Indexes()) {
        const LooseHand hand = IndexToTeHai(index).value();
        co_await NextFrame();
        const int shanten = GetBestShanten(hand.Tiles(), {});
        co_await NextFrame();
        dump.Write(fmt::format("dict.Add ({},{});\n", index, shanten));
        LogInfo(fmt::format("progress{}", position++));
    }
    LogInfo("finish");
}

Routine KeyVertTestCall(data::Debug& dumps, std::string lines) {
    Dump dump(dumps, "IndexMentsuCombs.txt");
    data::Pieces pieces(lines, "\n");
    for (int number = 0; const auto line = pieces.Next(); number++) {
        if (line->empty()) continue;
        if (const auto hand = CountsToTeHai(*line))
            dump.Write(TehaiKeyVert(hand->Tiles())[0] + "?" + BestSplits(hand->Tiles()) + "\n");
        else
            TellNoHand(*line);
        if (number % 10000 == 0) LogInfo(std::to_string(number));
        if (number % linesPerFrame == 0) co_await NextFrame();
    }
    dumps.DebugLogPrint("result\n");
}

Routine ShantenCheck(data::Debug& dumps, std::string lines) {
    LogInfo("start");
    Dump dump(dumps, "shantenMiddleCheck.txt");
    dump.Write("check Start\n");
    data::Pieces pieces(lines, "\n");
    for (int number = 0; const auto line = pieces.Next(); number++) {
        if (const auto hand = IndexToTeHai(*line)) {
            const int full = GetBestShanten(hand->Tiles(), {}, CombSearchType::Light);
            const int middle = GetBestShanten(hand->Tiles(), {}, CombSearchType::Full);
            if (full != middle) dump.Write(fmt::format("i={} haiI {} full {} m {}\n\n", number, *line, full, middle));
        } else {
            TellNoHand(*line);
        }
        if (number % 2500 == 0) LogInfo(fmt::format("state{}", number));
        if (number % linesPerFrame == 0) co_await NextFrame();
    }
    LogInfo("finish");
}

// Depth first: `digits` holds what has been set on the way to a node.
Routine KeyVertCreateAllPaturnTest(data::Debug& dumps, int kinds) {
    Dump dump(dumps, "KeyVertCreateAllPaturnTest.txt");
    std::string digits;
    int sum = 0, createC = 0;
    do {
        const std::size_t first = digits.find_first_not_of('0'), last = digits.find_last_not_of('0');
        dump.Write((first == digits.npos ? "" : digits.substr(first, last - first + 1)) + "\n");
        if (++createC % 1000 == 0) co_await NextFrame();
        if (sum < fullHand && std::ssize(digits) < kinds) {
            digits += '0';
            continue;
        }
        for (; digits.ends_with('4'); sum -= 4) digits.pop_back();
        if (!digits.empty()) {
            digits.back()++;
            sum++;
        }
    } while (!digits.empty());
    LogInfo("FINISH");
}

}  // namespace debug
