#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/routine.h"
#include "engine/stage.h"
#include "net/client.h"
#include "wire/codec.h"

// Form posts to any address, for routines that want to know why one failed: they throw RequestFailed. Unlike net::Post
// they leave a reply's `error` to their caller. Neither errors nor the log show a credential or the body of a reply.
// The game itself calls its servers with net/post.h and uses none of this.
namespace net {

struct RequestFailed : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Fields without a value are not sent.
using FormFields = std::vector<std::pair<std::string, std::optional<std::string>>>;

namespace WebRequest {

std::string ToString(const FormFields& formFields);  // ", a:1, b:2", credentials included

engine::Task<Response> PostAsync(engine::Stage& stage, std::string url, FormFields formFields = {},
                                 int timeout = defaultTimeout);

// Throws where there was a problem, and else logs the success.
void ReportDecoding(std::string_view url, const FormFields& formFields, std::string_view problem);

// Nothing for a reply that is nil.
template <class T>
engine::Task<std::optional<T>> PostAsync(engine::Stage& stage, std::string url, FormFields formFields = {},
                                         int timeout = defaultTimeout) {
    const Response response = co_await PostAsync(stage, url, formFields, timeout);
    std::string problem;
    std::optional<T> record = wire::Decode<T>(response.body, &problem);
    ReportDecoding(url, formFields, problem);
    if (record) StampArrival(*record, stage.clock);
    co_return record;
}

}  // namespace WebRequest

// The functions under one address: "UserController" at the base B posts the function F to B/User/F.
class ControllerBase {
public:
    ControllerBase(engine::Stage& stage, std::string_view baseUrl, std::string_view className);

    engine::Task<Response> PostAsync(std::string_view functionName, FormFields formFields, int timeout) const {
        return WebRequest::PostAsync(stage, Address(functionName), std::move(formFields), timeout);
    }
    template <class T>
    engine::Task<std::optional<T>> PostAsync(std::string_view functionName, FormFields formFields, int timeout) const {
        return WebRequest::PostAsync<T>(stage, Address(functionName), std::move(formFields), timeout);
    }

private:
    std::string Address(std::string_view functionName) const { return url + '/' + std::string(functionName); }

    engine::Stage& stage;
    std::string url;
};

}  // namespace net
