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
    default: return "";
    }
}

static void showPicture(Node* line, const TripRewardEntity& reward) {
    constexpr float maxSide = 84;
    auto* picture = need<Sprite>(line, "picture");
    const std::string file = pictureOf(reward);
    if (!file.empty()) picture->setPicture(file);  // otherwise the layout's picture of a book stays
    picture->setScale(maxSide / std::max(picture->size().width, picture->size().height));
}

static Node* makeCard(CharaType chara) {
    auto* card = make<CSCharaPanel>(0, chara, CSCharaPanel::State::Goal);
    card->setPosition({});
    card->updateLevelStr(game()->getPlayerCharaInfo(chara).trip_level);
    card->setTouchEnabled(false);
    return card;
}

// Adds a line for each reward. Returns their height.
static float addLines(ListView* list, const std::vector<TripRewardEntity>& rewards) {
    float height = 0;
    for (auto& reward : rewards) {
        auto* line = make<CSCharaRewardText>(reward, "Goal_popup_2_text.csb");
        showPicture(line->getCsb(), reward);
        line->playAnimation("wait", true);
        height += line->size().height;
        list->append(line);
    }
    return height;
}

// A traveller's card, beside it the rewards, and below both a dotted line.
static Node* makeRow(CharaType chara, const std::vector<TripRewardEntity>& rewards) {
    constexpr float minGrowth = 10;
    auto* row = make<SimpleCsb>("Goal_popup_2_remuneration.csb");
    need(row->getCsb(), "node_CS_change")->addChild(makeCard(chara));
    auto* list = need<ListView>(row->getCsb(), "ListView");
    list->setTouchEnabled(false);
    const float height = addLines(list, rewards);

    const float growth = std::max(minGrowth, height - list->size().height);
    list->setSize({list->size().width, list->size().height + growth});
    list->setY(list->position().y - growth);
    row->getCsb()->setY(growth);
    row->setSize({row->getSize().width, row->getSize().height + growth});

    loadSpriteSheet("popup.plist");
    if (auto* dottedLine = make<Sprite>("images/popup_dot_line.png")) {
        dottedLine->setAnchor({0, 0.5f});
        dottedLine->setY(-growth);
        row->getCsb()->addChild(dottedLine);
    }
    return row;
}

bool CSPopupGoalLv::init() {
    BasePopup::init();
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    list->setScrollBar(Color{24, 47, 143, 128});
    list->onTouch([list](Widget*, TouchPhase phase) {
        const bool isScrolling = list->touchStart().distance(list->touchLocation()) >= list->minDragDistance();
        if (phase == TouchPhase::Ended && !isScrolling) dispatchEvent(GameEvent::letGoalPopupPhaseProceed);
    });
    for (auto& [chara, rewards] : _rewards) list->append(makeRow(chara, rewards));
    return true;
}
