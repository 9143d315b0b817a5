#include "Csb/EventSugorokuScene/CSEventItemReward.h"
#include "Element/Room/RMGimmickSample.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "SceneStackInfo.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Shop/ItemUtil.h"
#include "Service/Story/StoryInvokeService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

static bool isStory(const EventItemRewardDTO& reward) { return reward.reward.item_type == GoodsCode::story; }

// Shows a reward for which the player has just collected enough event items.
bool CSEventItemReward::init() {
    BaseCsb::init();
    showReward();
    auto* playStory = addButton("//btn_play", [this] { onTapStartStory(); });
    playStory->getButton()->setVisible(isStory(_reward));
    Node* giftBoxNotice = need(getCsb(), "node_text/where");
    giftBoxNotice->setVisible(!isStory(_reward));  // all other rewards are in the gift box
    _tapHint = addPart<CSIconTap>(this, need(getCsb(), "node_icon_tap"));
    need<Widget>(getCsb(), "collision_BG")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) onTapCollision();
    });
    return true;
}

// A reward that only newer versions of the app know has neither a picture nor a name.
void CSEventItemReward::showReward() {
    if (Node* picture = makeRewardPicture()) need(getCsb(), "item_node")->addChild(picture);
    const std::string name = getRewardName();
    if (name.empty()) return;
    const std::string text = PWUtils::StringUtil::fill(events()->getSharedTexts().earned_item_reward_text, {name});
    need<Text>(getCsb(), "node_text/Text_02")->setText(text);
}

static Node* makeSprite(const std::string& picture, float scale = 1) {
    Sprite* sprite = picture.empty() ? nullptr : make<Sprite>(picture);
    if (sprite) sprite->setScale(scale);
    return sprite;
}

static Node* makeSample(const FurnitureDTO& furniture, const Node* layoutNode) {
    if (!furniture.id) return nullptr;
    auto* sample = make<RMGimmickSample>(furniture, layoutNode->size(), RMGimmickSample::Gravity::Center);
    sample->setAnchor({0.5f, 0.5f});
    sample->setScale(layoutNode->scale());
    return sample;
}

static Node* makeWearer(const ClothesEntity& clothes) {
    if (!clothes.id) return nullptr;
    auto* wearer = make<SGChara>(charaOf(clothes.chara_id), clothes.id);
    wearer->adjustInEffect();
    return wearer;
}

Node* CSEventItemReward::makeRewardPicture() const {
    const std::string& code = _reward.reward.item_type;
    if (code == GoodsCode::furniture) return makeSample(_reward.furniture, need(getCsb(), "item_node/gimmick_IMG"));
    if (code == GoodsCode::wallpaper) return makeSprite(_reward.bg.image, /*scale=*/0.25f);
    if (code == GoodsCode::poster) return makeSprite(_reward.poster.image);
    if (code == GoodsCode::clothes) return makeWearer(_reward.clothes);
    if (isStory(_reward)) return makeSprite(_reward.reward.image_path);
    return makeSprite(ZutaUtils::ItemUtil::getItemImagePath(code));
}

std::string CSEventItemReward::getRewardName() const {
    const EventItemRewardEntity& reward = _reward.reward;
    if (isStory(_reward)) return events()->getEventStoryInfo(reward.param).value_or(EventStoryEntity()).title;
    const bool isKnown = reward.isRoomItemOrClothes() || !ZutaUtils::ItemUtil::getItemName(reward.item_type).empty();
    return isKnown ? ZutaUtils::DataUtil::getBonusItem(reward).displayName : "";
}

void CSEventItemReward::show() {
    constexpr int glitterFrame = 50, rewardFrame = 150;
    playAnimation("in", [this] { loopAnimation("wait"); });
    fireAfterFrameCount(glitterFrame, [] { sounds()->playEffect(Sound::shine); });
    fireAfterFrameCount(rewardFrame, [this] { playItemSE(); });
}

void CSEventItemReward::playItemSE() {
    if (_isItemSEPlayed) return;
    _isItemSEPlayed = true;
    sounds()->playEffect(Sound::reward);
}

// Called for a tap anywhere on the screen.
void CSEventItemReward::onTapCollision() {
    constexpr float secondsBetweenTaps = 0.1f;
    if (!_isTapEnabled) return;
    _isTapEnabled = false;
    scheduleOnce(this, "tapDisableInterval", secondsBetweenTaps, [this] { _isTapEnabled = true; });
    if (_stage == Stage::Appearing) {
        skipAnimation();
        _stage = Stage::Waiting;
    } else if (_stage == Stage::Waiting) {
        hide();
        _stage = Stage::Leaving;
    }
}

void CSEventItemReward::skipAnimation() {
    clearAllSpecificFrameEvents();  // cancels the sounds of the skipped animation
    playItemSE();
    loopAnimation("wait");
    _tapHint->show();
}

void CSEventItemReward::hide() {
    _tapHint->hide();
    leave("out", onHide);
}

// Afterwards, the story's scene returns to the event's board.
void CSEventItemReward::onTapStartStory() {
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event,
                                       {{StoryId, _reward.reward.param}, {EventId, _reward.reward.event_id}},
                                       SceneType::EventSugoroku);
    dispatchEvent(GameEvent::moveSceneFromEventMapReward, SceneType::Story);
}
