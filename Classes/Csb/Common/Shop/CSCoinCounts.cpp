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

// Only the server knows how many coins the player has. As long as it has not answered, the game asks again when the
// player returns to the app or wants to buy coins.
void CSCoinCounts::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::ownedChanged, [this] { updateCounts(); });
    listen(GameEvent::onResume, [this](bool isMaintenance) {
        if (!isMaintenance) requestCountsIfUnknown();
    });
    listen(GameEvent::openCoinShop, [this] { requestCountsIfUnknown(); });
    updateCounts();
    removeCoverWhenCountsKnown();  // some screens stay covered until then
}

// Some screens open behind a cover, as the player should not see them without the counts.
void CSCoinCounts::removeCoverWhenCountsKnown() {
    const RefPtr<CSLoading> cover = _cover;
    _cover = nullptr;  // the screen is covered only once
    if (!coins()->isCoinCountCached())
        requestCounts(cover);  // removes the cover when the server has answered
    else if (cover)
        cover->fadeAway();
}

void CSCoinCounts::requestCountsIfUnknown() {
    if (!coins()->isCoinCountCached()) requestCounts(nullptr);
}

void CSCoinCounts::coverScreenAndRequestCounts() { requestCounts(CSLoading::create(scene())); }

void CSCoinCounts::requestCounts(RefPtr<CSLoading> cover) {
    coins()->getCoinAmountFromServer(_stage, [cover](Outcome) {
        if (cover) cover->fadeAway();
    });
}

// The number gets narrower if it would cover the icon on its left.
void CSCoinCounts::showCount(const char* textName, const char* plateName, int count) {
    constexpr float gap = 4;
    auto* number = find<Text>(_layoutNode, textName);
    if (!number) return;  // not every screen shows both kinds of coins
    Node* plate = need(_layoutNode, plateName);
    const float iconEnd = plate->position().x + need(plate, "icon")->boundingBox().right();
    const float numberEnd = number->position().x;  // the position of a right-aligned text is its end
    const float maxWidth = numberEnd - iconEnd - gap;
    showAmount(number, count, maxWidth);
}

void CSCoinCounts::showCoinCounts() {
    showCount("Text_01", "platinum", coins()->getPCoinCount());
    showCount("Text_02", "gold", coins()->getGCoinCount());
}

void CSCoinCounts::updateCounts() {
    showCount("Text_03", "tickets", player().ticket);
    if (!coins()->isCoinCountCached()) return;  // the texts keep the last known counts
    showCoinCounts();
    notify(onCountsKnown);
}
