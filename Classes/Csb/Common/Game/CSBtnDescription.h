#pragma once
#include "Module/UI/BaseCsb.h"

// The buttons below an item's description, with its price or how many the player owns.
class CSBtnDescription : public BaseCsb {
public:
    enum class Type {
        Buy = 1,
        Place = 2,        // in a room
        PlaceOrSell = 3,  // if the player has several copies
        Move = 4,         // if all copies are in rooms already
        Closed = 5,       // not for sale yet
        Exchange = 6,     // for an event's tickets
        Hidden = 8
    };
    // What the button sells for an event's tickets: furniture in its large or small size, or clothes (`Buy`).
    enum class BtnExchangeType { Large, Small, Buy };

    CSBtnDescription(Type type, engine::Node* layoutNode) : BaseCsb("btn_Description.csb", layoutNode), _type(type) {}
    bool init() override;

    std::function<void()> onTap;  // for "buy", "place" and "exchange"
    std::function<void()> onTapSale;
    void show() { getCsb()->setVisible(true); }
    void hide();
    void setType(Type type);
    void setSaleBtnEnabled(bool enabled);
    void setLockBtn(BtnExchangeType type);
    void setExchangeBtnImage(BtnExchangeType type);
    void setExchangeTicket(const std::string& picture);
    void setNeedTicketCount(int price);
    void setCoinPrice(int price);
    void setPurchaseLocked(bool locked);  // true: dims the price
    void setVisibleCount(bool visible);
    void setCount(int ownedCount);          // 0 and 1 are hidden
    void setExchangeCount(int ownedCount);  // also shows 0

private:
    Type _type;
};
