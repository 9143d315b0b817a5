#pragma once
#include "DataModel/News/PlayerNotiEntity.h"
#include "DataModel/Party/CharaType.h"
#include "engine/base/Ref.h"

// Tells which entries of the menu have a badge that says "new". Code that adds something new sets the badge, and the
// screen that shows the new thing clears the badge. "Real clothes" are the costumes that characters wear in stories.
class NotiService : public engine::Ref {
public:
    bool init() override;

    bool hasNewGiftBoxInfo() const { return _badges.has_new_gift; }  // whether the gift box has a new gift
    void updateGiftNewStatus(bool isNew);                            // sets or clears the badge of the gift box

    bool hasNewCharaStoryInfo() const;                            // whether any character has a new story
    bool hasNewCharaStoryInfo(CharaType chara) const;             // whether this character has a new story
    void updateCharaStoryNewStatus(bool isNew, int characterId);  // sets or clears the badge of the character's stories
    bool hasNewStoryInfo() const { return hasNewCharaStoryInfo(); }  // whether any character has a new story

    bool hasNewArInfo() const;         // whether the player has never used the AR camera
    void updateArStatus(bool isUsed);  // stores whether the player has used the AR camera
    bool hasNewClothesInfo() const;    // whether any character who travels on the current board has new clothes
    bool hasNewClothesInfo(CharaType chara) const;
    bool hasNewRealClothesInfo(int storyChara) const;  // whether the character has costumes that the player never saw
    void updateRealClothesNewStatus(int storyChara);   // stores that the player has seen the character's costumes
    bool hasNewShopInfo() const;      // whether the shop has a new gacha, or a paid gacha result that was not shown yet
    bool hasNewAnnounceInfo() const;  // whether there is an announcement that the player has not read yet

private:
    void save();  // stores all badges

    PlayerNotiEntity _badges;
};
