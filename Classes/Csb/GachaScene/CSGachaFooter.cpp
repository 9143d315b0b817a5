#include "Csb/GachaScene/CSGachaFooter.h"
#include "Csb/Common/CSBtnReturn.h"
#include "Csb/Common/CSCoinCounts.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/GachaScene/GachaParts.h"
#include "DataModel/Rows.h"
#include "GameManager.h"

using namespace engine;

bool CSGachaFooter::init() {
    BaseCsb::init();
    addPart<CSBtnReturn>(this, need(getCsb(), "top/node_btn_Return"))->onTap = [this] { onReturn(); };

    // What can be had once a day, or goes up by steps, is not drawn again from here.
    auto gacha = rowById<GachaBaseEntity>(_draw.gachaId);
    Node *buttons = need(getCsb(), "btn_node"), *coins = need(getCsb(), "top/coin_node");
    bool canDrawAgain = gacha && gacha->type != 0 && _draw.kind != GachaDraw::Kind::Step;
    buttons->setVisible(canDrawAgain);
    coins->setVisible(canDrawAgain);
    if (!canDrawAgain) return true;

    addPart<BtnUseCoin>(this, need(buttons, "node_btn_gacha_1"), *gacha, GachaDraw::Kind::Single);
    addPart<BtnUseCoin>(this, need(buttons, "node_btn_gacha_2"), *gacha, GachaDraw::Kind::Ten);
    auto stage = _draw.items.size() == 1 ? ServerService::StageId::Gacha : ServerService::StageId::GachaTenResult;
    addChild(make<CSCoinCounts>(coins, stage));
    addButton(0, getCsb(), "//btn_buy", [] { dispatchEvent("EVENT_CUSTOM_SHOW_POPUP_PURCHASE_PLUTIUM"); });
    auto bonus = GameManager::getInstance()->getGachaSvc()->getGacha10BonusInfo(gacha->id);
    if (!bonus.empty() && bonus[0].target_count > 0)
        need(buttons, "node_bonus")->addChild(make<CSGacha10BonusBalloon>(bonus[0]));
    return true;
}
