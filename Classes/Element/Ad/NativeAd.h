#pragma once
#include "engine/draw/Sprite.h"
#include <functional>
#include <string>
#include <vector>

// An ad that is drawn among the game's own things: a picture, some text and a link. The ad network is told when it is
// seen and when it is tapped.
class NativeAd {
public:
    // Requests an ad for a place in the table sdk_ids. `found` is called later, or never: not every request gets an ad.
    static void request(const std::string& place, std::function<void(const NativeAd&)> found);

    std::string title, description;
    engine::RefPtr<engine::Texture> picture;
    void reportSeen() const;
    void open() const;

    // Shows the picture centred in `area` and scaled to it, replacing the previous ad's.
    void showPicture(engine::Node* area, bool mirrored = false) const;

private:
    std::string _landingUrl;
    std::vector<std::string> _trackings, _clickTrackers;
    friend struct NativeAdAnswer;
};
