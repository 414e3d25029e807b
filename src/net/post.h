#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

#include "engine/lifetime.h"
#include "engine/log.h"
#include "engine/routine.h"
#include "engine/stage.h"
#include "net/client.h"
#include "wire/api.h"
#include "wire/codec.h"

// Calls of the server:
//
//     net::Post(*this, api::News::GetNews, {{"ver", engine::programVersion}}, [this](auto reply) {
//         if (reply) Show(reply->news);
//     });
//
// The callback runs once, with the record or, after any failure, with nothing; the log says why. A reply with an error
// text is a failure. Nothing is tried again: what the game can't do without is a net::Question, and what must arrive
// goes through the net::Outbox. Where the server is out of reach the callback has run when Post returns, else it runs
// in a later frame.
namespace net {

template <class Reply>
using OnReply = std::type_identity_t<std::function<void(std::optional<Reply>)>>;

// For what is only told to the server, or whose answer concerns the whole game.
template <class Reply>
void Post(engine::Stage& stage, api::Call<Reply> call, Form form = {}, OnReply<Reply> onReply = {},
          int timeout = defaultTimeout) {
    const auto reply = std::make_shared<std::optional<Reply>>();
    const auto read = [reply, &stage](std::string_view body) {
        std::string problem;
        std::optional<Reply> record = wire::Decode<Reply>(body, &problem);
        if (!record) return problem;
        if (!record->error.empty()) return std::string(record->error);
        StampArrival(*record, stage.clock);
        *reply = std::move(record);
        return problem;
    };
    stage.Shared<Client>().Call(call.service, call.path, std::move(form), timeout, read,
                                [reply, onReply = std::move(onReply)](const Response&) {
                                    if (onReply) onReply(std::move(*reply));
                                });
}

// The request outlives its owner, the callback does not.
template <class Reply>
void Post(engine::Actor& owner, api::Call<Reply> call, Form form = {}, OnReply<Reply> onReply = {},
          int timeout = defaultTimeout) {
    Post(owner.GetStage(), call, std::move(form), engine::WhileThere(owner, std::move(onReply)), timeout);
}

// For a post whose answer only the log wants to know: it says "success" or "failure", after `prefix`.
template <class Reply>
void Tell(engine::Stage& stage, api::Call<Reply> call, Form form, std::string prefix = {}) {
    Post(stage, call, std::move(form), [prefix = std::move(prefix)](std::optional<Reply> reply) {
        engine::LogDebug(prefix + (reply ? "success" : "failure"));
    });
}

// In a routine: const auto reply = co_await net::Ask(GetStage(), api::News::GetNews);
template <class Reply>
engine::Task<std::optional<Reply>> Ask(engine::Stage& stage, api::Call<Reply> call, Form form = {}) {
    co_return co_await engine::Called<std::optional<Reply>>(
        [&](auto done) { Post(stage, call, std::move(form), done); });
}

}  // namespace net
