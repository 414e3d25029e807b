#include "services/prompts/prompt_clip.h"

#include <algorithm>
#include <fstream>

#include "engine/stage.h"
#include "net/client.h"
#include "ui/main_manager.h"

namespace services {
namespace {

using namespace engine;
namespace fs = std::filesystem;

constexpr std::string_view formats[] = {".asf", ".avi",  ".dv",  ".m4v", ".mov",  ".mp4",
                                        ".mpg", ".mpeg", ".ogv", ".vp8", ".webm", ".wmv"};
constexpr std::size_t MostBytes = 32 << 20;

// The file has its name only once it is complete. Empty, or what went wrong.
std::string WriteWhole(const fs::path& file, std::string_view bytes) {
    const fs::path part = file.string() + ".part";
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    std::ofstream out(part, std::ios::binary);
    out << bytes;
    out.close();
    if (out) fs::rename(part, file, error);
    if (out && !error) return {};
    fs::remove(part, error);
    return file.string() + " can't be written";
}

}  // namespace

std::optional<std::string> ResolveVideoName(std::string_view url) {
    if (!url.starts_with("https://") && !url.starts_with("http://")) return {};
    url = url.substr(0, url.find_first_of("?#")).substr(url.find("//") + 2);
    const std::size_t slash = url.find_last_of("/\\");
    if (slash == url.npos) return {};
    std::string name(url.substr(slash + 1));
    const bool printable = std::ranges::none_of(name, [](unsigned char c) { return c < ' '; });
    if (!printable || !fs::path(name).has_extension()) return {};
    return name;
}

void PromptClip::Load(const std::string& url) {
    loading.Stop();
    video.reset();
    loading = Start(Fetch(url));
}

std::unique_ptr<Video> PromptClip::Take() { return loading ? nullptr : std::move(video); }

Routine PromptClip::Fetch(std::string url) {
    const auto name = ResolveVideoName(url);
    if (!name) co_return LogError("動画情報取得時にエラーが発生しました。:no direct link to a file");
    LogDebug("動画情報を取得しました。");
    const fs::path file = GetStage().Shared<ui::MainManager>().dataFolder / "cache" / *name;
    if (const std::string format = file.extension(); std::ranges::count(formats, format) == 0)
        co_return LogError("対応していない動画フォーマットです:" + format);

    std::error_code ignored;
    if (fs::exists(file, ignored))
        LogDebug("ファイルが存在します。");
    else if (!co_await Download(url, file))
        co_return;

    video = std::make_unique<Video>(file);
    co_await Until([this] { return video->Poll() != Video::State::Preparing; });
    if (video->Poll() == Video::State::Ready) co_return;
    LogError("再生できない動画です。" + video->Error());
    video.reset();
    fs::remove(file, ignored);  // the server may have a sound one next time
}

Task<bool> PromptClip::Download(std::string url, fs::path file) {
    LogDebug("動画の再生準備中です。少しお待ちください。");
    const net::Request request{.url = url, .form = {}, .method = net::Request::Get};
    const auto response =
        co_await Called<net::Response>([&](auto done) { GetStage().Shared<net::Client>().Send(request, done); });
    std::string problem = response.Failure();
    if (problem.empty()) problem = response.body.size() > MostBytes ? "too large" : WriteWhole(file, response.body);
    if (!problem.empty()) {
        LogError("動画再生準備時にエラーが発生しました。:" + problem);
        co_return false;
    }
    LogDebug("完了しました！");
    co_return true;
}

}  // namespace services
