#pragma once
#include "DataModel/CollaboDiceSquareEntity.h"
#include "DataModel/PlayerCollaboEntity.h"
#include "SceneStackInfo.h"
#include "engine/base/Ref.h"
#include <functional>
#include <string>
#include <vector>

// Periods in which other stories' characters visit the game.
class CollaborationService : public engine::Ref {
public:
    bool canShowCollaboStartPopup() const { return false; }
    bool canShowCollaboEndPopup() const { return false; }
    void setIsPlayInCollaboTerm(bool) {}
    int getOpenCollaboId() const { return 0; }
    std::string getCollaboStartPrompt(int) const { return ""; }
    std::string getCollaboEndPrompt(int) const { return ""; }
    bool isCollaboCharaModeWithCharaIdInCollaboTerm(int) const { return false; }
    std::vector<CollaboDiceSquareEntity> getCollaboDiceRecoveryInfoList() const { return {}; }

    bool isInCollaborationTerm() const { return false; }
    void playCollaboTitleVoice() {}
    void cachePlayerCollaboInfo() {}
    bool getIsCachePlayerData() const { return false; }
    const PlayerCollaboEntity& getPlayerCollaboInfo() const { return _player; }
    void addCollaboClothesAndChangeCharaClothes() {}
    // Runs `onStory` once for each collaboration; the story then leads to that screen.
    void moveToCollaboStoryIfNeed(SceneType, std::function<void()>, std::function<void()> onNoStory) { onNoStory(); }

private:
    PlayerCollaboEntity _player;
};
