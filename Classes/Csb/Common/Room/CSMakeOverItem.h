#pragma once
#include "Csb/Common/Game/CSIconRarity.h"
#include "Csb/Common/Room/CSFurnitureCount.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// The square cell of all item lists. It shows furniture, a wallpaper or a poster; clothes, on a small figure; or money,
// tickets or dice with their count. Its origin is its middle. A tap calls onSelect; a drag scrolls the list.
class CSMakeOverItem : public BaseCsb {
public:
    explicit CSMakeOverItem(engine::Node* layoutNode = nullptr) : BaseCsb("room_furniture.csb", layoutNode) {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onSelect;

    // ---- The item shown; each call replaces the previous one ----
    virtual void setDTO(const MakeOverItemDTO& item);  // shows a room item
    // Shows a reward by its item code (GoodsCode). `item` and `clothes` only matter for codes of room items and
    // clothes.
    virtual void initUIByType(const std::string& code, int count, const MakeOverItemDTO& item,
                              const ClothesEntity& clothes);
    void updateClothesView(const ClothesEntity& clothes);  // shows these clothes on a small figure
    void setItemImage(const std::string& picture);         // shows only a picture; "" shows none
    const MakeOverItemDTO& getDTO() const { return _item; }
    float getItemScale() const;

    // ---- Variants for different lists: call one after setDTO() ----
    void setFurnitureListView();     // adds how many the player owns, and whether one is in use
    void setPurchaseView();          // adds the price
    void activatePriceIfPossible();  // dims the price while the player cannot pay it
    void setEventExchangeView(int neededTickets, const std::string& plate);  // adds the price in an event's tickets
    void setCompleteUI(bool complete);  // true: greys the item out and stamps it as received
    void setNewVisible(bool visible) { _new->setVisible(visible); }
    void setCount(int count) { _count->setCount(count); }  // 0 hides the count
    void hideAmount();                                     // hides the count and the amount of money
    void setTouchEnabled(bool enabled) { _collision->setTouchEnabled(enabled); }

protected:
    virtual void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase);
    void colorAmountYellow();  // marks the item as a reward

    engine::Node *_new = nullptr, *_placement = nullptr;

private:
    void setPicture(engine::Node* picture);  // replaces the current one; null shows none
    void setMoney(int yen);                  // writes an amount of money; 0 hides it

    engine::Node *_all = nullptr, *_price = nullptr;
    engine::Widget* _collision = nullptr;
    CSIconRarity* _rarity = nullptr;
    CSFurnitureCount* _count = nullptr;
    SimpleCsb* _stamp = nullptr;
    engine::RefPtr<engine::Node> _picture;
    MakeOverItemDTO _item;
};

// Some items raise the player's earnings in an event. Shows the percentage on the badge, or hides the badge and returns
// false when the item has no such bonus.
bool showEventBonus(engine::Node* badge, const MakeOverItemDTO& item);
