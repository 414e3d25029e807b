#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <string_view>

struct MHD_Daemon;

namespace server {

inline constexpr std::size_t LongestRequest = 8 << 20;  // bytes of a body

struct Reply {
    int status = 200;
    std::string body;
};

// Takes form posts on loopback. It has no thread: requests are answered inside Serve.
class HttpListener {
public:
    using Answer = std::function<Reply(std::string_view path, std::string_view body)>;

    HttpListener(int port, Answer answer);  // port 0: any that is free. Throws if it is taken.
    ~HttpListener();
    HttpListener(const HttpListener&) = delete;

    std::string Address() const;
    void Serve(std::chrono::milliseconds longestWait);

private:
    Answer answer;
    MHD_Daemon* daemon = nullptr;
};

}  // namespace server
