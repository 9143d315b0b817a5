#pragma once
#include "engine/draw/Sprite.h"
#include <functional>
#include <string>
#include <vector>

// An ad that the game draws itself: a picture, some text and a link. The ad network counts how often it is seen and
// tapped.
class NativeAd {
public:
    // Requests an ad for a place in the game, which the table sdk_ids lists. `onAd` is called later, or never: not
    // every request gets an ad.
    static void request(const std::string& place, std::function<void(const NativeAd&)> onAd);

    std::string title, description;
    engine::RefPtr<engine::Texture> picture;
    void reportSeen() const;  // tells the ad network that the player has seen the ad
    void open() const;        // opens the ad's web page, and tells the ad network of the tap

    void showPicture(engine::Node* area, bool mirrored = false) const;  // fits the picture into `area`

private:
    std::string _landingUrl;
    std::vector<std::string> _trackings, _clickTrackers;  // URLs to request when the ad is seen, and when it is tapped
    friend struct NativeAdAnswer;
};
