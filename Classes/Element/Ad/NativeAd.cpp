#include "Element/Ad/NativeAd.h"
#include "ApiCenter.h"
#include "Native/AdNativeBridge.h"
#include "Service/Game/AdService.h"
#include "Utils/Util.h"
#include "engine/draw/Image.h"
#include "engine/io/Json.h"
#include "engine/platform/System.h"

using namespace engine;
using picojson::value;

// Parses the ad network's answer. A field that is missing or has the wrong type means that there is no ad.
struct NativeAdAnswer {
    NativeAd ad;
    std::string pictureUrl;

    bool read(const HttpResponse& response, const std::string& zone) {
        if (!PWUtils::Util::validateAPIResponse(response)) return false;
        const value root = parseJson(response.text());
        const value& about = member(root, zone);
        if (has(about, "title")) ad.title = line(about.get("title"));
        if (has(about, "description")) ad.description = line(about.get("description"));
        if (has(about, "clicktrackers")) ad._clickTrackers = texts(about.get("clicktrackers"));
        ad._landingUrl = text(member(about, "landingURL"));
        ad._trackings = texts(member(about, "trackings"));
        pictureUrl = text(member(member(about, "icon"), "url"));
        return _isSound && !ad._landingUrl.empty() && !pictureUrl.empty();
    }

private:
    static bool has(const value& object, const std::string& key) {
        return object.is<picojson::object>() && object.contains(key);
    }
    static const value& member(const value& object, const std::string& key) {
        static const value nothing;
        return has(object, key) ? object.get(key) : nothing;
    }
    template <class Kind> Kind as(const value& json) {
        _isSound &= json.is<Kind>();
        return json.is<Kind>() ? json.get<Kind>() : Kind();
    }
    std::string text(const value& json) { return as<std::string>(json); }
    // Without the line breaks of another frame: each place makes its own.
    std::string line(const value& json) {
        std::string words = text(json);
        std::erase_if(words, [](char letter) { return letter == '\n' || letter == '\r'; });
        return words;
    }
    std::vector<std::string> texts(const value& list) {
        std::vector<std::string> texts;
        for (const value& entry : as<picojson::array>(list)) texts.push_back(text(entry));
        return texts;
    }

    bool _isSound = true;
};

// Some ads name a placeholder where they have nobody to tell.
static void tell(const std::vector<std::string>& urls) {
    constexpr int patience = 10;
    for (const std::string& url : urls)
        if (url.find("http") != url.npos) ApiCenter::getData(url, {}, patience);
}

void NativeAd::request(const std::string& place, std::function<void(const NativeAd&)> found) {
    std::string zone = NativeExt::AdNativeBridge::getSDKId(place);
    if (zone.empty()) return;
    ApiCenter::getData(AdService::getPWSSPUrl(zone), [zone, found = std::move(found)](auto&, auto& response) {
        NativeAdAnswer answer;
        if (!answer.read(response, zone)) return;
        ApiCenter::getData(answer.pictureUrl, [ad = answer.ad, found](auto&, auto& response) mutable {
            constexpr float largest = 2048;  // pixels each way: few bytes can make a picture that takes 160 MB
            const Size size = imageSize(response.body).value_or(Size{});
            if (!PWUtils::Util::validateAPIResponse(response) || std::max(size.width, size.height) > largest) return;
            ad.picture = Texture::fromBytes(response.body);
            if (ad.picture) found(ad);
        });
    });
}

void NativeAd::reportSeen() const { tell(_trackings); }

void NativeAd::open() const {
    tell(_clickTrackers);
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
