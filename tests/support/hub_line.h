#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/stage.h"
#include "net/configuration.h"
#include "online/hub/room.h"
#include "server/hub/hub.h"

// A game's line to a hub in the test's own process, and all that can happen on it: stage.Shared<HubLine>()
// Messages travel as the stage is stepped, a frame each way.
class HubLine : public engine::Component {
public:
    void Connect(server::Hub& to) {
        hub = &to;
        GetStage().Shared<net::Configuration>().url.roomHub = {.testMode = true, .test = "hub.test"};
        GetStage().Shared<online::Room>().dial = [this](const std::string&) {
            channels++;
            return std::make_unique<MemoryChannel>(*this);
        };
    }

    double delay = 0;               // seconds, each way
    bool silent = false;            // nothing passes, and nobody notices
    bool down = false;              // no new connection comes about
    int channels = 0;               // how many have been dialled
    std::vector<std::string> sent;  // by the game, whatever became of it

    // Both ends see the stream end; what was under way is lost.
    void Drop() {
        if (const auto pipe = last.lock()) pipe->Cut();
    }
    // As if the hub had sent it.
    void Inject(std::string message) {
        if (const auto pipe = last.lock()) pipe->down.push_back({0, std::move(message)});
    }

protected:
    void OnFrame() override {
        const auto pipe = last.lock();
        if (!pipe) return;
        if (pipe->cut && !std::exchange(pipe->told, true)) return pipe->listener.ended();
        const auto next = [&](std::deque<Message>& queue, std::string& bytes) {
            if (silent || pipe->cut || queue.empty() || queue.front().at + delay > GetClock().Real()) return false;
            bytes = std::move(queue.front().bytes);
            queue.pop_front();
            return true;
        };
        std::string bytes;
        for (std::size_t left = pipe->down.size(); left > 0 && next(pipe->down, bytes); left--)
            pipe->listener.received(bytes);
        while (hub && next(pipe->up, bytes)) hub->Receive(pipe->id, bytes);
    }

private:
    struct Message {
        double at;
        std::string bytes;
    };
    struct Pipe {
        engine::Weak<server::Hub> hub;
        online::Stream::Listener listener;
        server::Hub::StreamId id = 0;
        std::deque<Message> up{}, down{};
        bool cut = false, told = false;
        void Cut() {
            if (!std::exchange(cut, true) && hub) hub->Close(id);
        }
    };
    struct MemoryStream : online::Stream {
        MemoryStream(HubLine& l, Listener listener)
            : line(l), pipe(std::make_shared<Pipe>(l.hub, std::move(listener))) {
            line.last = pipe;
            if (!pipe->hub || line.down) {
                pipe->cut = true;
                return;
            }
            pipe->id = pipe->hub->Open([to = pipe.get(), &clock = line.GetClock()](std::string bytes) {
                to->down.push_back({clock.Real(), std::move(bytes)});
            });
        }
        ~MemoryStream() override {
            pipe->told = true;
            pipe->Cut();
        }
        void Send(const std::string& message) override {
            line.sent.push_back(message);
            pipe->up.push_back({line.GetClock().Real(), message});
        }
        HubLine& line;
        std::shared_ptr<Pipe> pipe;
    };
    struct MemoryChannel : online::Channel {
        explicit MemoryChannel(HubLine& l) : line(l) {}
        State GetState(bool) override { return line.down ? State::TransientFailure : State::Ready; }
        std::unique_ptr<online::Stream> Open(online::Stream::Listener listener) override {
            return std::make_unique<MemoryStream>(line, std::move(listener));
        }
        HubLine& line;
    };

    engine::Weak<server::Hub> hub;
    std::weak_ptr<Pipe> last;  // a game has one stream at a time
};
