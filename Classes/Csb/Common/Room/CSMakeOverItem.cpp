#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Shop/BonusItemDTO.h"
#include "Element/Sugoroku/SGChara.h"
#include "Module/UI/Shaders.h"
#include "Service/Event/EventService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/ItemUtil.h"
#include "Service/Shop/ShopService.h"
#include "Utils/StringUtil.h"
#include "Utils/Util.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr float pictureSide = 142;  // the picture has to fit into a square

// The stars, the count and the stamp stay hidden until the cell gets an item that needs them.
bool CSMakeOverItem::init() {
    BaseCsb::init();
    _content = need(getCsb(), "angle/all");
    _priceTag = need(getCsb(), "angle/money_node");
    setSize(need(_content, "furnitureBG_W")->size());
    _collision = need<Widget>(_content, "collision");
    _collision->setTouchFunction([this](Widget* collision, TouchPhase phase) { onTouchEvent(collision, phase); });
    _collision->setSwallowingTouches(false);  // a drag scrolls the list around the cell
    _inUseMark = need(_content, "placement");
    _newMark = need(_content, "new");
    _rarityStars = addPart<CSIconRarity>(this, need(_content, "node_icon_rarity"));
    _countText = addPart<CSFurnitureCount>(this, need(_content, "node_interior_Text"));
    _receivedStamp = addPart<SimpleCsb>(this, need(getCsb(), "angle/node_login_already"), "login_already.csb");
    _rarityStars->getCsb()->setVisible(false);
    _countText->setCount(0);  // shows nothing
    _receivedStamp->playAnimation("off");
    return true;
}

void CSMakeOverItem::onTouchEvent(Widget*, TouchPhase phase) {
    if (phase == TouchPhase::Ended) notify(onSelect, _item);
}

// ---- Pictures ----

void CSMakeOverItem::setPicture(Node* picture) {
    if (_picture) _picture->removeFromParent();
    _picture = picture;
    if (picture) _collision->addChild(picture, 0, "image_node");
    need(_content, "node_room_furniture_percent")->setVisible(false);
}

static Sprite* makeFurniturePicture(const FurnitureDTO& furniture) {
    auto* mainSprite = find<Sprite>(loadLayout(furniture.csb_name), "//gimmick");
    if (!mainSprite) return nullptr;
    auto* picture = make<Sprite>(mainSprite->frame());
    const auto [width, height] = picture->size();
    // Keep the difference between the two sizes of an event's furniture visible.
    constexpr float scaleOfLarge = 0.37f, scaleOfSmall = 0.25f;
    if (furniture.isExchangeFurnitureL)
        picture->setScale(scaleOfLarge);
    else if (furniture.isExchangeFurnitureS)
        picture->setScale(scaleOfSmall);
    else
        picture->setScale(std::min({1.f, pictureSide / width, pictureSide / height}));
    return picture;
}

static Sprite* makePosterPicture(const PosterEntity& poster) {
    constexpr float scale = 0.7f, degrees = -1;
    auto* picture = make<Sprite>(poster.image);
    if (!picture) return nullptr;
    picture->setScale(scale);
    picture->setRotation(degrees);
    return picture;
}

static Sprite* makeWallpaperPicture(const BgEntity& wallpaper) {
    auto* picture = make<Sprite>(wallpaper.image);
    if (!picture) return nullptr;
    picture->setScale(pictureSide / picture->size().height);
    return picture;
}

static Sprite* makeItemPicture(const MakeOverItemDTO& item) {
    const ScopedThumbnailLoading thumbnails;  // a long list of large pictures could fill the memory
    if (item.type == MakeOverItemType::Furniture) return makeFurniturePicture(item.furniture);
    if (item.type == MakeOverItemType::Poster) return makePosterPicture(item.poster);
    return makeWallpaperPicture(item.bg);
}

void CSMakeOverItem::setItemImage(const std::string& image) {
    _item = {};  // the cell no longer shows a room item
    Sprite* picture = image.empty() ? nullptr : make<Sprite>(image);
    if (picture) {
        const float shorterSide = std::min(picture->size().width, picture->size().height);
        picture->setPosition(need(_collision, "IMG")->position());
        picture->setScale(std::min(1.f, pictureSide / shorterSide));  // the cell cuts off the ends of a longer side
    }
    setPicture(picture);
}

void CSMakeOverItem::updateClothesView(const ClothesEntity& clothes) {
    _item = {};  // the cell no longer shows a room item
    auto* figure = make<SGChara>(charaOf(clothes.chara_id), clothes.id);
    figure->hideShadow();
    figure->setScale(0.36f);                    // fits even with the tallest hat
    figure->setPosition({pictureSide / 2, 3});  // with the feet at the lower edge
    setPicture(figure);
}

float CSMakeOverItem::getItemScale() const { return _picture ? _picture->scale() : 1; }

// ---- The item shown ----

// Shows a room item in this cell, or only updates its marks.
void CSMakeOverItem::setDTO(const MakeOverItemDTO& item) {
    const bool isOtherItem = !_picture || !item.isTarget(_item);
    if (isOtherItem) {
        Sprite* picture = makeItemPicture(item);
        if (picture) picture->setPosition({pictureSide / 2, pictureSide / 2});
        setPicture(picture);
    }
    _item = item;
    _inUseMark->setVisible(item.isInUse);
    _rarityStars->setRarity(item.getRarity());
    const bool hasBonus = showEventBonus(need(_content, "node_room_furniture_percent"), item);
    _newMark->setVisible(item.isNew && !hasBonus);  // the cell has room for only one of the two marks
}

// Some items, placed in a room, bring the player more event items. The badge shows how many percent more.
bool showEventBonus(Node* badge, const MakeOverItemDTO& item) {
    const int id = item.getCommonMakeOverItemEntity().id;
    const auto bonus = events()->getEventFactorInfo(item.type, id);
    badge->setVisible(bonus.has_value());
    if (!bonus) return false;
    auto* number = need<Text>(badge, "Text_01");
    number->setText(std::to_string(bonus->percent()));
    const Rect box = number->boundingBox();
    need(badge, "plus")->setX(box.x - 1);
    need(badge, "percent")->setX(box.right() + 1);
    return true;
}

void CSMakeOverItem::setReward(const BonusItemDTO& reward) {
    const int count = reward.param;  // for room items and clothes, this is an id, and no count is shown
    initUIByType(reward.item_type, count, reward, reward.clothes);
}

// Shows a reward or an offer of any kind.
void CSMakeOverItem::initUIByType(const std::string& code, int count, const MakeOverItemDTO& item,
                                  const ClothesEntity& clothes) {
    gotoFrameAndPause(0);  // the layout's plain look, without a price
    for (Node* mark : {_inUseMark, _newMark, _rarityStars->getCsb()}) mark->setVisible(false);
    hideCountAndMoney();

    const bool isRoomItem = code == GoodsCode::furniture || code == GoodsCode::wallpaper || code == GoodsCode::poster;
    // The id is 0 if only newer versions of the app know the item or the clothes.
    if (isRoomItem && item.getCommonMakeOverItemEntity().id != 0)
        setDTO(item);
    else if (code == GoodsCode::clothes && clothes.id != 0)
        updateClothesView(clothes);
    else
        showCountedReward(code, count);  // unknown items and clothes appear as a gift
}

// For money, tickets and the like.
void CSMakeOverItem::showCountedReward(const std::string& code, int count) {
    const std::string picture = ZutaUtils::ItemUtil::getLoginItemImagePath(code);
    if (picture.empty()) {  // only a newer version of the app knows this kind
        setItemImage("icon_gift.png");
        return;
    }
    setItemImage(picture);
    if (code == GoodsCode::money)
        setMoney(count);
    else
        setCount(count);
}

void CSMakeOverItem::hideCountAndMoney() {
    setCount(0);
    setMoney(0);
}

void CSMakeOverItem::setMoney(int yen) {
    auto* amount = need<Text>(_content, "Text_02");
    amount->setText(yen > 0 ? PWUtils::StringUtil::commaFormat(yen) : "");
    Node* plate = need(_content, "money_plate");
    for (Node* part : {plate, static_cast<Node*>(amount), need(_content, "Text_X")}) part->setVisible(yen > 0);
    stretchPlate(plate, amount);
}

void CSMakeOverItem::colorAmountYellow() {
    constexpr Color yellow{255, 252, 0};
    for (const char* text : {"node_interior_Text/Text_01", "node_interior_Text/Text_X", "Text_02", "Text_X"})
        need<Text>(_content, text)->setTextColor(yellow);
}

// ---- Variants for the different lists ----

void CSMakeOverItem::setFurnitureListView() {
    constexpr int ownedFrame = 35;  // where the layout's animation "owned" begins
    gotoFrameAndPause(ownedFrame);
    setCount(rooms()->getTotalCount(_item));
}

void CSMakeOverItem::setPurchaseView() {
    gotoStartFrameAndPause(_item.isUnlocked ? "list_01" : "list_02");
    _collision->setOpacity(_item.isUnlocked ? 255 : 127);
    activatePriceIfPossible();
    setNewVisible(false);
}

// In the shop, each item tells what it costs: tickets or, for a player who has too few of them, coins.
void CSMakeOverItem::activatePriceIfPossible() {
    const Price price = shop()->getPrice(_item);
    const bool isForCoins = shop()->mustPayInCoins(_item);
    need<Text>(_priceTag, "Text_01")->setText(std::to_string(isForCoins ? price.coins : price.tickets));
    need(_priceTag, "ticket")->setVisible(!isForCoins);
    need(_priceTag, "coin")->setVisible(isForCoins);
    constexpr int dimmedOpacity = 76;
    const bool canPay = isForCoins ? shop()->canPurchaseByCoin(_item) : shop()->canPurchaseByTicket(_item);
    _priceTag->setOpacity(canPay ? 255 : dimmedOpacity);
}

void CSMakeOverItem::setEventExchangeView(int neededTickets, const std::string& plate) {
    _priceTag->setOpacity(255);
    need<Text>(_priceTag, "Text_01")->setText(std::to_string(neededTickets));
    need<Panel>(_priceTag, "BG_Pink3")->setBackgroundPicture(plate);
    need(_priceTag, "ticket")->setVisible(false);  // `plate` includes a ticket
    setNewVisible(false);
}

void CSMakeOverItem::setCompleteUI(bool complete) {
    constexpr Color grey{190, 176, 215};  // opaque, since the parts of the cell overlap
    _receivedStamp->playAnimation(complete ? "on" : "off");
    if (complete) PWUtils::Util::applyGrayShaderToChildren(_content, grey);
}
