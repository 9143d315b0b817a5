#include "Csb/AlbumScene/CSPopupRealClothesLock.h"
#include "Csb/ShopScene/CSShopCharaCom.h"

using namespace engine;

// Opens after a tap on a costume that is still locked.
bool CSPopupRealClothesLock::init() {
    BasePopup::init();
    auto* speaker = make<CSShopCharaCom>(need(getCsb(), "Goal_popup_BG/clipping/node_album_001_chara_com"),
                                         "album_001_chara_com.csb");
    addChild(speaker);
    speaker->setComment(_hint);
    speaker->setHintVisible(true);  // shows a padlock on the speech balloon
    speaker->show();
    return true;
}

void CSPopupRealClothesLock::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
