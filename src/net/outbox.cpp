#include "net/outbox.h"

#include <algorithm>

#include "engine/stage.h"
#include "net/client.h"
#include "net/player.h"
#include "wire/account.h"
#include "wire/string_format.h"

namespace net {

using namespace engine;

static data::Saved<std::string> KeptPosts(Stage& stage) { return {*stage.preferences, "OutboxSave", ""}; }

void Outbox::OnCreated() {
    const std::string kept = KeptPosts(GetStage());
    std::string problem;
    if (!kept.empty()) posts = wire::OrEmpty(wire::StringFormat::Deserialize<wire::List<Kept>>(kept, &problem));
    if (!problem.empty()) LogError("What was still to be sent can't be read: " + problem);
    GetStage().Shared<Client>().succeeded.Subscribe(*this, [this] { Begin(); });
}

void Outbox::Add(std::string_view path, const Form& form) {
    Kept& post = posts.emplace_back(Kept{.path = path});
    for (const Field& field : form) post.form.push_back({field.name, field.value});
    Save();
    Begin();
}

bool Outbox::Holds(std::string_view path) const {
    return std::ranges::any_of(posts, [path](const Kept& post) { return post.path == path; });
}

Task<bool> Outbox::Deliver(std::string_view path) {
    if (!Holds(path)) co_return true;
    Begin();
    co_await Until([this] { return !sending; });
    co_return reached || !Holds(path);
}

// One of them may be under way.
void Outbox::Withdraw(std::string_view path, const Field& with) {
    for (Kept& post : posts)
        post.withdrawn |= post.path == path && std::ranges::any_of(post.form, [&with](const KeptField& field) {
                              return field.name == with.name && field.value == with.value;
                          });
    Save();
}

// Days are counted as they are met: a clock that was wrong once gives nothing up.
bool Outbox::GivesUp(Kept& post) const {
    constexpr int MostDays = 5;
    const int today = int(std::chrono::floor<std::chrono::days>(GetClock().Now()).time_since_epoch().count());
    if (std::exchange(post.lastInVain, today) != today) post.daysInVain++;
    if (post.daysInVain < MostDays) return false;
    LogError(std::string(post.path) + " is given up: the server had no answer on " + std::to_string(MostDays) +
             " days");
    return true;
}

void Outbox::Begin() {
    if (!sending && !posts.empty()) sending = Start(SendAll());
}

Routine Outbox::SendAll() {
    reached = false;
    co_await NextFrame();  // what a frame has changed is saved together
    for (std::size_t next = 0; next < posts.size() && HasPlayerId(*this);) {
        if (posts[next].withdrawn) {
            posts.erase(posts.begin() + std::ptrdiff_t(next));
            continue;
        }
        bool may = true;
        mayGo.Send(posts[next].path, may);
        if (!may) {
            next++;
            continue;
        }
        GetStage().preferences->Flush();  // the server is to hear of nothing that a crash takes back
        const Outcome outcome = co_await Send(posts[next]);
        if (outcome == Outcome::Lost) co_return;
        if (outcome == Outcome::Answered || GivesUp(posts[next]))
            posts.erase(posts.begin() + std::ptrdiff_t(next));
        else
            next++;
        Save();
    }
    reached = true;
}

Task<Outbox::Outcome> Outbox::Send(Kept post) {
    Form form;
    for (const auto& [name, value] : post.form) {
        const bool namesPlayer = name == "generateId" || name == "generate_id";  // by now it may be another
        form.emplace_back(name, namesPlayer ? PlayerId(*this) : std::string(value));
    }
    const auto wasRead = std::make_shared<bool>();
    const auto read = [self = Weak(*this), wasRead, path = post.path](std::string_view body) -> std::string {
        std::string problem;
        const auto reply = wire::Decode<wire::MessagePackObjectBase>(body, &problem);
        *wasRead = reply && reply->error != wire::UnknownPlayer;
        if (!reply) return problem;
        if (reply->error.empty() && self) self->answered.Send(path, body);
        return reply->error;
    };
    const auto response = co_await Called<Response>([&](auto done) {
        GetStage().Shared<Client>().Call(api::Service::Game, post.path, form, defaultTimeout, read, done);
    });
    if (*wasRead) co_return Outcome::Answered;
    co_return response.status == 0 ? Outcome::Lost : Outcome::Unreadable;
}

void Outbox::Save() {
    wire::List<Kept> kept;
    std::ranges::copy_if(posts, std::back_inserter(kept), [](const Kept& post) { return !post.withdrawn; });
    KeptPosts(GetStage()) = kept.empty() ? "" : wire::StringFormat::Serialize(kept);
}

}  // namespace net
