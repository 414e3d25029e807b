#include "server/http.h"

#include <arpa/inet.h>
#include <microhttpd.h>

#include <stdexcept>

namespace server {
namespace {

constexpr unsigned IdleSeconds = 60;

MHD_Result Send(MHD_Connection* connection, Reply reply) {
    MHD_Response* response =
        MHD_create_response_from_buffer(reply.body.size(), reply.body.data(), MHD_RESPMEM_MUST_COPY);
    MHD_add_response_header(response, MHD_HTTP_HEADER_CONTENT_TYPE, "application/x-msgpack");
    const MHD_Result queued = MHD_queue_response(connection, unsigned(reply.status), response);
    MHD_destroy_response(response);
    return queued;
}

// Called for the headers, for each piece of the body, and once more at its end.
MHD_Result Take(void* answer, MHD_Connection* connection, const char* path, const char* method, const char*,
                const char* piece, std::size_t* size, void** request) {
    if (std::string_view(method) != MHD_HTTP_METHOD_POST) return Send(connection, {MHD_HTTP_METHOD_NOT_ALLOWED, ""});
    if (!*request) {
        *request = new std::string;
        return MHD_YES;
    }
    auto& body = *static_cast<std::string*>(*request);
    if (*size == 0) return Send(connection, (*static_cast<HttpListener::Answer*>(answer))(path, body));
    // What is too large stays too large, and the rest of it is dropped.
    if (body.size() <= LongestRequest) body.append(piece, *size);
    *size = 0;
    return MHD_YES;
}

void Forget(void*, MHD_Connection*, void** request, MHD_RequestTerminationCode) {
    delete static_cast<std::string*>(*request);
}

}  // namespace

HttpListener::HttpListener(int port, Answer answering) : answer(std::move(answering)) {
    sockaddr_in loopback{};
    loopback.sin_family = AF_INET;
    loopback.sin_port = htons(std::uint16_t(port));
    loopback.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    daemon = MHD_start_daemon(MHD_USE_EPOLL, std::uint16_t(port), nullptr, nullptr, Take, &answer, MHD_OPTION_SOCK_ADDR,
                              &loopback, MHD_OPTION_NOTIFY_COMPLETED, Forget, nullptr, MHD_OPTION_CONNECTION_TIMEOUT,
                              IdleSeconds, MHD_OPTION_END);
    if (!daemon)
        throw std::runtime_error("The server can't listen on port " + std::to_string(port) +
                                 ". Choose another with --port=PORT.");
}

HttpListener::~HttpListener() { MHD_stop_daemon(daemon); }

std::string HttpListener::Address() const {
    return "http://127.0.0.1:" + std::to_string(MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_BIND_PORT)->port);
}

void HttpListener::Serve(std::chrono::milliseconds longestWait) { MHD_run_wait(daemon, int(longestWait.count())); }

}  // namespace server
