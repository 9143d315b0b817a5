#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"
#include "Service/Shop/CoinService.h"
#include "engine/scene/Scene.h"

using namespace engine;

bool CSCoinCounts::init() {
    showCoinCounts();
    updateCounts();
    return true;
}

// Called when the screen has opened. The cover stays until the counts of coins are known.
void CSCoinCounts::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::ownedChanged, [this] { updateCounts(); });
    listen(GameEvent::onResume, [this](bool isMaintenance) {
        if (!isMaintenance) requestCountsIfUnknown();
    });
    listen(GameEvent::showPopupPurchasePlutium, [this] { requestCountsIfUnknown(); });
    updateCounts();
    const RefPtr<CSLoading> cover = _cover;
    _cover = nullptr;  // it is only needed once
    if (!coins()->isCoinCountCached())
        requestCounts(cover);
    else if (cover)
        cover->fadeAway();
}

void CSCoinCounts::requestCountsIfUnknown() {
    if (!coins()->isCoinCountCached()) requestCounts(nullptr);
}

void CSCoinCounts::requestCountsAgain() { requestCounts(CSLoading::create(scene())); }

// `cover` blocks the screen until the server has answered. Without one, the player can go on meanwhile.
void CSCoinCounts::requestCounts(RefPtr<CSLoading> cover) {
    coins()->getCoinAmountFromServer(_stage, [cover](Outcome) {
        if (cover) cover->fadeAway();
    });
}

// Writes a number on its plate, right-aligned. A long number is condensed, else it would cover the icon on its left.
// Some screens lack one of the texts.
void CSCoinCounts::showCount(const char* textName, const char* plateName, int count) {
    constexpr float gap = 4;
    auto* number = find<Text>(_layoutNode, textName);
    if (!number) return;
    Node* plate = need(_layoutNode, plateName);
    const float iconEnd = plate->position().x + need(plate, "icon")->boundingBox().right();
    const float numberEnd = number->position().x;  // the position of a right-aligned text is its end
    showAmount(number, count, numberEnd - iconEnd - gap);
}

void CSCoinCounts::showCoinCounts() {
    showCount("Text_01", "platinum", coins()->getPCoinCount());
    showCount("Text_02", "gold", coins()->getGCoinCount());
}

void CSCoinCounts::updateCounts() {
    showCount("Text_03", "tickets", player().ticket);
    if (!coins()->isCoinCountCached()) return;  // the texts keep the last known counts
    showCoinCounts();
    notify(onKnown);
}
