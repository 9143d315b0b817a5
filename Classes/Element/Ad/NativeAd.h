#pragma once
#include "engine/draw/Sprite.h"
#include <functional>
#include <string>
#include <vector>

// An ad that the game draws itself: a picture, some text and a link. The ad network counts how often it is seen and
// tapped.
class NativeAd {
public:
    // `placement`: the name of a row in the table sdk_ids. If the ad network has no ad, `onAd` is never called.
    static void request(const std::string& placement, std::function<void(const NativeAd&)> onAd);

    std::string title, description;
    engine::RefPtr<engine::Texture> picture;
    void reportSeen() const;  // to the ad network
    void open() const;        // opens the ad's web page, and reports the tap

    void showPicture(engine::Node* area, bool mirrored = false) const;  // stretched over `area`

private:
    std::string _landingUrl;
    std::vector<std::string> _trackings, _clickTrackers;  // URLs to request when the ad is seen, and when it is tapped
    // Fills in the private members.
    friend struct NativeAdAnswer;
};
