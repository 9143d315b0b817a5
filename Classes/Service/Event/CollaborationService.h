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
    // The open collaboration stays the same until the game restarts, so that no screen changes in front of the player
    // when it ends. isInCollaborationTerm() tells whether it still runs.
    int getOpenCollaboId() const;                           // the collaboration that the screens show; 0: none
    std::string getCollaboName() const;                     // the name of the collaboration that the screens show
    bool isInCollaborationTerm() const;                     // a collaboration runs now
    void clearCollaboCacheData() { _openCollabo.reset(); }  // so that the open collaboration is looked up again

    // Whether the player knows that a collaboration runs: from the title screen, or from the popup at its start.
    void setIsPlayInCollaboTerm(bool isPlaying) { _isPlayInCollaboTerm = isPlaying; }
    bool canShowCollaboStartPopup() const { return !_isPlayInCollaboTerm && isInCollaborationTerm(); }
    // Whether to tell the player that the collaboration is over. Not if the player was offline while it ran.
    bool canShowCollaboEndPopup() const {
        return _isPlayInCollaboTerm && getIsCachePlayerData() && !isInCollaborationTerm();
    }
    std::string getCollaboStartPrompt() const;  // the text of the popup that announces the collaboration
    std::string getCollaboEndPrompt() const;    // the text of the popup that tells that it is over

    // ---- Clothes, lines and names. Characters are 1 to 6 ----
    // The collaboration from which the character's clothes come; 0: the character wears usual ones.
    int getCollaboIdIfCollaboClothesId(int charaId) const;
    // The collaboration from which these clothes come; 0: they are usual ones.
    int getCollaboIdIfCollaboClothesId(int charaId, int clothesId) const;
    bool isCollaboCharaModeWithCollaboIdInCollaboTerm(int collaboId) const;  // this collaboration is open
    bool isCollaboCharaModeWithCharaIdInCollaboTerm(int charaId) const;      // wears the open collaboration's clothes
    // What the character says in a collaboration. Returns the usual lines if the character has no role in it.
    CollaboCharaEntity getCurrCollaboCharaData(CharaType chara, int collaboId) const;
    CollaboCharaEntity getLines(CharaType chara) const;  // what the character says in its present clothes
    // How the character selection introduces a character, by text and voice.
    struct Introduction {
        std::string description;
        std::optional<std::string> voice;  // none when a collaboration that is over does not allow it any more
    };
    Introduction getIntroduction(CharaType chara) const;
    std::string getNotificationAppeal() const;  // how the open collaboration asks the player to allow notifications
    std::string getCollaboCharaNameIfCollaboStoryClothesId(int charaId, int clothesId) const;  // the role's name
    std::string getCollaboCharaNameImagePath(int charaId, int collaboId) const;                // a picture of the name
    // What the open collaboration's characters say on a square that gives dice.
    std::vector<CollaboDiceSquareEntity> getCollaboDiceRecoveryInfoList() const;
    // What the open collaboration's characters say when they hand out the login bonus.
    std::vector<CollaboLoginBonusPhraseEntity> getCollaboLoginBonusPhraseInfoList() const;
    void playCollaboTitleVoice() const;  // a random voice on the title screen

    // ---- The player's progress ----
    void cachePlayerCollaboInfo();  // called by the title screen: loads the player's progress
    bool getIsCachePlayerData() const { return _player.has_value(); }  // whether the player's progress was loaded
    // The player's progress in the collaboration; blank if it was not loaded.
    PlayerCollaboEntity getPlayerCollaboInfo() const { return _player.value_or(PlayerCollaboEntity()); }
    // Decides whether the collaboration's story is still to be shown. `onStory` has to open the story's scene, which
    // then leads to `returnTo`.
    void moveToCollaboStoryIfNeed(SceneType returnTo, const std::function<void()>& onStory,
                                  const std::function<void()>& onNoStory);
    void addCollaboClothesAndChangeCharaClothes();  // gives the player each role's clothes, once

private:
    const CollaboBaseEntity* getOpenCollabo() const;  // null: none
    void markStoryAsSeen();                           // stores that the player has seen the collaboration's story

    mutable std::optional<CollaboBaseEntity> _openCollabo;
    bool _isPlayInCollaboTerm = false;
    std::optional<PlayerCollaboEntity> _player;  // the player's progress
    std::string _playedName;                     // the name of the collaboration that _player belongs to
};
