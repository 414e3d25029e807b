#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/object.h"
#include "engine/video.h"

namespace services {

// No video site is asked: only a direct link to a file resolves, to the last part of its path.
std::optional<std::string> ResolveVideoName(std::string_view url);

// Fetches the clip of a prompt into the cache, and prepares it: stage.Shared<PromptClip>()
class PromptClip : public engine::Component {
public:
    void Load(const std::string& url);  // in the place of the one before
    bool IsLoading() const { return bool(loading); }
    std::unique_ptr<engine::Video> Take();  // null unless it is ready to play

private:
    engine::Routine Fetch(std::string url);
    engine::Task<bool> Download(std::string url, std::filesystem::path file);

    std::unique_ptr<engine::Video> video;
    engine::Started loading;
};

}  // namespace services
