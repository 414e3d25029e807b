#include "engine/video.h"

#include <dlfcn.h>
#include <gst/gst.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <future>
#include <stdexcept>

namespace engine {
namespace {

// GStreamer is opened at run time. Linked, it and the libraries behind it would be loaded at every start.
class Library {
    void* handle = dlopen("libgstreamer-1.0.so.0", RTLD_NOW);

    template <class Function>
    Function* Find(const char* name) const {
        void* found = handle ? dlsym(handle, name) : nullptr;
        if (!found) throw std::runtime_error("GStreamer is not installed");
        return reinterpret_cast<Function*>(found);
    }

public:
    Library() {
        if (!init_check(nullptr, nullptr, nullptr)) throw std::runtime_error("GStreamer does not start");
    }

#define FUNCTION(name) decltype(gst_##name)* const name = Find<decltype(gst_##name)>("gst_" #name)
    FUNCTION(init_check);
    FUNCTION(element_factory_make);
    FUNCTION(element_set_state);
    FUNCTION(bus_timed_pop_filtered);
    FUNCTION(message_parse_error);
    FUNCTION(caps_from_string);
    FUNCTION(caps_get_structure);
    FUNCTION(structure_get_int);
    FUNCTION(sample_get_caps);
    FUNCTION(sample_get_buffer);
    FUNCTION(buffer_extract);
    FUNCTION(mini_object_unref);
#undef FUNCTION
};

const Library& Gst() {
    static const Library library;
    return library;
}

template <class T>
using Owned = std::unique_ptr<T, void (*)(void*)>;

template <class T>
Owned<T> Own(T* value) {
    return {value, [](void* gone) { Gst().mini_object_unref(static_cast<GstMiniObject*>(gone)); }};
}

Owned<GstElement> MakeElement(const char* kind) {
    GstElement* element = Gst().element_factory_make(kind, nullptr);
    if (!element) throw std::runtime_error(std::string("GStreamer lacks \"") + kind + '"');
    return {g_object_ref_sink(element), g_object_unref};
}

// Now and then the decoders swallow the error of a damaged file, and say nothing at all.
constexpr GstClockTime LongestPreparation = 5 * GST_SECOND, Glance = 20 * GST_MSECOND;
// The bytes of a Pixel. The bounds keep a file from asking for any amount of memory.
constexpr const char* PictureFormat = "video/x-raw,format=BGRx,width=[1,4096],height=[1,4096]";

// A file that is opened and stands at its first picture.
class Pipeline {
public:
    ~Pipeline() { Gst().element_set_state(player.get(), GST_STATE_NULL); }

    void Open(const std::string& file, const std::atomic<bool>& unwanted) {
        const Owned<char> uri(g_filename_to_uri(std::filesystem::absolute(file).c_str(), nullptr, nullptr), g_free);
        g_object_set(sink.get(), "caps", Own(Gst().caps_from_string(PictureFormat)).get(), "max-buffers", 1, "drop",
                     TRUE, "wait-on-eos", FALSE, nullptr);
        g_object_set(player.get(), "uri", uri.get(), "video-sink", sink.get(), nullptr);
        Gst().element_set_state(player.get(), GST_STATE_PAUSED);
        for (GstClockTime waited = 0; waited < LongestPreparation && !unwanted; waited += Glance)
            if (Hears(GST_MESSAGE_ASYNC_DONE, Glance)) return;
        throw std::runtime_error("The video can't be prepared");
    }

    void Play(float volume) {
        g_object_set(player.get(), "volume", double(volume), nullptr);
        Gst().element_set_state(player.get(), GST_STATE_PLAYING);
    }

    bool HasEnded() { return Hears(GST_MESSAGE_EOS, 0); }

    Picture FirstPicture() { return Pull("try-pull-preroll"); }
    Picture NextPicture() { return Pull("try-pull-sample"); }  // none if it is not yet time

private:
    // Throws if something has gone wrong before.
    bool Hears(GstMessageType awaited, GstClockTime patience) {
        const auto message =
            Own(Gst().bus_timed_pop_filtered(player->bus, patience, GstMessageType(awaited | GST_MESSAGE_ERROR)));
        if (!message || message->type == awaited) return bool(message);
        GError* error = nullptr;
        Gst().message_parse_error(message.get(), &error, nullptr);
        const std::string text = error->message;
        g_error_free(error);
        throw std::runtime_error(text);
    }

    Picture Pull(const char* signal) {
        GstSample* pulled = nullptr;
        g_signal_emit_by_name(sink.get(), signal, GstClockTime(0), &pulled);
        const auto sample = Own(pulled);
        if (!sample) return {};
        const GstStructure* format = Gst().caps_get_structure(Gst().sample_get_caps(pulled), 0);
        int width = 0, height = 0;
        Gst().structure_get_int(format, "width", &width);
        Gst().structure_get_int(format, "height", &height);
        Pixmap pixmap(width, height);
        Gst().buffer_extract(Gst().sample_get_buffer(pulled), 0, pixmap.px.data(), pixmap.px.size() * sizeof(Pixel));
        for (Pixel& pixel : pixmap.px) pixel |= 0xff000000;
        return Finish(std::move(pixmap));
    }

    Owned<GstElement> player = MakeElement("playbin"), sink = MakeElement("appsink");
};

}  // namespace

struct Video::Inside {
    std::atomic<bool> unwanted = false;
    std::future<std::unique_ptr<Pipeline>> preparation;
    std::unique_ptr<Pipeline> pipeline;
    State state = State::Preparing;
    Picture frame;
    std::string error;

    void Advance() {
        if (state == State::Preparing && preparation.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
            pipeline = preparation.get();
            frame = pipeline->FirstPicture();
            if (!frame) throw std::runtime_error("The file holds no pictures");
            state = State::Ready;
        } else if (state == State::Playing) {
            if (pipeline->HasEnded()) state = State::Ended;
            if (Picture next = pipeline->NextPicture()) frame = std::move(next);
        }
    }
};

Video::Video(const std::string& file) : in(std::make_unique<Inside>()) {
    in->preparation = std::async(std::launch::async, [file, &unwanted = in->unwanted] {
        auto pipeline = std::make_unique<Pipeline>();
        pipeline->Open(file, unwanted);
        return pipeline;
    });
}

Video::~Video() { in->unwanted = true; }

Video::State Video::Poll() {
    try {
        in->Advance();
    } catch (const std::runtime_error& failure) {
        in->error = failure.what();
        in->state = State::Failed;
        in->pipeline.reset();
    }
    return in->state;
}

void Video::Play(float volume) {
    if (in->state != State::Ready) return;
    in->pipeline->Play(volume);
    in->state = State::Playing;
}

const Picture& Video::Frame() const { return in->frame; }
const std::string& Video::Error() const { return in->error; }

}  // namespace engine
