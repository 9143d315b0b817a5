#include "Csb/Common/Event/CSEventBanner.h"
#include "DataModel/Event/BannerAction.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "SceneType.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

static const std::string nextBannerTimer = "updateBannerImage";
static constexpr int fadeTag = 1;
static bool leadsToEvent(const EventBannerEntity& banner) {
    return BannerAction(banner.tap_action) == BannerAction::Event;
}

namespace {
enum State { Soon, Running, Rewarding, Ending };  // the column `state` of EventBannerEntity
enum Kind { Shop, Notice, Event, Other };         // its column `type`
}  // namespace

bool CSEventBanner::init() {
    BaseCsb::init();
    constexpr Color shadow{27, 27, 178};
    need(getCsb(), "banner/bnr_color")->setColor(shadow);
    _banners = events()->getOpenBanners();
    addButton("//btn_eve", [this] { onTapEventBtn(); });
    addButton("//btn_nomal_map", [] { dispatchEvent(GameEvent::moveSceneFromEventMap, SceneType::Sugoroku); });
    return true;
}

void CSEventBanner::onExitTransitionDidStart() {
    unschedule(this, nextBannerTimer);
    BaseCsb::onExitTransitionDidStart();
}

bool CSEventBanner::canShow(const EventBannerEntity& banner) const {
    const bool isEventGacha = banner.image_path.find("bnm_g_e") != std::string::npos;
    if (isEventGacha && !events()->isLatestEventMapOpen()) return false;
    const bool isOnEventBoard = events()->getIsEventMapMode();
    return !leadsToEvent(banner) || !isOnEventBoard;
}

bool CSEventBanner::updateBannerImage() {
    for (std::size_t attempt = 0; attempt < _banners.size(); ++attempt) {
        const EventBannerEntity& banner = _banners[_nextIndex];
        _nextIndex = (_nextIndex + 1) % _banners.size();
        if (!canShow(banner)) continue;
        _current = banner;
        updateBannerImage(banner.file());
        if (const char* animation = animationOf(banner)) playAnimation(animation);
        scheduleOnce(this, nextBannerTimer, banner.interval, [this] { updateBannerImage(); });
        return true;
    }
    return false;
}

void CSEventBanner::updateBannerImage(const std::string& picture) {
    need<Button>(getCsb(), "banner/btn_eve")->setPictures(picture, picture);
    need<Sprite>(getCsb(), "banner/bnr_color")->setPicture(picture);
}

const char* CSEventBanner::animationOf(const EventBannerEntity& banner) const {
    if (banner.state == Soon) return "in_04";
    if (banner.state == Rewarding) return "in_06";
    if (banner.state != Running && banner.state != Ending) return nullptr;
    switch (banner.type) {
    case Shop: return "in_00";
    case Notice: return "in_01";
    case Kind::Event: return leadsToEvent(banner) && !events()->isEventMapOpen(banner.id_for_image) ? "in_06" : "in_05";
    case Other: return "in_05";
    default: return nullptr;
    }
}

void CSEventBanner::show() {
    getCsb()->stopActionByTag(fadeTag);
    getButton("//btn_eve")->setEnabled(true);
    getCsb()->setVisible(true);
    getCsb()->setOpacity(255);
    if (_type == Type::OwnEvent) {
        playAnimation("in_03");
        showRank();
    } else {
        const char* animation = animationOf(_current);
        playAnimation(animation ? animation : "in_01");
    }
}

void CSEventBanner::showRewarding(int eventId) {
    _current.type = Kind::Event;
    _current.state = Rewarding;
    _current.tap_action = static_cast<int>(BannerAction::Event);
    _current.id_for_image = eventId;
    updateBannerImage("banner_m/" + events()->getEventInfo(eventId).banner_image_small);
    show();
}

void CSEventBanner::hide() {
    if (_type == Type::Menu) getCsb()->setVisible(false);
}

void CSEventBanner::fadeOut() {
    getButton("//btn_eve")->setEnabled(false);
    getCsb()->run(sequence({engine::fadeOut(0.3f), call([this] { getCsb()->setVisible(false); })}), fadeTag);
}

// Shows the player's rank in the event that is being played, once the server has answered.
void CSEventBanner::showRank() {
    const int eventId = events()->getPlayedEventId();
    const bool hasRanking = events()->kindOf(eventId).hasRanking;
    for (const char* node : {"banner/line", "banner/Text_04", "banner/Text_05"})
        need(getCsb(), node)->setVisible(hasRanking);
    if (!hasRanking) return;
    auto* text = need<Text>(getCsb(), "banner/Text_04");
    text->setText("---");
    auto onAnswered = [text](const EventService::RankingList& player) {
        text->setText(PWUtils::StringUtil::commaFormat(player.rank));
    };
    events()->getRank(eventId, whileAlive(this, onAnswered));
}

void CSEventBanner::onTapEventBtn() {
    if (!common()->isMainTutorialFinished()) return;
    if (_type == Type::OwnEvent) {
        dispatchEvent(GameEvent::moveSceneFromEventMap, SceneType::EventInfo);
        return;
    }
    const bool isKnownKind = _current.type >= Shop && _current.type <= Other;  // a newer server may send others
    if (!isKnownKind) return;
    const Value::Map target{{"tap_action", _current.tap_action},
                            {"event_id", _current.id_for_image},
                            {"description", _current.description},
                            {"link", _current.link},
                            {"picture", _current.popup_image_path}};
    dispatchEvent(GameEvent::onTapEventBanner, Value(target));
}
