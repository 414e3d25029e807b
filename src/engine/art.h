#pragma once
#include <future>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"
#include "engine/pixmap.h"

namespace engine {

// The named vector pictures of the assets, made into pixels at the size that is needed and kept while they are used.
class Art {
public:
    explicit Art(const std::string& folder);  // every .svg below it, named like "tiles/m1"
    ~Art();
    Art(const Art&) = delete;
    Art& operator=(const Art&) = delete;

    bool Has(std::string_view name) const { return sources.contains(name); }
    Point Size(std::string_view name);  // as drawn by its author
    Picture Get(std::string_view name, int w, int h);
    // Makes it on another thread, so that no frame has to wait for it. A few begin in each frame: ask until it is
    // needed.
    void Prepare(std::string_view name, int w, int h);
    // For pictures that are drawn in perspective, where each place needs another size: a little larger than asked, and
    // all but the largest taken from one large picture.
    Picture GetNear(std::string_view name, int w, int h);
    void NextFrame();
    void DropUnused(long frames = 0);  // what has been asked for neither in this frame nor in so many before

private:
    struct Version {
        int w, h;
        bool near;
        Picture picture;
        long used;
        std::future<Picture> coming = {};  // while there is no picture yet
    };
    struct Source {
        std::string path;
        void* handle = nullptr;  // RsvgHandle, from its first use on
        std::vector<Version> versions;
    };
    Source& Open(std::string_view name);
    template <class Make>
    Picture Find(Source& source, int w, int h, bool near, Make make);

    std::map<std::string, Source, std::less<>> sources;
    long frame = 0;
    int begun = 0;  // on other threads, in this frame
};

}  // namespace engine
