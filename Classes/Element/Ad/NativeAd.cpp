#include "Element/Ad/NativeAd.h"
#include "ApiCenter.h"
#include "Native/AdNativeBridge.h"
#include "Service/Game/AdService.h"
#include "Utils/Util.h"
#include "engine/base/Clock.h"
#include "engine/draw/Image.h"
#include "engine/io/Json.h"
#include "engine/platform/System.h"
#include <cmath>

using namespace engine;
using picojson::value;

// The ad network's answer. It counts as no ad if a needed field is missing, or any field has the wrong type.
struct NativeAdAnswer {
    NativeAd ad;
    std::string pictureUrl;

    bool read(const HttpResponse& response, const std::string& zone) {
        if (!PWUtils::Util::validateAPIResponse(response)) return false;
        const value root = parseJson(response.text());
        const value& answer = member(root, zone);
        if (has(answer, "title")) ad.title = singleLine(answer.get("title"));
        if (has(answer, "description")) ad.description = singleLine(answer.get("description"));
        if (has(answer, "clicktrackers")) ad._clickTrackers = texts(answer.get("clicktrackers"));
        ad._landingUrl = text(member(answer, "landingURL"));
        ad._trackings = texts(member(answer, "trackings"));
        pictureUrl = text(member(member(answer, "icon"), "url"));
        return !_hasWrongType && !ad._landingUrl.empty() && !pictureUrl.empty();
    }

private:
    static bool has(const value& object, const std::string& key) {
        return object.is<picojson::object>() && object.contains(key);
    }
    static const value& member(const value& object, const std::string& key) {
        static const value nothing;
        return has(object, key) ? object.get(key) : nothing;
    }
    template <class Type> Type as(const value& json) {
        if (json.is<Type>()) return json.get<Type>();
        _hasWrongType = true;
        return Type();
    }
    std::string text(const value& json) { return as<std::string>(json); }
    // Removes the ad network's line breaks, which are for another width.
    std::string singleLine(const value& json) {
        std::string line = text(json);
        std::erase_if(line, [](char letter) { return letter == '\n' || letter == '\r'; });
        return line;
    }
    std::vector<std::string> texts(const value& list) {
        std::vector<std::string> texts;
        for (const value& entry : as<picojson::array>(list)) texts.push_back(text(entry));
        return texts;
    }

    bool _hasWrongType = false;
};

// The ad network counts these requests. Uncounted ads have a placeholder instead of a URL.
static void callTrackers(const std::vector<std::string>& urls) {
    constexpr int timeout = 10;  // seconds
    for (const std::string& url : urls) {
        const bool isPlaceholder = url.find("http") == url.npos;
        if (!isPlaceholder) ApiCenter::getData(url, {}, timeout);
    }
}

// The player only sees ads with a usable picture. Without one, `onAd` is not called.
static void loadPictureOfAd(NativeAd ad, const std::string& url, const std::function<void(const NativeAd&)>& onAd) {
    ApiCenter::getData(url, [ad = std::move(ad), onAd](auto&, auto& response) mutable {
        if (!PWUtils::Util::validateAPIResponse(response)) return;
        constexpr float maxPixels = 2048;  // a small file can contain a huge picture
        const std::optional<Size> size = imageSizeInPixels(response.body);
        const bool isTooLarge = size && std::max(size->width, size->height) > maxPixels;
        if (isTooLarge) return;
        ad.picture = Texture::fromBytes(response.body);
        if (ad.picture) onAd(ad);
    });
}

// Asks the ad network, PWSSP, for an ad's texts and links, and then loads its picture. If there is no ad, the caller
// hears nothing.
void NativeAd::request(const std::string& placement, std::function<void(const NativeAd&)> onAd) {
    const std::string zone = NativeExt::AdNativeBridge::getSDKId(placement);  // the network's id for this placement
    if (zone.empty()) return;
    const std::string adUrl = AdService::getPWSSPUrl(zone);
    ApiCenter::getData(adUrl, [zone, onAd = std::move(onAd)](auto&, auto& response) {
        NativeAdAnswer answer;
        const bool hasAd = answer.read(response, zone);
        if (hasAd) loadPictureOfAd(answer.ad, answer.pictureUrl, onAd);
    });
}

void NativeAd::reportSeen() const { callTrackers(_trackings); }

void NativeAd::open() const {
    // Until the browser covers the game, the advertiser must not pay for each tap.
    constexpr double secondsUntilCovered = 2;
    static double openedAt = 0;
    const bool isOpening = std::abs(deviceTime() - openedAt) < secondsUntilCovered;
    if (isOpening) return;
    openedAt = deviceTime();
    callTrackers(_clickTrackers);
    openUrl(_landingUrl);
}

void NativeAd::showPicture(Node* area, bool mirrored) const {
    area->removeChild("ad_picture");
    auto* sprite = make<Sprite>(frameOf(picture));
    sprite->setFlippedX(mirrored);
    sprite->setPosition({area->size().width / 2, area->size().height / 2});
    sprite->setScale(area->size().width / picture->size().width, area->size().height / picture->size().height);
    area->addChild(sprite, 0, "ad_picture");
}
