#include "online/hub/channel.h"

#include <grpcpp/create_channel.h>
#include <grpcpp/generic/generic_stub.h>
#include <grpcpp/security/credentials.h>

#include <condition_variable>
#include <deque>
#include <mutex>

#include "engine/files.h"
#include "engine/signal.h"
#include "wire/hub_calls.h"

namespace online {

namespace {

class GrpcStream : public Stream, grpc::ClientBidiReactor<grpc::ByteBuffer, grpc::ByteBuffer> {
public:
    GrpcStream(std::shared_ptr<grpc::Channel> channel, Listener heard, std::shared_ptr<engine::MainQueue> main)
        : stub(std::move(channel)), listener(std::make_shared<Listener>(std::move(heard))), queue(std::move(main)) {
        stub.PrepareBidiStreamingCall(&context, wire::HubPath, {}, this);
        AddHold();  // writes begin outside of the library's calls
        StartRead(&in);
        StartCall();
    }
    // The library must have let go of this object, which takes a millisecond or two.
    ~GrpcStream() override {
        context.TryCancel();
        std::unique_lock guard(lock);
        isDone.wait(guard, [this] { return done; });
    }

    void Send(const std::string& message) override {
        const std::lock_guard guard(lock);
        if (closed) return;
        const grpc::Slice slice(message);
        out.emplace_back(&slice, 1);
        if (out.size() == 1) StartWrite(&out.front());
    }

private:
    void Tell(std::function<void(const Listener&)> news) {
        queue->Post([weak = std::weak_ptr(listener), tell = std::move(news)] {
            if (const auto heard = weak.lock()) tell(*heard);
        });
    }
    void OnReadDone(bool ok) override {
        grpc::Slice slice;
        if (ok && in.DumpToSingleSlice(&slice).ok()) {
            Tell([message = std::string(slice.begin(), slice.end())](const Listener& to) { to.received(message); });
            in.Clear();
            return StartRead(&in);
        }
        {
            const std::lock_guard guard(lock);
            closed = true;
        }
        if (ok) context.TryCancel();
        RemoveHold();  // while it stands the call never ends
    }
    void OnWriteDone(bool ok) override {
        const std::lock_guard guard(lock);
        if (!ok) return;  // the message stays, so that no other write begins
        out.pop_front();
        if (!out.empty()) StartWrite(&out.front());
    }
    void OnDone(const grpc::Status&) override {
        Tell([](const Listener& to) { to.ended(); });
        const std::lock_guard guard(lock);
        done = true;
        isDone.notify_all();
    }

    grpc::GenericStub stub;
    grpc::ClientContext context;
    const std::shared_ptr<Listener> listener;
    const std::shared_ptr<engine::MainQueue> queue;
    grpc::ByteBuffer in;
    std::mutex lock;
    std::condition_variable isDone;
    std::deque<grpc::ByteBuffer> out;
    bool closed = false, done = false;
};

class GrpcChannel : public Channel {
public:
    GrpcChannel(std::shared_ptr<grpc::Channel> c, std::shared_ptr<engine::MainQueue> q)
        : channel(std::move(c)), queue(std::move(q)) {}

    State GetState(bool tryToConnect) override {
        static_assert(int(State::Ready) == GRPC_CHANNEL_READY && int(State::Shutdown) == GRPC_CHANNEL_SHUTDOWN);
        // The library only works on a connection while somebody waits for it; left alone it takes a step every five
        // seconds.
        const grpc_connectivity_state state = channel->GetState(tryToConnect);
        if (tryToConnect && state != GRPC_CHANNEL_READY)
            channel->WaitForStateChange(state, std::chrono::system_clock::now() + std::chrono::milliseconds(2));
        return State(channel->GetState(false));
    }
    std::unique_ptr<Stream> Open(Stream::Listener listener) override {
        return std::make_unique<GrpcStream>(channel, std::move(listener), queue);
    }

private:
    std::shared_ptr<grpc::Channel> channel;
    std::shared_ptr<engine::MainQueue> queue;
};

}  // namespace

bool IsThisMachine(const std::string& host) { return host == "localhost" || host == "127.0.0.1"; }

std::unique_ptr<Channel> DialHub(const std::string& host, int port, const std::string& authorityFile,
                                 std::shared_ptr<engine::MainQueue> queue) {
    grpc::SslCredentialsOptions tls;
    if (!authorityFile.empty()) tls.pem_root_certs = engine::ReadFile(authorityFile);
    grpc::ChannelArguments arguments;
    arguments.SetInt(GRPC_ARG_USE_LOCAL_SUBCHANNEL_POOL, 1);  // a new channel must not inherit a dead connection
    arguments.SetInt(GRPC_ARG_INITIAL_RECONNECT_BACKOFF_MS, 250);
    arguments.SetInt(GRPC_ARG_MAX_RECONNECT_BACKOFF_MS, 1000);
    if (IsThisMachine(host)) arguments.SetInt(GRPC_ARG_ENABLE_HTTP_PROXY, 0);
    const std::string target = host + ":" + std::to_string(port);
    return std::make_unique<GrpcChannel>(grpc::CreateCustomChannel(target, grpc::SslCredentials(tls), arguments),
                                         std::move(queue));
}

}  // namespace online
