/*
 * Lists the screens of the lessons: each lesson page by page, leaving one halfway, the list of
 * lessons and the offer to take one. A Pupil plays the lesson and reports its pages, so the list
 * needs no taps of its own for them.
 */
#include "app/pupil.h"
#include "guide/lessons/tutorial_list.h"
#include "guide/lessons/tutorials.h"
#include "screens/screens.h"

namespace screens {
namespace {

Screen Lesson(int id) {
    return {"lesson_" + std::to_string(id), [id](Visit& visit) {
                app::Program& game = visit.Game();
                // Odd lessons start with true and even ones with false, so both ways of starting
                // are seen.
                game.stage.Shared<guide::Tutorials>().TutorialStart(id, id % 2 == 1);
                app::Pupil pupil(game);
                // Must be set before GoTo, which does the playing. Page 3 is labelled "03", so
                // that names sort in page order.
                pupil.onPage = [&](int page) {
                    visit.Look(game.stage, (page < 10 ? "0" : "") + std::to_string(page), 0);
                };
                pupil.GoTo();
                visit.Look("end");
            }};
}

const List list{
    Lesson(0),
    Lesson(1),
    Lesson(2),
    Lesson(3),
    Lesson(4),
    Lesson(5),
    Lesson(6),
    {"lesson_fast_forward",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         game.stage.Shared<guide::Tutorials>().TutorialStart(5, false);
         app::Pupil(game).GoTo(3);
         game.Tap("spotlight");
         visit.Look();
         game.Tap("leave");
         visit.Look("leave");
     }},
    {"lesson_list",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         // Marked before the list opens, so it has lessons both seen and unseen.
         for (const char* seen : {"TutorialPrefsKey0", "TutorialPrefsKey1"}) game.store.preferences.SetInt(seen, 1);
         guide::OpenTutorialList(game.current);
         visit.Look();
         game.Tap("リーチ・聴牌・アガりの形");
         visit.Look("confirmation");
     }},
    {"lesson_offer", [](Visit& visit) { guide::OpenTutorialRecommend(visit.Game().current, [] {}, [] {}); }},
};

}  // namespace
}  // namespace screens
