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

// Collaborations with other works: for some weeks, the party's characters can dress up as the characters of another
// story. Each then plays a role, with its own name, lines and voice. The collaboration's own story is shown once.
class CollaborationService : public engine::Ref {
public:
    // ---- The period ----
    std::vector<CollaboBaseEntity> getCurrTermInfoList() const;  // the collaborations that run now
    // The open collaboration stays the same until the game restarts, so that no screen changes in front of the player
    // when it ends. isInCollaborationTerm() tells whether it still runs.
    int getOpenCollaboId() const;                           // the collaboration that the screens show; 0: none
    std::string getCollaboName() const;                     // the name of the collaboration that the screens show
    bool isInCollaborationTerm() const;                     // whether a collaboration runs now
    void clearCollaboCacheData() { _openCollabo.reset(); }  // makes the next call look for the open collaboration again

    // Call this with true when the title screen or a popup has told the player that a collaboration runs, and with
    // false when a popup has told the player that it is over.
    void setIsPlayInCollaboTerm(bool isPlaying) { _isPlayInCollaboTerm = isPlaying; }
    bool canShowCollaboStartPopup() const { return !_isPlayInCollaboTerm && isInCollaborationTerm(); }
    // Whether to tell the player that the collaboration is over. False if the player was offline while the
    // collaboration ran.
    bool canShowCollaboEndPopup() const {
        return _isPlayInCollaboTerm && getIsCachePlayerData() && !isInCollaborationTerm();
    }
    std::string getCollaboStartPrompt() const;  // the text of the popup that announces the collaboration
    std::string getCollaboEndPrompt() const;    // the text of the popup that tells that the collaboration is over

    // ---- Clothes, lines and names. Characters are 1 to 6 ----
    int getCollaboIdIfCollaboClothesId(int charaId) const;  // the collaboration of the character's clothes; 0: none
    int getCollaboIdIfCollaboClothesId(int charaId, int clothesId) const;  // the collaboration of the clothes; 0: none
    bool isCollaboCharaModeWithCollaboIdInCollaboTerm(int collaboId) const;  // whether this collaboration is open
    // Whether the character wears clothes of the open collaboration.
    bool isCollaboCharaModeWithCharaIdInCollaboTerm(int charaId) const;
    // What the character says in a collaboration. Returns the usual lines if the character has no role in it.
    CollaboCharaEntity getCurrCollaboCharaData(CharaType chara, int collaboId) const;
    // What the character says. In clothes of the open collaboration, these are the lines of its role there.
    CollaboCharaEntity getLines(CharaType chara) const;
    std::string getIntroduction(CharaType chara) const;  // the text that introduces the character in the selection
    // The voice that goes with getIntroduction(). Nullopt: the clothes are from an earlier collaboration, whose voices
    // the game must not play any more.
    std::optional<std::string> getIntroductionVoice(CharaType chara) const;
    std::string getNotificationAppeal() const;  // the text that asks the player to allow notifications
    // The name of the role that the character plays in these clothes; "" for usual clothes.
    std::string getCollaboCharaNameIfCollaboStoryClothesId(int charaId, int clothesId) const;
    std::string getCollaboCharaNameImagePath(int charaId, int collaboId) const;  // a picture of the role's name
    // What the open collaboration's characters say on a square that gives dice.
    std::vector<CollaboDiceSquareEntity> getCollaboDiceRecoveryInfoList() const;
    // What the open collaboration's characters say when they hand out the login bonus.
    std::vector<CollaboLoginBonusPhraseEntity> getCollaboLoginBonusPhraseInfoList() const;
    void playCollaboTitleVoice() const;  // plays one of the collaboration's voices at random, on the title screen

    // ---- The player's progress ----
    void cachePlayerCollaboInfo();  // called by the title screen: loads the player's progress
    bool getIsCachePlayerData() const { return _progress.has_value(); }  // whether the player's progress was loaded
    // The player's progress in the collaboration; blank if it was not loaded.
    PlayerCollaboEntity getPlayerCollaboInfo() const { return _progress.value_or(PlayerCollaboEntity()); }
    // Calls `onStory` if the player has not seen the collaboration's story, else `onNoStory`. `onStory` has to open the
    // story's scene, which then leads to `returnTo`.
    void moveToCollaboStoryIfNeed(SceneType returnTo, const std::function<void()>& onStory,
                                  const std::function<void()>& onNoStory);
    // Gives the player the clothes of the open collaboration, and dresses the characters in them. The first call
    // during a collaboration does this for all its clothes, later calls only for clothes that the player does not own.
    void addCollaboClothesAndChangeCharaClothes();

private:
    const CollaboBaseEntity* getOpenCollabo() const;  // the collaboration that the screens show; null: none
    // Makes the story's scene play the collaboration's story next.
    void prepareStory(const CollaboBaseEntity& collabo, SceneType returnTo);
    void markStoryAsSeen();  // stores that the player has seen the collaboration's story

    mutable std::optional<CollaboBaseEntity> _openCollabo;
    bool _isPlayInCollaboTerm = false;
    std::optional<PlayerCollaboEntity> _progress;
    std::string _playedName;  // the name of the collaboration that _progress belongs to
};
