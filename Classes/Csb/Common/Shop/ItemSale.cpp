#include "Csb/Common/Shop/ItemSale.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/Game/DataUtil.h"
#include "Service/Shop/ShopService.h"

using namespace engine;

void askToSell(Node* scene, const MakeOverItemDTO& item, std::function<void(const MakeOverItemDTO& left)> sold) {
    auto* question = make<CSPopupSelect>("\nで売却しますか？");
    question->setSalePrice(item.getCommonMakeOverItemEntity().earnings);
    question->onTapYes = [scene, item, sold = std::move(sold)] {
        shop()->sell(item, [item, sold, busy = BusyScreen::cover(scene)](int) {
            sold(ZutaUtils::DataUtil::getMOItem(item.type, item.getCommonMakeOverItemEntity().id));
        });
    };
    openPopup(scene, question);
}
