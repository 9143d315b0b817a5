#include "Csb/Common/CSCoinCounts.h"
#include "Csb/Common/CSLoading.h"
#include "GameManager.h"
#include "Service/CoinService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::commaFormat;

static CoinService* coins() { return GameManager::getInstance()->getCoinSvc(); }

bool CSCoinCounts::init() {
    write("Text_01", "---");
    write("Text_02", "---");
    refresh();
    return true;
}

void CSCoinCounts::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_COIN_COUNT", [this](void*) { refresh(); });
    refresh();
    if (coins()->isCoinCountCached()) return;
    RefPtr<CSLoading> loading = CSLoading::create(parent());  // a failed request removes it too
    coins()->getCoinAmountFromServer(_stage, [loading](int, int) { loading->removeFromParent(); });
}

void CSCoinCounts::write(const char* text, const std::string& count) {
    if (auto* label = find<Text>(_drawn, text)) label->setText(count);
}

void CSCoinCounts::refresh() {
    write("Text_03", commaFormat(GameManager::getInstance()->_playerEntity.ticket));
    if (!coins()->isCoinCountCached()) return;
    write("Text_01", commaFormat(coins()->getPCoinCount()));
    write("Text_02", commaFormat(coins()->getGCoinCount()));
    if (auto run = onKnown) run();
}
