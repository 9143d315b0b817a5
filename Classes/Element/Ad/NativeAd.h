#pragma once
#include "engine/draw/Sprite.h"
#include <functional>
#include <string>
#include <vector>

// An advertisement that stands among the game's own things: a picture, some text, and where a tap leads. The network
// is told of both, that it was seen and that it was tapped.
class NativeAd {
public:
    // For one of the places of sdk_ids. `found` comes later, or never: not every request gets an ad.
    static void request(const std::string& place, std::function<void(const NativeAd&)> found);

    std::string title, description;
    engine::RefPtr<engine::Texture> picture;
    void reportSeen() const;
    void open() const;

    // In the middle of `area`, and as large. It takes the place of the ad that was there.
    void showPicture(engine::Node* area, bool mirrored = false) const;

private:
    std::string _landingUrl;
    std::vector<std::string> _trackings, _clickTrackers;
    friend struct NativeAdAnswer;
};
