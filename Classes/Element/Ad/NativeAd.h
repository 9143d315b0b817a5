#pragma once
#include "engine/draw/Sprite.h"
#include <functional>
#include <string>
#include <vector>

// An ad that the game draws itself. The ad network counts how often it is seen and tapped.
class NativeAd {
public:
    // `placement`: a name in the table sdk_ids. Without an ad, `onAd` is never called.
    static void request(const std::string& placement, std::function<void(const NativeAd&)> onAd);

    std::string title, description;
    engine::RefPtr<engine::Texture> picture;
    void reportSeen() const;
    void open() const;  // also reports the tap

    void showPicture(engine::Node* area, bool mirrored = false) const;  // stretched over `area`

private:
    std::string _landingUrl;
    std::vector<std::string> _trackings, _clickTrackers;  // to request when the ad is seen, and when it is tapped
    friend struct NativeAdAnswer;
};
