#pragma once

#include <functional>
#include <list>
#include <optional>
#include <thread>

#include "engine/signal.h"
#include "online/hub/channel.h"
#include "wire/hub_calls.h"

// Real connections to a hub, for games whose clocks are stepped: Settle lets the network catch up with them.
// It must outlive the games.
class HubEcho {
public:
    explicit HubEcho(std::function<void()> hubWorks) : meanwhile(std::move(hubWorks)) {}

    std::unique_ptr<online::Channel> Dial(const std::string& host, int port, const std::string& authorityFile,
                                          const std::shared_ptr<engine::MainQueue>& queue) {
        return std::make_unique<Watched>(*this, queue, online::DialHub(host, port, authorityFile, queue));
    }
    bool InUse() const { return !channels.empty(); }

    // Returns when every connection stands or has failed, and all that was sent has arrived. Whoever starts and kills
    // the hub says which of the two is due, for the library finds out in real time.
    void Settle(std::optional<online::Channel::State> due = {}) {
        for (Watched* channel : channels)
            Await([&] {
                const auto state = channel->GetState(true);
                return due ? state == due : state >= online::Channel::State::Ready;
            });
        echoes.remove_if([](const auto& echo) { return !echo->stream; });
        const std::list open = echoes;  // what arrives may open another
        for (const auto& echo : open) {
            echo->awaited = true;
            echo->stream->Send(Ping);
        }
        for (const auto& echo : open)
            Await([&] {
                echo->queue->Run();
                return !echo->awaited || !echo->stream;
            });
    }

private:
    // A call that the hub does not know. Its refusal comes after everything else.
    inline static const std::string Ping = wire::HubMessage(0, 0, 0);
    struct Echo {
        std::shared_ptr<engine::MainQueue> queue;
        online::Stream* stream = nullptr;
        bool awaited = false;
    };
    struct EchoStream : online::Stream {
        ~EchoStream() override { echo->stream = nullptr; }
        void Send(const std::string& message) override { real->Send(message); }
        std::shared_ptr<Echo> echo;
        std::unique_ptr<Stream> real;
    };
    struct Watched : online::Channel {
        Watched(HubEcho& h, std::shared_ptr<engine::MainQueue> q, std::unique_ptr<Channel> r)
            : hub(h), queue(std::move(q)), real(std::move(r)) {
            hub.channels.push_back(this);
        }
        ~Watched() override { hub.channels.remove(this); }
        State GetState(bool tryToConnect) override { return real->GetState(tryToConnect); }
        std::unique_ptr<online::Stream> Open(online::Stream::Listener heard) override {
            auto stream = std::make_unique<EchoStream>();
            stream->echo = hub.echoes.emplace_back(std::make_shared<Echo>(queue, stream.get()));
            heard.received = [echo = stream->echo, received = heard.received](const std::string& message) {
                if (message.starts_with({"\x94\0", 2}))
                    echo->awaited = false;
                else
                    received(message);
            };
            heard.ended = [echo = stream->echo, ended = heard.ended] {
                echo->stream = nullptr;
                ended();
            };
            stream->real = real->Open(std::move(heard));
            return stream;
        }
        HubEcho& hub;
        std::shared_ptr<engine::MainQueue> queue;
        std::unique_ptr<Channel> real;
    };
    void Await(const auto& reached) {
        for (meanwhile(); !reached(); meanwhile()) std::this_thread::sleep_for(std::chrono::microseconds(50));
    }

    std::function<void()> meanwhile;
    std::list<Watched*> channels;
    std::list<std::shared_ptr<Echo>> echoes;
};
