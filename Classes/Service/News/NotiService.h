#pragma once
#include "DataModel/News/PlayerNotiEntity.h"
#include "DataModel/Party/CharaType.h"
#include "engine/base/Ref.h"

// The "new" badges of the menu's entries. Code that adds something new sets the badge, and the screen that shows it
// clears the badge.
class NotiService : public engine::Ref {
public:
    bool init() override;

    bool hasNewGiftBoxInfo() const { return _badges.has_new_gift; }
    void updateGiftNewStatus(bool isNew);

    bool hasNewCharaStoryInfo() const;
    bool hasNewCharaStoryInfo(CharaType chara) const;
    void updateCharaStoryNewStatus(bool isNew, int characterId);
    bool hasNewStoryInfo() const { return hasNewCharaStoryInfo(); }

    bool hasNewArInfo() const;  // true until the player has used the AR camera
    void updateArStatus(bool isUsed);
    bool hasNewClothesInfo() const;
    bool hasNewClothesInfo(CharaType chara) const;
    bool hasNewRealClothesInfo(int storyChara) const;
    void updateRealClothesNewStatus(int storyChara);
    bool hasNewShopInfo() const;
    bool hasNewAnnounceInfo() const;

private:
    void save();

    PlayerNotiEntity _badges;
};
