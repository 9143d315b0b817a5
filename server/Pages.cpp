#include "server/Pages.h"
#include "server/Files.h"
#include <algorithm>
#include <charconv>
#include <picojson.h>
#include <vector>

namespace server {

namespace {

struct Page {
    std::string name, title, text, picture = "";
};

// The libraries, instruments and fonts in the game. Some licences demand exactly these words.
constexpr std::pair<const char*, const char*> parts[] = {
    {"SDL, SDL_image, SDL_ttf", "zlib License"},
    {"FreeType",
     "Portions of this software are copyright © 2022 The FreeType Project (www.freetype.org). All rights reserved."},
    {"HarfBuzz", "MIT License"},
    {"libpng", "libpng License 2"},
    {"libjpeg-turbo", "This software is based in part on the work of the Independent JPEG Group"},
    {"Bullet Physics",
     "zlib License. Parts are from the book Real-Time Collision Detection by Christer Ericson, published by Morgan "
     "Kaufmann Publishers, (c) 2005 Elsevier Inc."},
    {"zlib", "zlib License"},
    {"pugixml", "MIT License"},
    {"libzip", "BSD 3-Clause License"},
    {"SQLCipher", "BSD 3-Clause License"},
    {"PicoJSON", "BSD 2-Clause License"},
    {"Boost", "Boost Software License 1.0"},
    {"curl", "curl License"},
    {"OpenSSL", "Apache License 2.0"},
    {"FFmpeg", "GNU LGPL 2.1 / GPL 2"},
    {"OpenJDK", "GNU GPL 2, Classpath Exception"},
    {"FluidSynth", "GNU LGPL 2.1"},
    {"MuseScore General", "MIT License"},
    {"モトヤLマルベリ3等幅", "Apache License 2.0"},
    {"DejaVu Sans", "Bitstream Vera License"},
    {"Symbola", "free for any use"},
};

std::string listParts() {
    std::string list = "この見本のゲームは、つぎのものを使っています。";
    for (auto& [part, licence] : parts) list += std::string("<br>") + part + ": " + licence;
    return list;
}

const std::vector<Page> pages{
    {"news", "おしらせ", "「みんなの旅」へようこそ！ 旅のしたくができたら、サイコロをふって出かけましょう。"},
    {"help", "ヘルプ",
     "サイコロをはじくと、出た目の数だけ進みます。わかれ道では、行きたい方向の矢印をタップしてください。"},
    {"policy", "利用規約とプライバシーポリシー", "この見本のゲームは、お使いのコンピュータの外へは何も送りません。"},
    {"license", "ライセンス", listParts()},
    {"payment", "資金決済法にもとづく表示", "この見本のゲームのコインは、お金では買えません。"},
    {"commerce", "特定商取引法にもとづく表示", "この見本のゲームは、何も販売していません。"},
    {"review", "レビュー", "ご意見をありがとうございます！"},
    {"share", "シェア", "旅のようすを友だちにも教えてあげましょう。"},
};

const std::vector<Page> ads{
    {"doughnut", "ドーナツ日和", "ひとくちで、しあわせの輪。焼きたてドーナツは商店街の角で。", "ad_doughnut.png"},
    {"post", "旅先から手紙を", "切手一枚で、思い出をお届け。ゆうびん屋さんからのおしらせです。", "ad_post.png"},
    {"photo", "写真館ひだまり", "旅のとくべつな一枚を、きれいに残しませんか。", "ad_photo.png"},
};

std::optional<std::string> writeHtml(const std::vector<Page>& list, const std::string& name) {
    const auto page = std::ranges::find(list, name, &Page::name);
    if (page == list.end()) return {};
    return "<!DOCTYPE html><html lang=\"ja\"><meta charset=\"utf-8\">"
           "<meta name=\"viewport\" content=\"width=device-width\"><title>" +
           page->title + "</title><body style=\"max-width:32em;margin:2em auto;font-family:sans-serif\"><h1>" +
           page->title + "</h1><p>" + page->text + "</p></body></html>";
}

}  // namespace

std::optional<std::string> answerPage(const std::string& name) {
    const std::optional<std::string> page = writeHtml(pages, name);
    return page ? page : writeHtml(ads, name);
}

std::string answerAd(const std::string& zone, const std::string& host) {
    using picojson::value;
    std::size_t zoneNumber = 0;
    std::from_chars(zone.data(), zone.data() + zone.size(), zoneNumber);
    const Page& ad = ads[zoneNumber % ads.size()];
    auto url = [&](const std::string& path) { return value("https://" + host + path); };
    const value description(picojson::object{
        {"title", value(ad.title)},
        {"description", value(ad.text)},
        {"icon", value(picojson::object{{"url", url("/ad/" + ad.picture)}})},
        {"landingURL", url("/page/" + ad.name)},
        {"trackings", value(picojson::array{url("/ad/seen?zoneid=" + zone)})},
        {"clicktrackers", value(picojson::array{url("/ad/tapped?zoneid=" + zone)})},
    });
    return value(picojson::object{{zone, description}}).serialize();
}

std::optional<std::string> answerAdFile(const std::string& name, const std::string& assets) {
    const bool isTracker = name == "seen" || name == "tapped";
    if (isTracker) return "";  // a real ad server would count it
    if (name == "android/interstitial.html" || name == "android/rectangle.html") return writeHtml(ads, "doughnut");
    const bool isPicture = std::ranges::count(ads, name, &Page::picture) > 0;
    return isPicture ? readFile(assets + name) : std::nullopt;
}

}  // namespace server
