#pragma once
#include "DataModel/News/PlayerNotiEntity.h"
#include "DataModel/Party/CharaType.h"
#include "engine/base/Ref.h"

// Tells which entries of the menu have a badge that says "new". Code that adds something new sets the badge, and the
// screen that shows the new thing clears the badge. "Real clothes" are the costumes that characters wear in stories.
class NotiService : public engine::Ref {
public:
    bool init() override;

    bool hasNewGiftBoxInfo() const { return _badges.has_new_gift; }
    void updateGiftNewStatus(bool isNew);

    bool hasNewCharaStoryInfo() const;
    bool hasNewCharaStoryInfo(CharaType chara) const;
    void updateCharaStoryNewStatus(bool isNew, int characterId);
    bool hasNewStoryInfo() const { return hasNewCharaStoryInfo(); }

    bool hasNewArInfo() const;  // whether the player has never used the AR camera
    void updateArStatus(bool isUsed);
    bool hasNewClothesInfo() const;  // of a character who travels on the current board
    bool hasNewClothesInfo(CharaType chara) const;
    bool hasNewRealClothesInfo(int storyChara) const;  // costumes that the player never saw
    void updateRealClothesNewStatus(int storyChara);   // call this when the player has seen them
    bool hasNewShopInfo() const;                       // a new gacha, or a paid gacha result that was not shown yet
    bool hasNewAnnounceInfo() const;

private:
    void save();

    PlayerNotiEntity _badges;
};
