#include "Csb/LoginBonusScene/CSLoginBonusLimitedItem.h"
#include "Csb/Common/Room/ItemShowcase.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Shop/ItemUtil.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSLoginBonusLimitedItem::init() {
    BaseCsb::init();
    _next = addPart<CSBtnNext>(this, need(getCsb(), "btm_next"));
    _next->gotoStartFrameAndPause("in");
    return true;
}

void CSLoginBonusLimitedItem::show(std::function<void()> shown) {
    sounds()->playEffect(Sound::reward);
    playAnimation("in", false, [this, shown = std::move(shown)] {
        playAnimation("wait", true);
        if (shown) shown();
    });
}

Node* CSLoginBonusLimitedItem::pictureOf(const BonusItemDTO& item) const {
    if (item.displayName.empty()) return nullptr;
    if (item.item_type == GoodsCode::furniture) {
        constexpr Size area{450, 400};
        auto* furniture = make<RMGimmickSample>(item.furniture, area, RMGimmickSample::Gravity::Center);
        furniture->setPosition({-area.width / 2, -area.height / 2});
        return furniture;
    }
    if (item.item_type == GoodsCode::clothes) {
        auto* figure = make<SGChara>(charaOf(item.clothes.chara_id), item.clothes.id);
        figure->adjustInEffect();
        auto* stage = make<Node>();  // the figure is sized for a cut-in; the card is larger
        stage->setScale(1.7f);
        stage->addChild(figure);
        return stage;
    }
    constexpr float posterHeight = 370;
    if (item.item_type == GoodsCode::poster) return makePoster(item.poster, posterHeight);
    bool isBg = item.item_type == GoodsCode::wallpaper;
    auto* picture = make<Sprite>(isBg ? item.bg.image : ZutaUtils::ItemUtil::getItemImagePath(item.item_type));
    if (picture && isBg) picture->setScale(0.29f);
    if (picture && !item.isThing()) picture->setScale(1.8f);
    return picture;
}

void CSLoginBonusLimitedItem::updateUI(const BonusItemDTO& item, const std::string& message) {
    if (_picture) _picture->removeFromParent();
    _picture = pictureOf(item);
    if (_picture) need(getCsb(), "//gimmick_node")->addChild(_picture);
    need(getCsb(), "//gimmick_IMG")->setVisible(!_picture);  // a parcel for items without a picture

    const auto& thing = item.getCommonMakeOverItemEntity();
    bool isForRoom = _picture && item.isThing() && item.item_type != GoodsCode::clothes;
    need<Text>(getCsb(), "node_eve_comment_2/comBG_01/Text_01")->setText(item.displayName);
    need<Text>(getCsb(), "node_eve_comment_2/comBG_01/Text_03")
        ->setText(isForRoom ? events()->getEventFactorComment(item.type, thing.id, thing.comment) : message);
}
