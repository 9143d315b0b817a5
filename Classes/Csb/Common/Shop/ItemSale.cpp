#include "Csb/Common/Shop/ItemSale.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/Shop/ShopService.h"

using namespace engine;

static void sellItem(Node* scene, const MakeOverItemDTO& item, const std::function<void()>& sold) {
    auto busy = BusyScreen::cover(scene);
    shop()->sell(item, [sold, busy](Outcome outcome) {
        if (outcome == Outcome::Done) notify(sold);
    });
}

void askToSell(Node* scene, const MakeOverItemDTO& item, std::function<void()> sold) {
    auto* question = make<CSPopupSelect>("\nで売却しますか？");  // "Sell for ...?": the badge above shows the price
    question->setSalePrice(shop()->getResalePrice(item));
    question->onTapYes = [scene, item, sold] { sellItem(scene, item, sold); };
    openPopup(scene, question);
}
