#pragma once
#include "Csb/Common/Game/CSIconRarity.h"
#include "Csb/Common/Room/CSFurnitureCount.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

struct BonusItemDTO;

// The square cell of all item lists, with a room item, clothes on a small figure, or money, tickets or dice with their
// count. Its position is that of its middle.
class CSMakeOverItem : public BaseCsb {
public:
    explicit CSMakeOverItem(engine::Node* layoutNode = nullptr) : BaseCsb("room_furniture.csb", layoutNode) {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onSelect;

    // ---- The item shown; each call replaces the previous one ----
    virtual void setDTO(const MakeOverItemDTO& item);  // furniture, a wallpaper or a poster
    void setReward(const BonusItemDTO& reward);
    // `code`: a GoodsCode. Room items need only `item`, clothes only `clothes`, and all else only `count`.
    virtual void initUIByType(const std::string& code, int count, const MakeOverItemDTO& item,
                              const ClothesEntity& clothes);
    void updateClothesView(const ClothesEntity& clothes);  // on a small figure
    void setItemImage(const std::string& picture);         // for things such as tickets; "" shows none
    const MakeOverItemDTO& getDTO() const { return _item; }
    float getItemScale() const;  // of the picture in the cell

    // ---- Variants for different lists: call one after setDTO() ----
    void setFurnitureListView();     // shows how many the player owns
    void setPurchaseView();          // shows the price; dims an item that is not unlocked yet
    void activatePriceIfPossible();  // shows the price; dims it if the item cannot be bought
    void setEventExchangeView(int neededTickets, const std::string& plate);
    void setCompleteUI(bool complete);  // true: grey, with a stamp "received"
    void setNewVisible(bool visible) { _newMark->setVisible(visible); }
    void setCount(int count) { _countText->setCount(count); }  // 0 hides it
    void hideCountAndMoney();
    void setTouchEnabled(bool enabled) { _collision->setTouchEnabled(enabled); }

protected:
    virtual void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase);
    void colorAmountYellow();

    engine::Node* _newMark = nullptr;
    engine::Node* _inUseMark = nullptr;

private:
    void showCountedReward(const std::string& code, int count);
    void setPicture(engine::Node* picture);  // null removes the picture
    void setMoney(int yen);                  // 0 hides it

    engine::Node *_content = nullptr, *_priceTag = nullptr;
    engine::Widget* _collision = nullptr;
    CSIconRarity* _rarityStars = nullptr;
    CSFurnitureCount* _countText = nullptr;
    SimpleCsb* _receivedStamp = nullptr;
    engine::RefPtr<engine::Node> _picture;
    MakeOverItemDTO _item;
};

// For an item without a bonus in an event, hides the badge and returns false.
bool showEventBonus(engine::Node* badge, const MakeOverItemDTO& item);
