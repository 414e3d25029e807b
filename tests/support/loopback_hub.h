#pragma once

#include <algorithm>
#include <list>
#include <thread>

#include "engine/stage.h"
#include "online/hub/room.h"
#include "server/hub/hub_listener.h"
#include "support/folder.h"

// A hub behind a real socket, for games whose clocks are stepped: Settle lets the network catch up with them.
// It must outlive the games.
class LoopbackHub {
public:
    explicit LoopbackHub(server::Hub& hub) : listener(hub, arrivals, certificates, 0) {}

    void Connect(engine::Stage& stage, const std::string& authorityFile = "") {
        const std::string trusted = authorityFile.empty() ? certificates.authorityFile.string() : authorityFile;
        stage.Shared<online::Room>().dial = [this, trusted, queue = stage.mainQueue](const std::string&) {
            return std::make_unique<Watched>(*this, queue,
                                             online::DialHub("localhost", listener.Port(), trusted, queue));
        };
    }

    // Returns when every connection stands or has failed, and all that was sent has arrived.
    void Settle() {
        using State = online::Channel::State;
        for (Watched* channel : channels) Await([channel] { return channel->GetState(true) >= State::Ready; });
        echoes.remove_if([](const auto& echo) { return !echo->stream; });
        const std::list open = echoes;  // what arrives may open another
        for (const auto& echo : open) echo->awaited = true, echo->stream->Send(Ping);
        for (const auto& echo : open) Await([&] { return echo->queue->Run(), !echo->awaited || !echo->stream; });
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
        Watched(LoopbackHub& h, std::shared_ptr<engine::MainQueue> q, std::unique_ptr<Channel> r)
            : hub(h), queue(std::move(q)), real(std::move(r)) {
            hub.channels.push_back(this);
        }
        ~Watched() override { hub.channels.remove(this); }
        State GetState(bool tryToConnect) override { return real->GetState(tryToConnect); }
        std::unique_ptr<online::Stream> Open(online::Stream::Listener heard) override {
            auto stream = std::make_unique<EchoStream>();
            stream->echo = hub.echoes.emplace_back(std::make_shared<Echo>(queue, stream.get()));
            heard.received = [echo = stream->echo, received = heard.received](const std::string& message) {
                message.starts_with({"\x94\0", 2}) ? void(echo->awaited = false) : received(message);
            };
            stream->real = real->Open(std::move(heard));
            return stream;
        }
        LoopbackHub& hub;
        std::shared_ptr<engine::MainQueue> queue;
        std::unique_ptr<Channel> real;
    };
    void Await(const auto& reached) {
        for (arrivals->Run(); !reached(); arrivals->Run()) std::this_thread::sleep_for(std::chrono::microseconds(50));
    }

    TestFolder folder;
    server::Certificates certificates = server::Certificates::In(folder / "");
    std::shared_ptr<engine::MainQueue> arrivals = std::make_shared<engine::MainQueue>();
    server::HubListener listener;
    std::list<Watched*> channels;
    std::list<std::shared_ptr<Echo>> echoes;
};
