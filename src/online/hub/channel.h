#pragma once

#include <functional>
#include <memory>
#include <string>

namespace engine {
class MainQueue;
}

namespace online {

// One duplex stream of hub messages. It ends when it is destroyed, and nothing is heard of it after that.
class Stream {
public:
    // Both are called on the main thread, never from within a call to the stream.
    struct Listener {
        std::function<void(const std::string&)> received;
        std::function<void()> ended;
    };
    virtual ~Stream() = default;
    virtual void Send(const std::string& message) = 0;
};

// The connection to one hub server. It is shut down when it is destroyed.
class Channel {
public:
    enum class State { Idle, Connecting, Ready, TransientFailure, Shutdown };
    virtual ~Channel() = default;
    virtual State GetState(bool tryToConnect) = 0;
    virtual std::unique_ptr<Stream> Open(Stream::Listener listener) = 0;
};

bool IsThisMachine(const std::string& host);

// Over TLS. The server's certificate is checked against the authority in that file, or, without one, the system's.
std::unique_ptr<Channel> DialHub(const std::string& host, int port, const std::string& authorityFile,
                                 std::shared_ptr<engine::MainQueue> queue);

}  // namespace online
