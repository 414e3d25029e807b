// Judges hands that are told as text, one a line, from the arguments or from standard input:
//   judge '234m567p678s99s45m ron=3m riichi'
// rules/judged_hand.h tells how a hand is written.

#include <iostream>

#include "rules/judged_hand.h"

static bool Print(const std::string& line) {
    try {
        JudgedHand hand(line);
        const rules::Hora hora = hand.Judge();
        std::cout << line << '\n';
        if (hora) {
            for (const rules::HanType& han : hora.tensuInfo->hanTypeList) std::cout << "  " << Print(han) << '\n';
            for (const rules::FuType& fu : hora.tensuInfo->fuTypeList) std::cout << "  " << Print(fu) << '\n';
        }
        std::cout << "  = " << Summary(hora) << "\n\n";
        return true;
    } catch (const std::exception& problem) {
        std::cerr << line << "\n  not understood: " << problem.what() << "\n\n";
        return false;
    }
}

int main(int argc, char** argv) {
    bool understood = true;
    for (int i = 1; i < argc; i++) understood &= Print(argv[i]);
    if (argc == 1)
        for (std::string line; std::getline(std::cin, line);)
            if (!line.empty()) understood &= Print(line);
    return understood ? 0 : 1;
}
