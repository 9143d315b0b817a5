#include "Csb/Common/Shop/CSCoinCounts.h"
#include "Csb/Common/Game/CSLoading.h"
#include "Csb/Common/Game/CSLoadingCircle.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Shop/CoinService.h"
#include "Utils/StringUtil.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::commaFormat;

bool CSCoinCounts::init() {
    write("Text_01", "---");
    write("Text_02", "---");
    refresh();
    return true;
}

void CSCoinCounts::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { refresh(); });
    refresh();
    if (coins()->isCoinCountCached()) return;
    switch (_cover) {
    case Cover::Screen: return ask(CSLoading::create(parent()));
    case Cover::Circle: return ask(CSLoadingCircle::create(parent()));
    case Cover::None: return ask(nullptr);
    }
}

void CSCoinCounts::askAgain() {
    auto* cover = CSLoading::create(scene());
    cover->playAnimation("loading", false, whileAlive(this, [this, cover] { ask(cover); }));
}

// Requests the coin counts. `cover` is removed by the answer, and also when the request fails.
void CSCoinCounts::ask(RefPtr<Node> cover) {
    coins()->getCoinAmountFromServer(_stage, [cover](int, int) {
        if (cover) cover->removeFromParent();
    });
}

void CSCoinCounts::write(const char* text, const std::string& count) {
    if (auto* label = find<Text>(_drawn, text)) label->setText(count);
}

void CSCoinCounts::refresh() {
    write("Text_03", commaFormat(player().ticket));
    if (!coins()->isCoinCountCached()) return;
    write("Text_01", commaFormat(coins()->getPCoinCount()));
    write("Text_02", commaFormat(coins()->getGCoinCount()));
    notify(onKnown);
}
