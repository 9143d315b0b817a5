#pragma once
#include "DataModel/Event/CollaboBaseEntity.h"
#include "DataModel/Event/CollaboCharaEntity.h"
#include "DataModel/Event/CollaboDiceSquareEntity.h"
#include "DataModel/Event/CollaboLoginBonusPhraseEntity.h"
#include "DataModel/Event/PlayerCollaboEntity.h"
#include "GameManager.h"
#include "SceneType.h"
#include "engine/base/Ref.h"
#include <functional>
#include <optional>

// Collaborations with other works: for some weeks, the party's characters can dress up as those of another story. Each
// then plays a role, with its own name, lines and voice. The collaboration's own story is shown once.
class CollaborationService : public engine::Ref {
public:
    // ---- The period ----
    std::vector<CollaboBaseEntity> getCurrTermInfoList() const;  // the collaborations that run now
    // The collaboration that the screens show. It stays open until the game restarts, so that no screen changes in
    // front of the player when it ends. isInCollaborationTerm() tells whether it still runs.
    int getOpenCollaboId() const;  // 0: none
    std::string getCollaboName() const;
    bool isInCollaborationTerm() const;
    void clearCollaboCacheData() { _openCollabo.reset(); }  // the next call looks up the open collaboration again

    void setIsPlayInCollaboTerm(bool isPlaying) { _isPlayInCollaboTerm = isPlaying; }
    bool canShowCollaboStartPopup() const { return !_isPlayInCollaboTerm && isInCollaborationTerm(); }
    // False, too, for a player who was offline while the collaboration ran, and so never saw it.
    bool canShowCollaboEndPopup() const {
        return _isPlayInCollaboTerm && getIsCachePlayerData() && !isInCollaborationTerm();
    }
    std::string getCollaboStartPrompt() const;
    std::string getCollaboEndPrompt() const;  // names the collaboration that was open on the title screen

    // ---- Clothes, lines and names. Characters are 1 to 6 ----
    // The collaboration that clothes belong to, or 0: for the clothes that the character wears now, or for any others.
    int getCollaboIdIfCollaboClothesId(int charaId) const;
    int getCollaboIdIfCollaboClothesId(int charaId, int clothesId) const;
    bool isCollaboCharaModeWithCollaboIdInCollaboTerm(int collaboId) const;
    bool isCollaboCharaModeWithCharaIdInCollaboTerm(int charaId) const;
    // What the character says in a collaboration. Without a role in it, these are the usual lines.
    CollaboCharaEntity getCurrCollaboCharaData(CharaType chara, int collaboId) const;
    CollaboCharaEntity getLines(CharaType chara) const;  // what the character says in its present clothes
    // How the character selection introduces a character. In collaboration clothes, this is the role's introduction.
    struct Introduction {
        std::string description;
        std::optional<std::string> voice;  // none when a collaboration that is over does not allow it any more
    };
    Introduction getIntroduction(CharaType chara) const;
    std::string getNotificationAppeal() const;  // how the open collaboration asks the player to allow notifications
    std::string getCollaboCharaNameIfCollaboStoryClothesId(int charaId, int clothesId) const;  // "" for usual clothes
    std::string getCollaboCharaNameImagePath(int charaId, int collaboId) const;
    std::vector<CollaboDiceSquareEntity> getCollaboDiceRecoveryInfoList() const;
    std::vector<CollaboLoginBonusPhraseEntity> getCollaboLoginBonusPhraseInfoList() const;
    void playCollaboTitleVoice() const;

    // ---- The player's progress ----
    void cachePlayerCollaboInfo();  // called by the title screen
    bool getIsCachePlayerData() const { return _player.has_value(); }
    PlayerCollaboEntity getPlayerCollaboInfo() const { return _player.value_or(PlayerCollaboEntity()); }
    // Shows the collaboration's story once. `onStory` has to move to the story's scene.
    void moveToCollaboStoryIfNeed(SceneType returnTo, const std::function<void()>& onStory,
                                  const std::function<void()>& onNoStory);
    void addCollaboClothesAndChangeCharaClothes();  // gives each role's clothes once

private:
    const CollaboBaseEntity* getOpenCollabo() const;

    mutable std::optional<CollaboBaseEntity> _openCollabo;
    bool _isPlayInCollaboTerm = false;
    std::optional<PlayerCollaboEntity> _player;  // the player's progress
    std::string _playedName;                     // of the collaboration that was open on the title screen
};
