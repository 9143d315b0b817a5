#pragma once
#include "Csb/RoomSelectScene/CSRoomSelectScene.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

class BasePopup;

// The player chooses a room, to enter it or to place an item that they have just bought. Here they can also buy,
// extend, lock and name rooms.
class RoomSelectScene : public SceneWick {
public:
    enum class Type { Entering, Placing, Wallpaper };

    explicit RoomSelectScene(Type type, const MakeOverItemDTO& item = {}) : _type(type), _item(item) {}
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
    void onTapRoom(const RoomDTO& room);
    void moveToRoom();
    void offerToBuyRoom(const RoomDTO& room);
    void offerExtension(const RoomDTO& room);
    void payExtension(const RoomDTO& room, BasePopup* offer);
    void askToLock(const RoomDTO& room);
    void askForName(const RoomDTO& room);
    void showPopup(BasePopup* popup);

    Type _type;
    MakeOverItemDTO _item;
    CSRoomSelectScene* _rooms = nullptr;
};
