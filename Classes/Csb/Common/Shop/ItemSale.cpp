#include "Csb/Common/Shop/ItemSale.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/Shop/ShopService.h"

using namespace engine;

// Asks whether to sell one copy of the item. If the player agrees, the server pays for it.
void askToSell(Node* scene, const MakeOverItemDTO& item, std::function<void()> sold) {
    auto* question = make<CSPopupSelect>("\nで売却しますか？");  // "Sell for ...?": the badge above shows the price
    question->setSalePrice(shop()->getEarnings(item));
    question->onTapYes = [scene, item, sold] {
        // `busy` blocks the screen for as long as the callback exists.
        auto answered = [sold, busy = BusyScreen::cover(scene)](Outcome outcome) {
            if (outcome == Outcome::Done) notify(sold);
        };
        shop()->sell(item, answered);
    };
    openPopup(scene, question);
}
