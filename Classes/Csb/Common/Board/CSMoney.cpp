#include "Csb/Common/Board/CSMoney.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"

using namespace engine;

bool CSMoney::init() {
    BaseCsb::init();
    _shown = player().yen;
    updateYen();
    listen(GameEvent::ownedChanged, [this] { updateYen(); });
    return true;
}

void CSMoney::updateYen() {
    constexpr float room = 180;  // beside the coin
    std::int64_t yen = player().yen;
    for (const char* text : {"Text_01", "Text_02"}) showAmount(need<Text>(getCsb(), text), yen, room);
    if (yen > std::exchange(_shown, yen)) playAnimation("get");
}
