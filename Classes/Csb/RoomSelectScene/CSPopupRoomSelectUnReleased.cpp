#include "Csb/RoomSelectScene/CSPopupRoomSelectUnReleased.h"
#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"
#include "Csb/ShopScene/CSShopCharaCom.h"

using namespace engine;

// The player cannot buy this room yet. Below its door, the shopkeeper says how it becomes available.
bool CSPopupRoomSelectUnReleased::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* door = addPart<CSRoomSelectListItem>(this, need(window, "clipping/node_extension_room"),
                                               /*isDisplayOnly=*/true);
    door->updateViewByDto(_room);
    auto* shopkeeper = addPart<CSShopCharaCom>(this, need(window, "node_shop_chara_com"));
    shopkeeper->setComment(_room.unlock_hint);
    shopkeeper->setHintVisible(true);  // adds the label "hint" to the balloon
    shopkeeper->show();
    return true;
}
