#include "Csb/Common/Board/CSMoney.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"

using namespace engine;

bool CSMoney::init() {
    BaseCsb::init();
    _shownYen = player().yen;  // so that it does not bounce yet
    updateYen();
    listen(GameEvent::ownedChanged, [this] { updateYen(); });
    return true;
}

void CSMoney::updateYen() {
    constexpr float maxWidth = 180;  // beside the picture of a coin
    const std::int64_t yen = player().yen;
    for (const char* text : {"Text_01", "Text_02"}) showAmount(need<Text>(getCsb(), text), yen, maxWidth);
    const bool hasGrown = yen > _shownYen;
    _shownYen = yen;
    if (hasGrown) playAnimation("get");
}
