#include "Csb/Common/Shop/ItemSale.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/Shop/ShopService.h"

using namespace engine;

void askToSell(Node* scene, const MakeOverItemDTO& item, std::function<void()> sold) {
    auto* question = make<CSPopupSelect>("\nで売却しますか？");
    question->setSalePrice(shop()->getEarnings(item));
    question->onTapYes = [=] { shop()->sell(item, [sold, busy = BusyScreen::cover(scene)](int) { notify(sold); }); };
    openPopup(scene, question);
}
