#include "Csb/ShopScene/CSCharaCoinAppeal.h"
#include "DataModel/Party/OutfitDTO.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameEvents.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/GachaService.h"
#include "Utils/Random.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// Beside a gacha in the shop, a character invites the player to buy the coins that are missing for a draw. It is one of
// those who would visit the player's room for the gacha's best furniture.
bool CSCharaCoinAppeal::init() {
    BaseCsb::init();
    addButton("//btn_shop_5", [] { dispatchEvent(GameEvent::openCoinShop); });

    // The best furniture: a draw of ten guarantees one such piece.
    const std::vector<int> furnitureIds = gachas()->getFurnitureIdList(_gacha.id, /*isGacha10Target=*/true);
    const int* furniture = Random::oneOf(furnitureIds);
    if (!furniture) return true;
    const std::vector<int> clothesOfVisitors = rooms()->getClothesIds(*furniture);
    const int* clothes = Random::oneOf(clothesOfVisitors);
    if (clothes) addChara(*clothes);  // the clothes tell which character wears them
    return true;
}

static bool areSomeButFew(int lackingCoins) {
    return lackingCoins > 0 && lackingCoins <= game()->getRoomParam().purchase_coin_appeal_count;
}

// What the character says to a player who lacks only a few coins for ten draws, or for one.
static std::string getRemark(const GachaBaseEntity& gacha, const CharaEntity& chara) {
    using PWUtils::StringUtil::replaceWord;
    const int lackingForTen = coins()->getShares(gacha.coin_10).lacking;  // 0 if the gacha has no ten draws
    const int lackingForOne = coins()->getShares(gacha.coin).lacking;
    if (areSomeButFew(lackingForTen))
        return replaceWord(chara.gacha_10_appeal, "{count}", std::to_string(lackingForTen));
    if (areSomeButFew(lackingForOne))
        return replaceWord(chara.gacha_1_appeal, "{count}", std::to_string(lackingForOne));
    return "";
}

// The character invites the player to buy the coins that are missing for a draw, and leaves when touched.
void CSCharaCoinAppeal::addChara(int clothesId) {
    const CharaEntity chara = OutfitDTO(clothesId).wearer;
    const bool isUnknown = chara.id == 0;
    if (isUnknown) return;
    auto* figure = make<SGChara>(charaOf(chara.id), clothesId);
    figure->setFace(BaseChara::FaceType::Wait);
    figure->getCollision()->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Began) leave();
    });
    need(getCsb(), "all/chara_node")->addChild(figure);
    need<Text>(getCsb(), "all/shop_step_BGcom_2/Text_01")->setText(getRemark(_gacha, chara));
    _figure = figure;
    playAnimation("in");
}

// The character, who has said how many coins are missing for a draw, disappears. Called when the player touches it, and
// when the number of coins may have changed, so that the remark may no longer be true.
void CSCharaCoinAppeal::leave() {
    if (_isLeaving) return;
    _isLeaving = true;
    if (_figure)
        playAnimation("out", [this] { finishLeaving(); });
    else
        finishLeaving();
}

void CSCharaCoinAppeal::finishLeaving() {
    if (_figure) _figure->removeFromParent();  // the figure is part of the shop's layout, and would stay there
    notify(onLeft);
}
