#include "Csb/SugorokuScene/SquareEffect/CSSquareCutin.h"
#include "Csb/Common/CSBtnCamera.h"
#include "Csb/Common/CSPopupShare.h"
#include "Csb/Common/CharaLooks.h"
#include "Csb/Common/OutlineGuideChara.h"
#include "DataModel/EventCommonParamEntity.h"
#include "DataModel/EventWordParamEntity.h"
#include "DataModel/LuckySquareEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/EventService.h"
#include "Service/SugorokuService.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Touch.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

using namespace engine;

static SugorokuService* rules() { return GameManager::getInstance()->getSugorokuSvc(); }

bool CSSquareCutin::init() {
    BaseCsb::init();
    _background = make<SimpleCsb>("BG_arrow.csb");
    addChild(_background, -1);
    _comment = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_comment"), "eve_comment.csb");
    _picture = addPart<SimpleCsb>(this, need(getCsb(), "node_eve_img"), "eve_img.csb");
    _picture->getCsb()->setVisible(false);
    addPart<CSBtnCamera>(this, need(_picture->getCsb(), "//node_btn_camera"))->onTap = [this] {
        auto* popup = make<CSPopupShare>();
        addChild(popup, topmost);
        popup->show();
    };

    constexpr const char* positions[] = {"position_01", "position_03", "position_02", "position_01",
                                         "position_03", "position_02", "position_01", "position_03"};
    playAnimation(positions[static_cast<int>(_type)]);
    if (_type == SquareType::Dice || _type == SquareType::EventVideo) {
        _leader = make<OutlineGuideChara>(static_cast<int>(rules()->getLeadCharaType()) + 1);
        need(getCsb(), "node_eve_chara")->addChild(_leader);
    }
    return true;
}

bool CSSquareCutin::hasPicture() const {
    return _type == SquareType::LuckyDrawn || _type == SquareType::CharaMystery || _type == SquareType::EventItemDrawn;
}

void CSSquareCutin::setText(const std::string& text, const char* icon) {
    need<Text>(_comment->getCsb(), "comBG_01/Text_01")->setText(text);
    for (const char* name : {"img1", "img2", "img3", "eve_item"})
        need(_comment->getCsb(), std::string("comBG_01/") + name)->setVisible(name == std::string(icon));
}

void CSSquareCutin::setPicture(const std::string& picture) {
    need<Sprite>(_picture->getCsb(), "clipping/comBG/IMG")->setPicture(picture);
}

void CSSquareCutin::updateLuckyUI(int amount) {
    LuckySquareEntity luck = rules()->getLuckySquareInfo(0);
    setText(PWUtils::StringUtil::fill(luck.text, {std::to_string(amount)}), "img1");
    GameManager::getInstance()->increaseYen(amount, true);
}

void CSSquareCutin::updateLuckyUI() {
    LuckySquareEntity luck = rules()->getLuckySquareInfo(1);
    setText(PWUtils::StringUtil::fill(luck.text, {std::to_string(luck.earnings)}), "img1");
    setPicture(luck.image_path);
    GameManager::getInstance()->increaseYen(luck.earnings, true);
}

void CSSquareCutin::updateMysteryUI(const MysterySquareEntity& effect, GimmickGID square) {
    setText(effect.text, "img3");
    int shown = square == GimmickGID::Mystery ? 7 : static_cast<int>(square) - 11;
    for (auto& icon : need(_comment->getCsb(), "comBG_01/img3")->children())
        icon->setVisible(icon->name() == "img_0" + std::to_string(shown));
    if (_type == SquareType::CharaMystery) setPicture(effect.image_path);
}

void CSSquareCutin::updateDiceUI(const CommonDiceSquareEntity& found) {
    const std::string* phrases[] = {&found.phrase_qzo,  &found.phrase_vusk, &found.phrase_mipt,
                                    &found.phrase_gwob, &found.phrase_veft, &found.phrase_wemb};
    setText(*phrases[static_cast<int>(rules()->getLeadCharaType())], "img2");
}

// ---- Event items ----

int CSSquareCutin::showItems(const std::string& text, int base, bool withBonus) {
    auto* events = GameManager::getInstance()->getEventSvc();
    EventBaseEntity event = events->getEventInfo(_eventId);
    int count = events->getBaseEarnings(_eventId, base), bonus = withBonus ? events->getBonusEarnings(count) : 0;
    std::string told = std::to_string(count) + event.counter_suffix;
    if (bonus > 0) told += "（+" + std::to_string(bonus) + event.counter_suffix + "）";
    setText(PWUtils::StringUtil::replaceWord(text, "%d", told), "eve_item");
    need<Sprite>(_comment->getCsb(), "comBG_01/eve_item")->setPicture(event.event_item_image);
    return bonus;
}

void CSSquareCutin::giveItems(const std::string& text, int base, bool withBonus) {
    auto* events = GameManager::getInstance()->getEventSvc();
    int bonus = showItems(text, base, withBonus);
    if (events->isEventMaintenance())
        dispatchEvent("EVENT_CUSTOM_MOVE_TO_EVENT_MAINTENANCE_SCENE");
    else
        events->addItemCount(_eventId, events->getBaseEarnings(_eventId, base), bonus);
}

// As event_square has them.
enum EventItemSquareType { Given, Drawn, Video };

void CSSquareCutin::updateItemUI(int base) { giveItems(rules()->getEventItemSquareInfo(_eventId, Given).text, base); }

void CSSquareCutin::updateItemUI() {
    EventSquareEntity found = rules()->getEventItemSquareInfo(_eventId, Drawn);
    giveItems(found.text, found.earnings);
    setPicture(found.image_path);
}

// "{item_name}を{item_count}" with the event's own name, and a place for the number.
static std::string withItemName(const std::string& text, int eventId) {
    std::string name = GameManager::getInstance()->getEventSvc()->getEventInfo(eventId).eve_item_name;
    return PWUtils::StringUtil::replaceWord(PWUtils::StringUtil::replaceWord(text, "{item_name}", name), "{item_count}",
                                            "%d");
}

void CSSquareCutin::updateRoundRewardUI(int base) {
    auto words = rowById<EventWordParamEntity>(1).value_or(EventWordParamEntity());
    int rounds = GameManager::getInstance()->getEventSvc()->getPlayerEventInfo(_eventId).round_count;
    giveItems(PWUtils::StringUtil::replaceWord(withItemName(words.round_reward_text_with_item_name, _eventId),
                                               "{round_count}", std::to_string(rounds)),
              base);
}

static bool isVideoRaised() {
    return rowById<EventCommonParamEntity>(1)
        .value_or(EventCommonParamEntity())
        .give_event_furniture_bonus_in_video_square;
}

void CSSquareCutin::updateVideoRewardUI(int base) {
    giveItems(rules()->getEventItemSquareInfo(_eventId, Video).text, base, isVideoRaised());
}

void CSSquareCutin::updateEventVideoUI(int base, std::function<void()> play) {
    auto lines = charaLines(static_cast<int>(rules()->getLeadCharaType()) + 1);
    showItems(withItemName(lines.video_square_event_item_comment, _eventId), base, isVideoRaised());
    for (const char* name : {"comBG_01/btn_mov", "comBG_01/btn_cancel"}) {
        auto* button = need<Button>(_comment->getCsb(), name);
        button->setVisible(true);
        button->setEnabled(true);
    }
    _comment->addButton(0, _comment->getCsb(), "//btn_mov", std::move(play));
    _comment->addButton(1, _comment->getCsb(), "//btn_cancel", [this] { hide(); });
}

void CSSquareCutin::show() {
    SoundManager::getInstance()->playEffect("c56bd990cc68cb615857cb6f88519939d4e4a08c.png");
    _background->playAnimation("in");
    _comment->playAnimation("in", false, [this] {
        _comment->playAnimation("wait", true);
        if (_type == SquareType::EventVideo) return;
        auto touches = std::make_unique<TouchListener>();
        touches->swallows = true;
        touches->began = [this](Touch&) {
            hide();
            return true;
        };
        setTouchListener(std::move(touches));
    });
    if (hasPicture()) {
        _picture->getCsb()->setVisible(true);
        _picture->playAnimation("in", false, [this] { _picture->playAnimation("wait", true); });
    }
    if (_leader) {
        auto lines = charaLines(static_cast<int>(rules()->getLeadCharaType()) + 1);
        SoundManager::getInstance()->playVoice(_type == SquareType::Dice ? lines.voice_dice_recover_event
                                                                         : lines.voice_video_square_reward);
        _leader->show();
    }
}

void CSSquareCutin::hide() {
    if (!std::exchange(_isShown, false)) return;
    SoundManager::getInstance()->playEffect("74fed96f9518546e24291da7c29f43d41fc2e202.png");
    _comment->playAnimation("out", false, [this] {
        if (onHide) onHide();
    });
    _background->playAnimation("out");
    if (hasPicture()) _picture->playAnimation("out");
    if (_leader) _leader->hide();
    scheduleOnce(
        this, "removeDelay", [this] { removeFromParent(); }, 1);
}
