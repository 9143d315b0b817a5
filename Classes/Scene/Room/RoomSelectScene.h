#pragma once
#include "Csb/RoomSelectScene/CSRoomSelectScene.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

class BasePopup;

// The screen on which the player chooses a room, to enter it or to place an item that they have just bought. Here they
// can also buy, extend, lock and name rooms.
class RoomSelectScene : public SceneWick {
public:
    // Why the player chooses a room: to enter it, to place an item there, or to give it a new wallpaper.
    enum class Type { Entering, Placing, Wallpaper };

    explicit RoomSelectScene(Type type, const MakeOverItemDTO& item = {}) : _type(type), _item(item) {}
    // Returns the navigation entry for this screen. The player then chooses a room for the item.
    static SceneStackInfo at(const MakeOverItemDTO& item) {
        const Type type = item.type == MakeOverItemType::Bg ? Type::Wallpaper : Type::Placing;
        return SceneStackInfo(SceneType::RoomSelect, TransitionPW::Type::White, type, item);
    }

    void onEnterTransitionDidFinish() override;

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override;
    void onResume() override;

private:
    void onTapRoom(const RoomDTO& room);  // enters the room, or offers to buy it
    void moveToRoom();                    // moves to the player's current room
    void offerToBuyRoom(const RoomDTO& room);
    void offerExtension(const RoomDTO& room);  // asks whether the player wants to pay for making the room larger
    void payExtension(const RoomDTO& room, BasePopup* offer);  // takes tickets or, if they are too few, asks for coins
    void askToLock(const RoomDTO& room);   // asks whether to keep visitors out, or to let them in again
    void askForName(const RoomDTO& room);  // lets the player name the room
    void showPopup(BasePopup* popup);      // opens the popup, unless another one is open

    Type _type;
    MakeOverItemDTO _item;
    CSRoomSelectScene* _rooms = nullptr;
};
