#pragma once
#include "engine/draw/Sprite.h"
#include <functional>
#include <string>
#include <vector>

// An ad that the game draws itself: a picture, some text and a link. The ad network counts how often it is seen and
// tapped.
class NativeAd {
public:
    // `placement` is the name of a row in the table sdk_ids. Calls `onAd` when the ad has loaded. If the ad network has
    // no ad, `onAd` is never called.
    static void request(const std::string& placement, std::function<void(const NativeAd&)> onAd);

    std::string title, description;
    engine::RefPtr<engine::Texture> picture;
    void reportSeen() const;  // tells the ad network that the player has seen the ad
    void open() const;        // opens the ad's web page, and tells the ad network of the tap

    void showPicture(engine::Node* area, bool mirrored = false) const;  // stretches the picture to the size of `area`

private:
    std::string _landingUrl;
    std::vector<std::string> _trackings, _clickTrackers;  // URLs to request when the ad is seen, and when it is tapped
    // Fills in the private members from the ad network's answer.
    friend struct NativeAdAnswer;
};
