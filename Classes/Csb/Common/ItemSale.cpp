#include "Csb/Common/ItemSale.h"
#include "Csb/Common/BusyScreen.h"
#include "Csb/Common/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/DataUtil.h"
#include "Service/ShopService.h"

using namespace engine;

void askToSell(Node* scene, const MakeOverItemDTO& item, std::function<void(const MakeOverItemDTO& left)> sold) {
    auto* question = make<CSPopupSelect>("\nで売却しますか？");
    question->setSalePrice(item.getCommonMakeOverItemEntity().earnings);
    question->onTapYes = [scene, item, sold = std::move(sold)] {
        GameManager::getInstance()->getShopSvc()->sell(item, [item, sold, busy = BusyScreen::cover(scene)](int) {
            sold(ZutaUtils::DataUtil::getMOItem(item.type, item.getCommonMakeOverItemEntity().id));
        });
    };
    openPopup(scene, question);
}
