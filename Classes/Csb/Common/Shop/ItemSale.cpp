#include "Csb/Common/Shop/ItemSale.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/Shop/ShopService.h"

using namespace engine;

// Asks whether to sell one copy of the item. If the player agrees, the server is asked to pay for it. `sold` is called
// when the server has done so.
void askToSell(Node* scene, const MakeOverItemDTO& item, std::function<void()> sold) {
    auto* question = make<CSPopupSelect>("\nで売却しますか？");  // "Sell for ...?": the badge above shows the price
    question->setSalePrice(shop()->getEarnings(item));
    auto sell = [scene, item, sold] {
        // `busy` blocks all touches until the server has answered, and this callback is deleted.
        auto answered = [sold, busy = BusyScreen::cover(scene)](Outcome outcome) {
            if (outcome == Outcome::Done) notify(sold);
        };
        shop()->sell(item, answered);
    };
    question->onTapYes = sell;
    openPopup(scene, question);
}
