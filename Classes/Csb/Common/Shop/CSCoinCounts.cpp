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
    listen(GameEvent::updateCoinCount, [this] { refresh(); });
    listen(GameEvent::onResume, [this](bool isMaintenance) {
        if (!isMaintenance) askIfUnknown();
    });
    listen(GameEvent::showPopupPurchasePlutium, [this] { askIfUnknown(); });
    refresh();
    RefPtr<CSLoading> cover = std::exchange(_cover, nullptr);
    if (!coins()->isCoinCountCached()) return ask(cover);
    if (cover) cover->fadeAway();
}

void CSCoinCounts::askIfUnknown() {
    if (!coins()->isCoinCountCached()) ask(nullptr);
}

void CSCoinCounts::askAgain() { ask(CSLoading::create(scene())); }

void CSCoinCounts::ask(RefPtr<CSLoading> cover) {
    coins()->getCoinAmountFromServer(_stage, [cover](Outcome) {
        if (cover) cover->fadeAway();
    });
}

// A long count is set narrower, so that it does not cover the coin before it.
void CSCoinCounts::show(const char* text, const char* plate, int count) {
    constexpr float gap = 4;
    auto* label = find<Text>(_drawn, text);
    if (!label) return;
    Node* place = need(_drawn, plate);
    const float coinEnd = place->position().x + need(place, "icon")->boundingBox().right();
    showAmount(label, count, label->position().x - coinEnd - gap);
}

void CSCoinCounts::showCoins() {
    show("Text_01", "platinum", coins()->getPCoinCount());
    show("Text_02", "gold", coins()->getGCoinCount());
}

void CSCoinCounts::refresh() {
    show("Text_03", "tickets", player().ticket);
    if (!coins()->isCoinCountCached()) return;  // the last known counts stay
    showCoins();
    notify(onKnown);
}
