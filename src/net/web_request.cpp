#include "net/web_request.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "engine/log.h"

namespace net {
namespace {

// What was sent, as it may be shown.
std::string Masked(FormFields formFields) {
    std::erase_if(formFields, [](const auto& field) { return !field.second; });
    for (auto& [name, value] : formFields)
        if (name == "generate_id" || name == "generateId" || name == "password") value = "***";
    return WebRequest::ToString(formFields);
}

}  // namespace

std::string WebRequest::ToString(const FormFields& formFields) {
    std::string text;
    for (const auto& [name, value] : formFields) text += fmt::format(", {}:{}", name, value.value_or(""));
    return text;
}

engine::Task<Response> WebRequest::PostAsync(engine::Stage& stage, std::string url, FormFields formFields,
                                             int timeout) {
    auto& client = stage.Shared<Client>();
    if (!client.Reaches(url)) throw RequestFailed("ネットワークに繋がっていません。");
    Request request{.url = url, .timeout = timeout};
    for (const auto& [name, value] : formFields)
        if (value) request.form.emplace_back(name, *value);

    Response response = co_await engine::Called<Response>([&](auto done) { client.Send(request, done); });
    if (const std::string failure = response.Failure(); !failure.empty())
        throw RequestFailed(fmt::format("Url:{}, request.error:{}{}", url, failure, Masked(formFields)));
    co_return response;
}

void WebRequest::ReportDecoding(std::string_view url, const FormFields& formFields, std::string_view problem) {
    if (!problem.empty()) throw RequestFailed(fmt::format("Url:{}, Error:{}{}", url, problem, Masked(formFields)));
    engine::LogInfo(fmt::format("Url:{}{}", url, Masked(formFields)));
}

ControllerBase::ControllerBase(engine::Stage& stage, std::string_view baseUrl, std::string_view className)
    : stage(stage), url(fmt::format("{}/{}", baseUrl, data::Replace(className, "Controller", ""))) {}

}  // namespace net
