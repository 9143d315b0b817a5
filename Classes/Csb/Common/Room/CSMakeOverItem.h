#pragma once
#include "Csb/Common/Game/CSIconRarity.h"
#include "Csb/Common/Room/CSFurnitureCount.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// The square cell of all lists of things: furniture, a wallpaper or a poster; clothes, worn by a small figure; or
// money, tickets and dice with their number. Its origin is its middle. A tap reports the thing, and lets the list below
// scroll.
class CSMakeOverItem : public BaseCsb {
public:
    explicit CSMakeOverItem(engine::Node* drawn = nullptr) : BaseCsb("room_furniture.csb", drawn) {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onSelect;

    // ---- What it shows: one of these, and any time another ----
    virtual void setDTO(const MakeOverItemDTO& item);
    // A reward by its code; of the thing and the clothes, the code tells which counts.
    virtual void initUIByType(const std::string& code, int count, const MakeOverItemDTO& item,
                              const ClothesEntity& clothes);
    void updateClothesView(const ClothesEntity& clothes);
    void setItemImage(const std::string& picture);  // "": none
    const MakeOverItemDTO& getDTO() const { return _item; }
    float getItemScale() const;  // of its picture

    // ---- What its list tells about it ----
    void setFurnitureListView();     // how many the player owns, and whether one is in use
    void setPurchaseView();          // the price in tickets
    void activatePriceIfPossible();  // after the player's tickets changed
    void setEventExchangeView(int neededCount, const std::string& plate);
    void setCompleteUI(bool complete);  // stamped and grey: received already
    void setNewVisible(bool visible) { _new->setVisible(visible); }
    void setCount(int count) { _count->setCount(count); }  // 0 shows none
    void setTouchEnabled(bool enabled) { _collision->setTouchEnabled(enabled); }

protected:
    virtual void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase);
    engine::Node* getAll() const { return _all; }  // the cell without its price

    engine::Node *_new = nullptr, *_placement = nullptr;

private:
    void setPicture(engine::Node* picture);

    engine::Node *_all = nullptr, *_price = nullptr;
    engine::Widget* _collision = nullptr;
    CSIconRarity* _rarity = nullptr;
    CSFurnitureCount* _count = nullptr;
    SimpleCsb* _stamp = nullptr;
    engine::RefPtr<engine::Node> _picture;
    MakeOverItemDTO _item;
};

// The badge that tells by how many per cent a thing raises the gain of event items; false when it does not.
bool showEventBonus(engine::Node* badge, const MakeOverItemDTO& item);
