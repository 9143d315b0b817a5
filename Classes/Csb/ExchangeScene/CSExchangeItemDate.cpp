#include "Csb/ExchangeScene/CSExchangeItemDate.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSExchangeItemDate::init() {
    BaseCsb::init();
    need<Text>(getCsb(), "Text_01")->setText(_date);
    need<Text>(getCsb(), "Text_02")->setText(_type == Type::Reset ? "リセット" : "交換期限");
    playAnimation(_type == Type::Reset ? "01" : "02");
    return true;
}
