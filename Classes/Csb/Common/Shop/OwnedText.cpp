#include "Csb/Common/Shop/OwnedText.h"
#include "GameEvents.h"
#include "Module/UI/AmountText.h"

void showOwnedCount(engine::Text* text, const Goods& goods) {
    auto show = [text, &goods] { showPlainAmount(text, goods.getOwnedCount()); };
    show();
    text->listen(GameEvent::ownedChanged, show);
}
