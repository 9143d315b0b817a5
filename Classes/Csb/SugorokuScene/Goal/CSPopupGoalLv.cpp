#include "Csb/SugorokuScene/Goal/CSPopupGoalLv.h"
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Csb/Common/Party/CSCharaRewardText.h"
#include "DataModel/Party/CharaDTO.h"
#include "GameEvents.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Game/DataUtil.h"
#include "Service/Shop/Goods.h"
#include "engine/base/Events.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/ListView.h"
#include <algorithm>

using namespace engine;
using ZutaUtils::DataUtil::getMOItem;

static std::string pictureOf(const TripRewardEntity& reward) {
    switch (reward.type) {
    case TripRewardEntity::Ticket: return Goods::of(GoodsCode::ticket).image;
    case TripRewardEntity::Money: return Goods::of(GoodsCode::money).image;
    case TripRewardEntity::Poster: return getMOItem(MakeOverItemType::Poster, reward.reward_value).poster.image;
    default: return "";  // a story keeps the layout's picture of a book
    }
}

static void showPicture(Node* line, const TripRewardEntity& reward) {
    constexpr float longerSide = 76;
    auto* picture = need<Sprite>(line, "picture");
    const std::string file = pictureOf(reward);
    if (!file.empty()) picture->setPicture(file);
    picture->setScale(longerSide / std::max(picture->size().width, picture->size().height));
}

static Node* makeCard(CharaType chara) {
    constexpr int placeInGrid = 0;
    auto* card = make<CSCharaPanel>(placeInGrid, chara, CSCharaPanel::State::Goal);
    card->setPosition({});  // undoes the position in a grid that init() has set
    card->updateLevelStr(game()->getPlayerCharaInfo(chara).trip_level);
    card->setTouchEnabled(false);
    return card;
}

static float addLines(ListView* list, const std::vector<TripRewardEntity>& rewards) {
    float height = 0;
    for (auto& reward : rewards) {
        auto* line = make<CSCharaRewardText>(reward, "Goal_popup_2_text.csb");
        showPicture(line->getCsb(), reward);
        line->loopAnimation("wait");
        height += line->size().height;
        list->append(line);
    }
    return height;
}

static void addDottedLine(Node* parent, float y) {
    loadSpriteSheet("popup.plist");
    auto* line = make<Sprite>("images/popup_dot_line.png");
    if (!line) return;
    line->setAnchor({0, 0.5f});
    line->setY(y);
    parent->addChild(line);
}

static void growDownwards(SimpleCsb* row, ListView* list, float amount) {
    list->setSize({list->size().width, list->size().height + amount});
    list->setY(list->position().y - amount);
    row->setSize({row->getSize().width, row->getSize().height + amount});
    row->getCsb()->setY(amount);  // y counts from the lower edge, so this keeps the content at the upper edge
}

// What a character gets for the levels that the trip has brought.
static Node* makeRow(CharaType chara, const std::vector<TripRewardEntity>& rewards) {
    constexpr float roomForDottedLine = 10;
    auto* row = make<SimpleCsb>("Goal_popup_2_remuneration.csb");
    Node* content = row->getCsb();
    need(content, "node_CS_change")->addChild(makeCard(chara));
    auto* list = need<ListView>(content, "ListView");
    list->setTouchEnabled(false);
    const float neededHeight = addLines(list, rewards);

    // Even if the rewards fit, the row grows a little, for the dotted line that separates it from the next one.
    const float growth = std::max(neededHeight - list->size().height, roomForDottedLine);
    growDownwards(row, list, growth);
    addDottedLine(content, /*y=*/-growth);  // at the new lower edge of the row
    return row;
}

// After a trip, lists what the characters get for new levels. A tap on the list leads on, as one anywhere else does.
bool CSPopupGoalLv::init() {
    BasePopup::init();
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    list->setScrollBar(Color{24, 47, 143, 128});
    list->setTouchFunction([list](Widget*, TouchPhase phase) {
        const bool isScrolling = list->touchStart().distance(list->touchLocation()) >= list->minDragDistance();
        if (phase == TouchPhase::Ended && !isScrolling) dispatchEvent(GameEvent::letGoalPopupPhaseProceed);
    });
    for (auto& [chara, rewards] : _rewards) list->append(makeRow(chara, rewards));
    return true;
}
