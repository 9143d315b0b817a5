#include "Csb/RoomSelectScene/CSPopupRoomSelectUnReleased.h"
#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"
#include "Csb/ShopScene/CSShopCharaCom.h"

using namespace engine;

bool CSPopupRoomSelectUnReleased::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    addPart<CSRoomSelectListItem>(this, need(window, "clipping/node_extension_room"), true)->updateViewByDto(_room);
    auto* keeper = addPart<CSShopCharaCom>(this, need(window, "node_shop_chara_com"));
    keeper->setComment(_room.unlock_hint);
    keeper->setHintVisible(true);
    keeper->show();
    return true;
}
