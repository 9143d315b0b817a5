#pragma once
#include "Csb/RoomSelectScene/CSRoomSelectScene.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

class BasePopup;

// The screen for choosing a room, either to enter it or to place an item that was just bought. Rooms are also bought,
// extended, locked and named here.
class RoomSelectScene : public SceneWick {
public:
    enum class Type { Entering, Placing, Wallpaper };  // the last two come with the item to place

    explicit RoomSelectScene(Type type, const MakeOverItemDTO& item = {}) : _type(type), _item(item) {}
    // Here the player chooses where the item goes.
    static SceneStackInfo at(const MakeOverItemDTO& item) {
        Type type = item.type == MakeOverItemType::Bg ? Type::Wallpaper : Type::Placing;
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
    void purchase(const RoomDTO& room);
    void askToExtend(const RoomDTO& room);
    void extend(const RoomDTO& room, BasePopup* offer);
    void askToLock(const RoomDTO& room);
    void rename(const RoomDTO& room);
    void showPopup(BasePopup* popup);

    Type _type;
    MakeOverItemDTO _item;
    CSRoomSelectScene* _rooms = nullptr;
};
