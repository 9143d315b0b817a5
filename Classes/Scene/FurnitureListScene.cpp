#include "Scene/FurnitureListScene.h"
#include "Csb/Common/CSLoading.h"
#include "Csb/Common/CSPopupSelect.h"
#include "Csb/InteriorScene/CSPopupInterior.h"
#include "GameManager.h"
#include "Scene/RoomScene.h"
#include "SceneManager.h"
#include "Service/CommonService.h"
#include "Service/RoomService.h"
#include "Service/ShopService.h"
#include "Utils/ZutaUtils.h"

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }
using RoomStart = RoomScene::StartType;
static constexpr auto white = TransitionPW::Type::White;

static const SceneManager::Builder furnitureList(SceneType::FurnitureList, 0,
                                                 [](const SceneStackInfo&) { return make<FurnitureListScene>(); });

void FurnitureListScene::initUI() {
    SceneWick::initUI();
    _list = make<CSInteriorScene>();
    _list->onTapBackBtn = [this] {
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Room, white, RoomStart::Ordinary));
    };
    _list->onSelect = [this](const MakeOverItemDTO& item) { showMakeOverItemPopup(item); };
    addChild(_list);
}

void FurnitureListScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    game()->getCommonSvc()->setCurrScreenName("FurnitureListScene");
}

void FurnitureListScene::showMakeOverItemPopup(const MakeOverItemDTO& item) {
    auto* popup = make<CSPopupInterior>(item);
    popup->setExpansiondButtonVisible(true);
    popup->onDecide = [this, item] { place(item); };
    popup->onTapSell = [this, item, popup] { askToSell(item, popup); };
    addChild(popup, 1);
    popup->show();
}

void FurnitureListScene::place(const MakeOverItemDTO& item) {
    if (item.type == MakeOverItemType::Bg)
        game()->getRoomSvc()->changeBg(game()->_playerEntity.current_room_id, item.bg.id);
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Room, white, RoomStart::PlacementWithItem, item));
}

void FurnitureListScene::askToSell(const MakeOverItemDTO& item, CSPopupInterior* popup) {
    auto* question = make<CSPopupSelect>("\\nで売却しますか？");
    question->setSalePrice(item.getCommonMakeOverItemEntity().earnings);
    question->onTapYes = [this, item, popup = RefPtr(popup)] {
        game()->getShopSvc()->sell(item, [this, item, popup, busy = BusyScreen::cover(this)](int) {
            auto left = ZutaUtils::DataUtil::getMOItem(item.type, item.getCommonMakeOverItemEntity().id);
            popup->updateDTO(left);
            _list->updateListViewByDto(left);
        });
    };
    addChild(question, 2);
    question->show();
}
