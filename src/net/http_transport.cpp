#include "net/http_transport.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <map>
#include <utility>

#include "wire/message_pack.h"

namespace net {
namespace {

template <auto release>
struct Releaser {
    void operator()(auto* handle) const { release(handle); }
};
template <class T, auto release>
using Owned = std::unique_ptr<T, Releaser<release>>;

bool IsLoopback(const std::string& url) {
    const Owned<CURLU, curl_url_cleanup> parts(curl_url());
    char* found = nullptr;
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return false;
    if (curl_url_get(parts.get(), CURLUPART_HOST, &found, 0) != CURLUE_OK) return false;
    const Owned<char, curl_free> host(found);
    if (in_addr address; inet_pton(AF_INET, found, &address) == 1) return ntohl(address.s_addr) >> 24 == IN_LOOPBACKNET;
    return curl_strequal(found, "localhost") || curl_strequal(found, "[::1]");
}

bool HasNetwork() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true;  // then the attempt will tell
    const Owned<ifaddrs, freeifaddrs> all(first);
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        const bool hasAddress = one->ifa_addr && one->ifa_addr->sa_family != AF_PACKET;
        if (hasAddress && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK)) return true;
    }
    return false;
}

std::size_t Collect(char* bytes, std::size_t, std::size_t count, void* into) {
    std::string& body = *static_cast<std::string*>(into);
    if (body.size() + count > wire::mostBytes) return CURL_WRITEFUNC_ERROR;
    body.append(bytes, count);
    return count;
}

class HttpTransport final : public Transport {
public:
    explicit HttpTransport(HttpOptions options) : options(std::move(options)) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi.reset(curl_multi_init());
    }

    ~HttpTransport() override {
        for (const auto& [handle, transfer] : transfers) curl_multi_remove_handle(multi.get(), handle);
        transfers.clear();
        multi.reset();
        curl_global_cleanup();
    }

    bool Reaches(const std::string& url) const override { return IsLoopback(url) || HasNetwork(); }

    void Send(const Request& request, Done done) override {
        CURL* handle = curl_easy_init();
        if (!handle) return done({.status = 0, .error = curl_easy_strerror(CURLE_FAILED_INIT)});
        Transfer& transfer = transfers[handle];
        transfer.handle.reset(handle);
        transfer.done = std::move(done);
        Describe(handle, request);
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, Collect);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer.body);
        if (curl_multi_add_handle(multi.get(), handle) != CURLM_OK) Finish(handle, CURLE_FAILED_INIT);
    }

    void Poll() override {
        if (transfers.empty()) return;
        int count = 0;
        curl_multi_perform(multi.get(), &count);
        while (const CURLMsg* message = curl_multi_info_read(multi.get(), &count))
            if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
    }

private:
    struct Transfer {
        Owned<CURL, curl_easy_cleanup> handle;
        Done done;
        std::string body;
    };

    void Describe(CURL* handle, const Request& request) const {
        curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        if (request.method == Request::Post)
            curl_easy_setopt(handle, CURLOPT_COPYPOSTFIELDS, EncodeForm(request.form).c_str());
        if (IsLoopback(request.url)) curl_easy_setopt(handle, CURLOPT_PROXY, "");
        if (!options.authorityFile.empty()) curl_easy_setopt(handle, CURLOPT_CAINFO, options.authorityFile.c_str());

        // Where a kept connection dies, the library sends the request again by itself: a purchase might be made twice.
        curl_easy_setopt(handle, CURLOPT_FORBID_REUSE, 1L);
        curl_easy_setopt(handle, CURLOPT_TIMEOUT, long(request.timeout));
        curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, long(options.connectSeconds));
        curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, long(options.silentSeconds));
        curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
        // Otherwise giving up waits for a name lookup that hangs, and the frame with it.
        curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    }

    void Finish(CURL* handle, CURLcode result) {
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(multi.get(), handle);
        Transfer transfer = std::move(transfers.extract(handle).mapped());
        transfer.done({int(status), std::move(transfer.body), result == CURLE_OK ? "" : curl_easy_strerror(result)});
    }

    HttpOptions options;
    Owned<CURLM, curl_multi_cleanup> multi;
    std::map<CURL*, Transfer> transfers;
};

}  // namespace

std::unique_ptr<Transport> MakeHttpTransport(HttpOptions options) {
    return std::make_unique<HttpTransport>(std::move(options));
}

}  // namespace net
