#include "Csb/ShopScene/CSCharaCoinAppeal.h"
#include "DataModel/Party/OutfitDTO.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameEvents.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/GachaService.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSCharaCoinAppeal::init() {
    BaseCsb::init();
    addButton("//btn_shop_5", [] { dispatchEvent(GameEvent::showPopupPurchasePlutium); });
    auto prizes = gachas()->getFurnitureIdList(_gacha.id, true);
    const int* prize = Draw::any(prizes);
    auto clothes = prize ? rooms()->getClothesIds(*prize) : std::vector<int>();
    if (const int* worn = Draw::any(clothes)) addChara(*worn);
    return true;
}

// The character's remark on how few coins are missing for a draw; "" when too many are missing.
static std::string appeal(const GachaBaseEntity& gacha, const CharaEntity& chara) {
    int near = game()->getRoomParam().purchase_coin_appeal_count;
    int once = coins()->getShares(gacha.coin).lacking;
    int ten = coins()->getShares(gacha.coin_10).lacking;
    using PWUtils::StringUtil::replaceWord;
    if (ten > 0 && ten <= near) return replaceWord(chara.gacha_10_appeal, "{count}", std::to_string(ten));
    if (once <= near) return replaceWord(chara.gacha_1_appeal, "{count}", std::to_string(once));
    return "";
}

void CSCharaCoinAppeal::addChara(int clothesId) {
    const CharaEntity chara = OutfitDTO(clothesId).wearer;
    if (chara.id == 0) return;
    auto* figure = make<SGChara>(charaOf(chara.id), clothesId);
    figure->setFace(BaseChara::FaceType::Wait);
    figure->getCollision()->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) leave();
    });
    need(getCsb(), "all/chara_node")->addChild(figure);
    need<Text>(getCsb(), "all/shop_step_BGcom_2/Text_01")->setText(appeal(_gacha, chara));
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
