#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"
#include "Service/Shop/CoinService.h"
#include "engine/scene/Scene.h"

using namespace engine;

bool CSCoinCounts::init() {
    showCoins();
    refresh();
    return true;
}

void CSCoinCounts::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::ownedChanged, [this] { refresh(); });
    listen(GameEvent::onResume, [this](bool isMaintenance) {
        if (!isMaintenance) requestIfUnknown();
    });
    listen(GameEvent::showPopupPurchasePlutium, [this] { requestIfUnknown(); });
    refresh();
    const RefPtr<CSLoading> cover = _cover;
    _cover = nullptr;
    if (!coins()->isCoinCountCached())
        request(cover);
    else if (cover)
        cover->fadeAway();
}

void CSCoinCounts::requestIfUnknown() {
    if (!coins()->isCoinCountCached()) request(nullptr);
}

void CSCoinCounts::requestAgain() { request(CSLoading::create(scene())); }

// Without a `cover`, the player can go on meanwhile.
void CSCoinCounts::request(RefPtr<CSLoading> cover) {
    coins()->getCoinAmountFromServer(_stage, [cover](Outcome) {
        if (cover) cover->fadeAway();
    });
}

// A long number is condensed, so that it does not cover the icon before it. Some screens lack one of the texts.
void CSCoinCounts::showCount(const char* text, const char* plate, int count) {
    constexpr float gap = 4;
    auto* number = find<Text>(_drawn, text);
    if (!number) return;
    Node* plateNode = need(_drawn, plate);
    const float iconEnd = plateNode->position().x + need(plateNode, "icon")->boundingBox().right();
    const float numberEnd = number->position().x;  // as it is aligned to the right
    showAmount(number, count, numberEnd - iconEnd - gap);
}

void CSCoinCounts::showCoins() {
    showCount("Text_01", "platinum", coins()->getPCoinCount());
    showCount("Text_02", "gold", coins()->getGCoinCount());
}

void CSCoinCounts::refresh() {
    showCount("Text_03", "tickets", player().ticket);
    if (!coins()->isCoinCountCached()) return;  // the last known counts stay
    showCoins();
    notify(onKnown);
}
