#pragma once
#include "Module/UI/BaseCsb.h"

// The buttons below the description of an item, with the item's price or the number that the player owns.
class CSBtnDescription : public BaseCsb {
public:
    // What the player can do with the item. The type decides which buttons are shown.
    enum class Type {
        Buy = 1,
        Place = 2,        // places the item, which the player owns, in a room
        PlaceOrSell = 3,  // places or sells an item of which the player owns several copies
        Move = 4,         // moves a copy to another place, as all copies are in rooms already
        Closed = 5,       // says that the item is not for sale yet
        Exchange = 6,     // exchanges an event's tickets for the item
        Hidden = 8
    };
    // What the player gets for an event's tickets: a piece of furniture in its large or small size, or clothes (`Buy`).
    enum class BtnExchangeType { Large, Small, Buy };

    CSBtnDescription(Type type, engine::Node* layoutNode) : BaseCsb("btn_Description.csb", layoutNode), _type(type) {}
    bool init() override;

    std::function<void()> onTap;      // called for a tap on "buy", "place" or "exchange"
    std::function<void()> onTapSale;  // called for a tap on "sell"
    void show() { getCsb()->setVisible(true); }
    void hide();              // hides all buttons
    void setType(Type type);  // shows the buttons for this type, and hides all others
    void setSaleBtnEnabled(bool enabled);
    void setLockBtn(BtnExchangeType type);               // locks the button that exchanges the item
    void setExchangeBtnImage(BtnExchangeType type);      // labels the button that exchanges the item
    void setExchangeTicket(const std::string& picture);  // shows the event's ticket beside the price
    void setNeedTicketCount(int price);                  // writes the price in tickets
    void setCoinPrice(int price);
    void setPurchaseLocked(bool locked);    // dims the price if true, since the player cannot pay it
    void setVisibleCount(bool visible);     // shows or hides how many copies the player owns
    void setCount(int ownedCount);          // writes how many copies the player owns; 0 and 1 are hidden
    void setExchangeCount(int ownedCount);  // writes how many copies the player owns, even if that is 0

private:
    Type _type;
};
