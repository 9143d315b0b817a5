#include "Csb/QuizeScene/RewardStage.h"
#include "Csb/Common/Board/CSMoney.h"
#include "Csb/QuizeScene/CSQuizeMoney.h"

using namespace engine;

// The story of a quiz or a fortune slip ends with a reward. If this is money, the header shows how much.
bool RewardStage::init() {
    BaseStoryCsb::init();
    constexpr int inFront = 1;
    Node* header = need(getCsb(), "header");
    header->setZ(inFront);
    addPart<CSMoney>(this, need(header, "node_money"));
    // Hidden until showEarnings().
    _earnings = addPart<CSQuizeMoney>(this, need(header, "node_Quize_money"));
    return true;
}

void RewardStage::showEarnings(int money, std::function<void()> onShown) {
    _earnings->updateValue(money);
    _earnings->playAnimation("in", [this, onShown = std::move(onShown)] {
        _frozenCounts.reset();  // from now on, the amount in the header includes the money that was won
        onShown();
    });
}
