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
enum Kind { Shop, Notice, Event, Other };         // the column `type` of EventBannerEntity
}  // namespace

// A newer server may send other kinds.
static bool isKnownKind(int kind) { return kind >= Kind::Shop && kind <= Kind::Other; }

bool CSEventBanner::init() {
    BaseCsb::init();
    constexpr Color blue{27, 27, 178};
    Node* shadow = need(getCsb(), "banner/bnr_color");  // a second copy of the banner's picture
    shadow->setColor(blue);
    _banners = events()->getOpenBanners();                // updateBannerImage() shows them in turn
    addButton("//btn_eve", [this] { onTapEventBtn(); });  // the banner itself
    // Only visible on an event's board, from which it leads back to the usual board.
    addButton("//btn_nomal_map", [] { dispatchEvent(GameEvent::moveSceneFromEventMap, SceneType::Sugoroku); });
    return true;
}

void CSEventBanner::onExitTransitionDidStart() {
    unschedule(this, nextBannerTimer);
    BaseCsb::onExitTransitionDidStart();
}

// Banners that lead nowhere at present are skipped: those for the gacha of a past event and, while the player is on an
// event's board, those for events.
bool CSEventBanner::leadsSomewhere(const EventBannerEntity& banner) const {
    // Only the name of its picture tells that a banner is for an event's gacha.
    constexpr const char* eventGachaPicture = "bnm_g_e";
    const bool isEventGacha = banner.image_path.find(eventGachaPicture) != std::string::npos;
    // An event's gacha closes together with the event.
    if (isEventGacha && !events()->isLatestEventMapOpen()) return false;
    const bool isOnEventBoard = events()->getIsEventMapMode();
    return !(leadsToEvent(banner) && isOnEventBoard);
}

// The headers of the board and the rooms show all banners in turn, each for some seconds. If this returns false, the
// header stays without a banner.
bool CSEventBanner::updateBannerImage() {
    for (std::size_t tried = 0; tried < _banners.size(); ++tried) {
        const EventBannerEntity& banner = _banners[_nextBanner];
        _nextBanner = (_nextBanner + 1) % _banners.size();
        if (!leadsSomewhere(banner)) continue;
        _currentBanner = banner;
        updateBannerImage(banner.file());  // the overload that only sets the picture
        if (const char* animation = getInAnimation(banner)) playAnimation(animation);
        scheduleOnce(this, nextBannerTimer, banner.interval, [this] { updateBannerImage(); });
        return true;
    }
    return false;
}

void CSEventBanner::updateBannerImage(const std::string& picture) {
    need<Button>(getCsb(), "banner/btn_eve")->setPictures(picture, picture);
    need<Sprite>(getCsb(), "banner/bnr_color")->setPicture(picture);
}

static bool isEventOver(const EventBannerEntity& banner) {
    return leadsToEvent(banner) && !events()->isEventMapOpen(banner.id_for_image);
}

static constexpr const char *plainShop = "in_00", *plainNotice = "in_01";
static constexpr const char *withSoon = "in_04", *withOpen = "in_05", *withRewards = "in_06";

// The animation with which the banner appears. Most of them add a badge: the event begins soon, is open, or is over but
// still has rewards for the player. Null if only a newer version of the app knows the banner's state or type.
const char* CSEventBanner::getInAnimation(const EventBannerEntity& banner) const {
    if (banner.state == State::Soon) return withSoon;
    if (banner.state == State::Rewarding) return withRewards;
    if (banner.state != State::Running && banner.state != State::Ending) return nullptr;  // an unknown state
    switch (banner.type) {
    case Kind::Shop: return plainShop;
    case Kind::Notice: return plainNotice;
    case Kind::Event: return isEventOver(banner) ? withRewards : withOpen;  // the banner may outlast its event
    case Kind::Other: return withOpen;
    default: return nullptr;
    }
}

// Makes the banner appear, even after fadeOut(). On an event's own board, it tells the player's rank in this event, and
// has a button that leads back to the usual board.
void CSEventBanner::show() {
    stopFadingOut();
    if (_type == Type::OwnEvent) {
        constexpr const char* withRankAndWayBack = "in_03";
        playAnimation(withRankAndWayBack);
        showRank();
    } else {
        const char* animation = getInAnimation(_currentBanner);  // null if this app is too old for the banner
        playAnimation(animation ? animation : plainNotice);
    }
}

// The event is over, but a tap on the banner opens its page, where the player can still collect rewards.
void CSEventBanner::showEndedEvent(int eventId) {
    _currentBanner.type = Kind::Event;
    _currentBanner.state = State::Rewarding;
    _currentBanner.tap_action = static_cast<int>(BannerAction::Event);
    _currentBanner.id_for_image = eventId;
    updateBannerImage("banner_m/" + events()->getEventInfo(eventId).banner_image_small);
    show();
}

void CSEventBanner::stopFadingOut() {
    getCsb()->stopActionByTag(fadeTag);
    getButton("//btn_eve")->setEnabled(true);
    getCsb()->setVisible(true);
    getCsb()->setOpacity(255);
}

void CSEventBanner::hide() {
    if (_type == Type::Menu) getCsb()->setVisible(false);
}

void CSEventBanner::fadeOut() {
    getButton("//btn_eve")->setEnabled(false);
    getCsb()->run(sequence({engine::fadeOut(0.3f), call([this] { getCsb()->setVisible(false); })}), fadeTag);
}

void CSEventBanner::showRank() {
    const int eventId = events()->getPlayedEventId();
    const bool hasRanking = events()->kindOf(eventId).hasRanking;
    for (const char* partOfRank : {"banner/line", "banner/Text_04", "banner/Text_05"})
        need(getCsb(), partOfRank)->setVisible(hasRanking);
    if (!hasRanking) return;
    auto* rankText = need<Text>(getCsb(), "banner/Text_04");
    rankText->setText("---");  // until the server has answered
    auto onAnswered = [rankText](const EventService::RankingList& answer) {
        rankText->setText(PWUtils::StringUtil::commaFormat(answer.rank));
    };
    events()->getRank(eventId, whileAlive(this, onAnswered));
}

void CSEventBanner::onTapEventBtn() {
    if (!common()->isMainTutorialFinished()) return;  // the player must not leave the tutorial
    if (_type == Type::OwnEvent) {  // on an event's own board, the banner always leads to the event's page
        dispatchEvent(GameEvent::moveSceneFromEventMap, SceneType::EventInfo);
        return;
    }
    if (!isKnownKind(_currentBanner.type)) return;
    const Value::Map target{{"tap_action", _currentBanner.tap_action},
                            {"event_id", _currentBanner.id_for_image},  // despite its name, the event that opens
                            {"description", _currentBanner.description},
                            {"link", _currentBanner.link},
                            {"picture", _currentBanner.popup_image_path}};
    dispatchEvent(GameEvent::onTapEventBanner, Value(target));
}
