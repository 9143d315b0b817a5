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

// Without a picture of its own it stays the layout's book.
static void showPicture(Node* line, const TripRewardEntity& reward) {
    constexpr float side = 84;
    auto* picture = need<Sprite>(line, "picture");
    if (std::string file = pictureOf(reward); !file.empty()) picture->setPicture(file);
    picture->setScale(side / std::max(picture->size().width, picture->size().height));
}

// The traveller's card, and beside it a line for each reward.
static Node* blockOf(CharaType chara, const std::vector<TripRewardEntity>& rewards) {
    auto* block = make<SimpleCsb>("Goal_popup_2_remuneration.csb");
    auto* card = make<CSCharaPanel>(0, chara, CSCharaPanel::State::Goal);
    card->setPosition({});
    card->updateLevelStr(game()->getPlayerCharaInfo(chara).trip_level);
    card->setTouchEnabled(false);
    need(block->getCsb(), "node_CS_change")->addChild(card);

    auto* lines = need<ListView>(block->getCsb(), "ListView");
    lines->setTouchEnabled(false);
    float height = 0;
    for (auto& reward : rewards) {
        auto* line = make<CSCharaRewardText>(reward, "Goal_popup_2_text.csb");
        showPicture(line->getCsb(), reward);
        line->playAnimation("wait", true);
        height += line->size().height;
        lines->append(line);
    }
    constexpr float least = 10;
    float extra = std::max(least, height - lines->size().height);
    lines->setSize({lines->size().width, lines->size().height + extra});
    lines->setY(lines->position().y - extra);
    block->getCsb()->setY(extra);
    block->setSize({block->getSize().width, block->getSize().height + extra});

    loadSpriteSheet("popup.plist");
    if (auto* dots = make<Sprite>("images/popup_dot_line.png")) {
        dots->setAnchor({0, 0.5f});
        dots->setY(-extra);
        block->getCsb()->addChild(dots);
    }
    return block;
}

bool CSPopupGoalLv::init() {
    BasePopup::init();
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    list->setScrollBar(Color{24, 47, 143, 128});
    list->onTouch([list](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && list->touchStart().distance(list->touchLocation()) < list->dragStart())
            dispatchEvent(GameEvent::letGoalPopupPhaseProceed);
    });
    for (auto& [chara, rewards] : _rewards) list->append(blockOf(chara, rewards));
    return true;
}
