#include "Csb/ShopScene/CSCharaCoinAppeal.h"
#include "DataModel/CharaEntity.h"
#include "DataModel/ClothesEntity.h"
#include "DataModel/Rows.h"
#include "Element/Sugoroku/SGChara.h"
#include "Service/CoinService.h"
#include "Service/GachaService.h"
#include "Service/RoomService.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }

bool CSCharaCoinAppeal::init() {
    BaseCsb::init();
    addButton(0, getCsb(), "//btn_shop_5", [] { dispatchEvent("EVENT_CUSTOM_SHOW_POPUP_PURCHASE_PLUTIUM"); });
    auto prizes = game()->getGachaSvc()->getFurnitureIdList(_gacha.id);
    const int* prize = Draw::any(prizes);
    auto clothes = prize ? game()->getRoomSvc()->getClothesIds(*prize) : std::vector<int>();
    if (const int* worn = Draw::any(clothes)) addChara(*worn);
    return true;
}

// What somebody says who knows how few coins are missing; nothing when they are enough, or far from it.
static std::string appeal(const GachaBaseEntity& gacha, const CharaEntity& chara) {
    int near = game()->getRoomParam().purchase_coin_appeal_count;
    int once = game()->getCoinSvc()->getShares(gacha.coin).lacking;
    int ten = game()->getCoinSvc()->getShares(gacha.coin_10).lacking;
    using PWUtils::StringUtil::replaceWord;
    if (ten > 0 && ten <= near) return replaceWord(chara.gacha_10_appeal, "{count}", std::to_string(ten));
    if (once <= near) return replaceWord(chara.gacha_1_appeal, "{count}", std::to_string(once));
    return "";
}

void CSCharaCoinAppeal::addChara(int clothesId) {
    auto clothes = rowById<ClothesEntity>(clothesId);
    auto chara = clothes ? rowById<CharaEntity>(clothes->chara_id) : std::nullopt;
    if (!chara) return;
    auto* figure = make<SGChara>(static_cast<CharaType>(chara->id - 1), clothesId);
    figure->setFace(BaseChara::FaceType::Wait);
    figure->getCollision()->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) leave();
    });
    need(getCsb(), "all/chara_node")->addChild(figure);
    need<Text>(getCsb(), "all/shop_step_BGcom_2/Text_01")->setText(appeal(_gacha, *chara));
    _figure = figure;
    playAnimation("in");
}

void CSCharaCoinAppeal::leave() {
    if (std::exchange(_isLeaving, true)) return;
    auto left = [this] {
        RefPtr<Node> alive = this;
        if (_figure) _figure->removeFromParent();
        onLeft();
    };
    if (_figure)
        playAnimation("out", false, left);
    else
        left();
}
