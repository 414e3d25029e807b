#pragma once

#include <functional>
#include <optional>

#include "engine/object.h"
#include "engine/signal.h"
#include "net/general_settings.h"
#include "net/question.h"

namespace wire {
struct GeneralDto;
struct GeneralJson;
}  // namespace wire

namespace net {

// The server's general settings: stage.Shared<General>()
class General : public engine::Component {
public:
    using Listener = std::function<void(const GeneralSettings&)>;

    const GeneralSettings& Get() const { return settings; }
    FeatureSettings& Features() { return features; }

    // `result` runs after a failure too, with the defaults, unless its owner has gone. The listeners follow it.
    void Load(engine::Actor& owner, Listener result = {});
    // Hears the end of every load for as long as its owner lives; and at once, if any reply has come before.
    void OnLoaded(engine::Actor& owner, Listener listener);

    // Loads them until a reply has come. The title asks anew at every visit.
    Question question{*this, [this](const Question::Done& done) {
                          Load(*this, [done](const GeneralSettings& loaded) { done(loaded.Error.empty()); });
                      }};

    // As if a reply held this row.
    void Apply(const wire::GeneralDto& row);

private:
    void Take(const std::optional<wire::GeneralJson>& reply);

    GeneralSettings settings;
    FeatureSettings features;
    bool hasHadReply = false;
    engine::Subject<GeneralSettings> loaded;
};

}  // namespace net
