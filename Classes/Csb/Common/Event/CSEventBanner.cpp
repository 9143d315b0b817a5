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

static const std::string nextBanner = "updateBannerImage";
static constexpr int fading = 1;  // an action tag
static bool leadsToEvent(const EventBannerEntity& banner) {
    return BannerAction(banner.tap_action) == BannerAction::Event;
}

namespace {
enum State { Soon, Running, Rewarding, Ending };
enum Kind { Shop, Notice, Event, Other };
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
    unschedule(this, nextBanner);
    BaseCsb::onExitTransitionDidStart();
}

bool CSEventBanner::canShow(const EventBannerEntity& banner) const {
    bool isEventGacha = banner.image_path.find("bnm_g_e") != std::string::npos;
    if (isEventGacha && !events()->isLatestEventMapOpen()) return false;
    return !leadsToEvent(banner) || !events()->getIsEventMapMode();
}

bool CSEventBanner::updateBannerImage() {
    for (std::size_t tried = 0; tried < _banners.size(); ++tried) {
        const EventBannerEntity& banner = _banners[_next];
        _next = (_next + 1) % _banners.size();
        if (!canShow(banner)) continue;
        _current = banner;
        updateBannerImage("banner_m/" + banner.image_path + ".png");
        if (const char* animation = animationOf(banner)) playAnimation(animation);
        scheduleOnce(this, nextBanner, banner.interval, [this] { updateBannerImage(); });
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
    getCsb()->stopActionByTag(fading);
    getButton("//btn_eve")->setEnabled(true);
    getCsb()->setVisible(true);
    getCsb()->setOpacity(255);
    const char* ofRow = animationOf(_current);  // also reflects the badge that was just set
    playAnimation(_type == Type::OwnEvent ? "in_03" : ofRow ? ofRow : "in_01");
    if (_type == Type::OwnEvent) showRank();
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
    getCsb()->run(sequence({engine::fadeOut(0.3f), call([this] { getCsb()->setVisible(false); })}), fading);
}

void CSEventBanner::showRank() {
    int event = events()->getPlayedEventId();
    bool isRanked = events()->kindOf(event).hasRanking;
    for (const char* node : {"banner/line", "banner/Text_04", "banner/Text_05"})
        need(getCsb(), node)->setVisible(isRanked);
    if (!isRanked) return;
    auto* rank = need<Text>(getCsb(), "banner/Text_04");
    rank->setText("---");
    events()->getRank(event, whileAlive(this, [rank](const EventService::RankingList& own) {
                          rank->setText(PWUtils::StringUtil::commaFormat(own.rank));
                      }));
}

void CSEventBanner::onTapEventBtn() {
    if (!common()->isMainTutorialFinished()) return;
    if (_type == Type::OwnEvent) {
        dispatchEvent(GameEvent::moveSceneFromEventMap, SceneType::EventInfo);
        return;
    }
    if (_current.type < Shop || _current.type > Other) return;
    dispatchEvent(GameEvent::onTapEventBanner, Value(Value::Map{
                                                   {"tap_action", _current.tap_action},
                                                   {"event_id", _current.id_for_image},
                                                   {"description", _current.description},
                                                   {"link", _current.link},
                                                   {"picture", _current.popup_image_path},
                                               }));
}
