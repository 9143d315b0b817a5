#include "Csb/Common/Board/CSMoney.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"

using namespace engine;

bool CSMoney::init() {
    BaseCsb::init();
    _shownYen = player().yen;  // else updateYen() would play the animation for a gain
    updateYen();
    listen(GameEvent::ownedChanged, [this] { updateYen(); });
    return true;
}

void CSMoney::updateYen() {
    constexpr float maxWidth = 180;  // the space beside the coin
    const std::int64_t yen = player().yen;
    for (const char* text : {"Text_01", "Text_02"})  // the number and its shadow
        showAmount(need<Text>(getCsb(), text), yen, maxWidth);
    const bool hasGrown = yen > _shownYen;
    _shownYen = yen;
    if (hasGrown) playAnimation("get");
}
