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
    explicit CSMakeOverItem(engine::Node* drawn = nullptr) : BaseCsb("room_furniture.csb", drawn) {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onSelect;

    // ---- The item shown; each call replaces the previous one ----
    virtual void setDTO(const MakeOverItemDTO& item);
    // Shows a reward by its item code. The code decides whether `item` or `clothes` is used.
    virtual void initUIByType(const std::string& code, int count, const MakeOverItemDTO& item,
                              const ClothesEntity& clothes);
    void updateClothesView(const ClothesEntity& clothes);
    void setItemImage(const std::string& picture);  // "": none
    const MakeOverItemDTO& getDTO() const { return _item; }
    float getItemScale() const;  // the scale of the item's picture

    // ---- Variants for different lists: call one after setDTO() ----
    void setFurnitureListView();     // shows how many the player owns, and whether one is in use
    void setPurchaseView();          // shows the price, in coins when the tickets are too few
    void activatePriceIfPossible();  // call after the player's tickets have changed
    void setEventExchangeView(int neededCount, const std::string& plate);
    void setCompleteUI(bool complete);  // greys out an item that the player has received, and puts a stamp on it
    void setNewVisible(bool visible) { _new->setVisible(visible); }
    void setCount(int count) { _count->setCount(count); }  // 0 hides the count
    void hideAmount();                                     // hides the count and the amount of money
    void setTouchEnabled(bool enabled) { _collision->setTouchEnabled(enabled); }

protected:
    virtual void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase);
    void markAsReward();  // writes the amount in yellow

    engine::Node *_new = nullptr, *_placement = nullptr;

private:
    void setPicture(engine::Node* picture);
    void setMoney(int yen);  // 0 hides it

    engine::Node *_all = nullptr, *_price = nullptr;
    engine::Widget* _collision = nullptr;
    CSIconRarity* _rarity = nullptr;
    CSFurnitureCount* _count = nullptr;
    SimpleCsb* _stamp = nullptr;
    engine::RefPtr<engine::Node> _picture;
    MakeOverItemDTO _item;
};

// Fills the badge with the percentage by which the item raises event earnings. Returns false when it does not raise
// them.
bool showEventBonus(engine::Node* badge, const MakeOverItemDTO& item);
