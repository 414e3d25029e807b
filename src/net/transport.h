#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "net/form.h"

namespace net {

struct Request {
    enum Method { Post, Get };

    std::string url;
    Form form;        // of a post
    int timeout = 0;  // seconds for all of it; with 0 only silence ends it
    Method method = Post;

    std::string_view Path() const;  // what follows the host
};

struct Response {
    int status = 200;  // 0 where nothing came
    std::string body;
    std::string error;  // what went wrong on the way

    std::string Failure() const;  // that, or a status from 400 on; empty when all is well
};

// What carries the bytes. It reports each request once, from within Send or any time later, on the main thread.
class Transport {
public:
    using Done = std::function<void(Response)>;

    virtual ~Transport() = default;
    virtual bool Reaches(const std::string& /*url*/) const { return true; }
    virtual void Send(const Request& request, Done done) = 0;
    virtual void Poll() {}  // once a frame; never waits
};

}  // namespace net
