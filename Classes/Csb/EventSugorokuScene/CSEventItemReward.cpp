#include "Csb/EventSugorokuScene/CSEventItemReward.h"
#include "Csb/Common/CSMakeOverItem.h"
#include "DataModel/EventWordParamEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "SceneStackInfo.h"
#include "Service/EventService.h"
#include "Service/StoryInvokeService.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "Utils/ZutaUtils.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

static bool isStory(const EventItemRewardDTO& reward) { return reward.reward.item_type == "S"; }

bool CSEventItemReward::init() {
    BaseCsb::init();
    showPicture();
    auto words = rowById<EventWordParamEntity>(1).value_or(EventWordParamEntity());
    need<Text>(getCsb(), "node_text/Text_02")
        ->setText(PWUtils::StringUtil::fill(words.earned_item_reward_text, {getName()}));
    need(getCsb(), "//btn_play")->setVisible(isStory(_reward));
    _tapHint = addPart<CSIconTap>(this, need(getCsb(), "node_icon_tap"));
    need<Widget>(getCsb(), "collision_BG")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) onTapCollision();
    });
    return true;
}

void CSEventItemReward::showPicture() {
    auto* picture = need<Sprite>(getCsb(), "item_node/BG_IMG");
    picture->setVisible(isStory(_reward));
    if (isStory(_reward)) {
        picture->setPicture(_reward.reward.image_path);
        return;
    }
    auto* cell = make<CSMakeOverItem>();
    cell->initUIByType(_reward.reward.item_type, _reward.reward.param, _reward, _reward.clothes);
    cell->setTouchEnabled(false);
    need(getCsb(), "item_node")->addChild(cell);
}

std::string CSEventItemReward::getName() const {
    const std::string& code = _reward.reward.item_type;
    if (code == "C") return _reward.clothes.name;
    if (code == "F" || code == "B" || code == "P") return _reward.getCommonMakeOverItemEntity().name;
    if (!isStory(_reward)) return ZutaUtils::ItemUtil::getBonusText(code, _reward.reward.param, "", false);
    auto story = GameManager::getInstance()->getEventSvc()->getEventStoryInfo(_reward.reward.param);
    return story ? story->title : _reward.reward.episode_name;
}

void CSEventItemReward::show() {
    playAnimation("in", false, [this] { showWait(); });
    fireAfterFrameCount(
        50, [] { SoundManager::getInstance()->playEffect("d0ab912c3d1ec431e223644517892164689aeceb.png"); });
    fireAfterFrameCount(150, [this] { playItemSE(); });
}

void CSEventItemReward::playItemSE() {
    if (!std::exchange(_isItemHeard, true))
        SoundManager::getInstance()->playEffect("fecb0975adfd756216e3502666e39d77242b9f7c.png");
}

void CSEventItemReward::showWait() {
    playAnimation("wait", true);
    _tapHint->show();
    addButton(0, getCsb(), "//btn_play", [this] { onTapStartStory(); });
}

void CSEventItemReward::onTapCollision() {
    if (!std::exchange(_isReady, false)) return;
    scheduleOnce(
        this, "tapDisableInterval", [this] { _isReady = true; }, 0.1f);
    if (_stage == Stage::Appearing) {
        clearAllSpecificFrameEvents();
        playItemSE();
        showWait();
        _stage = Stage::Waiting;
    } else if (_stage == Stage::Waiting) {
        hide();
        _stage = Stage::Leaving;
    }
}

void CSEventItemReward::hide() {
    _tapHint->hide();
    playAnimation("out", false, [this] {
        RefPtr<Node> alive = this;
        if (onHide) onHide();
        removeFromParent();
    });
}

void CSEventItemReward::onTapStartStory() {
    using enum StorySceneOrigin::ParamType;
    GameManager::getInstance()->getStoryInvokeSvc()->setStorySceneOriginInfo(
        StorySceneOrigin::StoryType::Event, {{StoryId, _reward.reward.param}, {EventId, _reward.reward.event_id}},
        SceneType::EventSugoroku);
    dispatchEvent("EVENT_CUSTOM_MOVE_SCENE_FROM_EVENT_MAP_REWARD", Value(static_cast<int>(SceneType::Story)));
}
