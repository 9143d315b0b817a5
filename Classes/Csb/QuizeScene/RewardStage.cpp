#include "Csb/QuizeScene/RewardStage.h"
#include "Csb/Common/Board/CSMoney.h"
#include "Csb/QuizeScene/CSQuizeMoney.h"

using namespace engine;

bool RewardStage::init() {
    BaseStoryCsb::init();
    Node* header = need(getCsb(), "header");
    header->setZ(1);
    addPart<CSMoney>(this, need(header, "node_money"));
    _earnings = addPart<CSQuizeMoney>(this, need(header, "node_Quize_money"));
    return true;
}

void RewardStage::showEarnings(int money, std::function<void()> shown) {
    _earnings->updateValue(money);
    _earnings->playAnimation("in", false, [this, shown = std::move(shown)] {
        _heldCounts.reset();
        shown();
    });
}
