#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/saved.h"
#include "engine/log.h"
#include "engine/object.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "net/form.h"
#include "wire/api.h"
#include "wire/codec.h"

namespace net {

// Posts that must arrive: stage.Shared<Outbox>()
// They are sent one after the other, in this run of the game or in a later one: at once, and then whenever some call of
// the server has succeeded. So the server may get one twice: what would count again needs a name by which it can tell.
// Any reply that can be read ends a post, also one with an error text: the server would refuse it again. Only whom it
// does not know may register anew, and takes the posts along. What the server can't answer on several days is given up.
class Outbox : public engine::Component {
public:
    // It is saved with whatever else this frame changes. Who promises that it is safe flushes.
    template <class Reply>
    void Post(api::Call<Reply> call, const Form& form) {
        Add(call.path, form);
    }

    // Tries at once. False: one of these is still to come, and the server can't be reached.
    template <class Reply>
    engine::Task<bool> Deliver(api::Call<Reply> call) {
        return Deliver(call.path);
    }

    // Drops those whose form holds this field: by now the server would misunderstand them.
    template <class Reply>
    void Withdraw(api::Call<Reply> call, const Field& with) {
        Withdraw(call.path, with);
    }

    // Asked before one is sent: a listener holds it back by setting `may` to false. The others pass it.
    engine::Subject<std::string_view, bool&> mayGo;

    // Hears every answer without an error text, to the posts of earlier runs too.
    template <class Reply>
    void OnReply(engine::Actor& owner, api::Call<Reply> call,
                 std::type_identity_t<std::function<void(const Reply&)>> heard) {
        answered.Subscribe(owner, [call, heard = std::move(heard)](std::string_view path, std::string_view body) {
            if (path != call.path) return;
            std::string problem;
            if (const auto reply = wire::Decode<Reply>(body, &problem)) return heard(*reply);
            engine::LogError(std::string(path) + ": " + problem);
        });
    }

protected:
    void OnCreated() override;

private:
    struct KeptField {
        wire::Text name, value;
        void Keys(auto& keys) { keys(name, value); }
    };
    struct Kept {
        wire::Text path;
        wire::List<KeptField> form;
        int daysInVain = 0, lastInVain = 0;  // on which the server had no answer; the last of them, since 1970
        void Keys(auto& keys) { keys(path, form, wire::Unused(), daysInVain, lastInVain); }

        bool withdrawn = false;
    };
    void Add(std::string_view path, const Form& form);
    engine::Task<bool> Deliver(std::string_view path);
    void Withdraw(std::string_view path, const Field& with);
    bool GivesUp(Kept& post) const;
    bool Holds(std::string_view path) const;
    void Begin();
    engine::Routine SendAll();
    enum class Outcome {
        Answered,
        Unreadable,  // of this one only: those behind it have their turn
        Lost,
    };
    engine::Task<Outcome> Send(Kept post);
    void Save();

    std::vector<Kept> posts;
    engine::Started sending;
    bool reached = false;                                          // the server, when the last of them was sent
    engine::Subject<std::string_view, std::string_view> answered;  // path and body
};

}  // namespace net
