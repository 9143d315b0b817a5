#include "Csb/LoginBonusScene/CSLoginBonusLimitedItem.h"
#include "Csb/Common/Room/ItemShowcase.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemUtil.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSLoginBonusLimitedItem::init() {
    BaseCsb::init();
    _nextButton = addPart<CSBtnNext>(this, need(getCsb(), "btm_next"));
    _nextButton->gotoStartFrameAndPause("in");
    return true;
}

void CSLoginBonusLimitedItem::show(std::function<void()> onShown) {
    sounds()->playEffect(Sound::reward);
    playAnimation("in", [this, onShown = std::move(onShown)] {
        loopAnimation("wait");
        if (onShown) onShown();
    });
}

// False for an item that only a newer version of the game knows.
static bool isKnown(const BonusItemDTO& item) { return !item.displayName.empty(); }

static Node* createFurniture(const BonusItemDTO& item) {
    constexpr Size area{450, 400};
    auto* furniture = make<RMGimmickSample>(item.furniture, area, RMGimmickSample::Gravity::Center);
    furniture->setPosition({-area.width / 2, -area.height / 2});
    return furniture;
}

static Node* createFigure(const ClothesEntity& clothes) {
    constexpr float scale = 1.02f;
    auto* figure = make<SGChara>(charaOf(clothes.chara_id), clothes.id);
    figure->adjustInEffect(scale);
    return figure;
}

static Node* createPicture(const std::string& file, float scale) {
    auto* picture = make<Sprite>(file);
    if (picture) picture->setScale(scale);
    return picture;
}

// The picture's middle is at the origin. Null if the item has no picture.
static Node* createItemPicture(const BonusItemDTO& item) {
    constexpr float posterHeight = 370, wallpaperScale = 0.29f, iconScale = 1.8f;
    if (!isKnown(item)) return nullptr;
    if (item.item_type == GoodsCode::furniture) return createFurniture(item);
    if (item.item_type == GoodsCode::clothes) return createFigure(item.clothes);
    if (item.item_type == GoodsCode::poster) return makePoster(item.poster, posterHeight);
    if (item.item_type == GoodsCode::wallpaper) return createPicture(item.bg.image, wallpaperScale);
    return createPicture(ZutaUtils::ItemUtil::getItemImagePath(item.item_type), iconScale);
}

// Includes the item's bonus in an event, if there is one.
static std::string describeRoomItem(const BonusItemDTO& item) {
    const CommonMakeOverItemEntity& roomItem = item.getCommonMakeOverItemEntity();
    return events()->getEventFactorComment(item.type, roomItem.id, roomItem.comment);
}

void CSLoginBonusLimitedItem::updateUI(const BonusItemDTO& item, const std::string& message) {
    showPicture(item);
    const bool isForRoom = Goods::of(item.item_type).roomItem.has_value();
    const bool hasDescription = isForRoom && isKnown(item);  // an old version of the app may lack the item
    Node* balloon = need(getCsb(), "node_eve_comment_2/comBG_01");
    auto* name = need<Text>(balloon, "Text_01");
    auto* description = need<Text>(balloon, "Text_03");
    name->setText(item.displayName);
    description->setText(hasDescription ? describeRoomItem(item) : message);
}

void CSLoginBonusLimitedItem::showPicture(const BonusItemDTO& item) {
    if (_picture) _picture->removeFromParent();
    _picture = createItemPicture(item);
    if (_picture) need(getCsb(), "//gimmick_node")->addChild(_picture);
    Node* parcel = need(getCsb(), "//gimmick_IMG");
    parcel->setVisible(!_picture);
}
