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
    std::vector<CollaboBaseEntity> getCurrTermInfoList() const;
    // Stays the same until the game restarts, so that no screen changes in front of the player when the collaboration
    // ends. isInCollaborationTerm() tells whether it still runs.
    int getOpenCollaboId() const;  // 0: none
    std::string getCollaboName() const;
    bool isInCollaborationTerm() const;
    void clearCollaboCacheData() { _openCollabo.reset(); }

    // Call this with true when the player was told that a collaboration runs, and with false when told that it is over.
    void setIsPlayInCollaboTerm(bool isPlaying) { _isPlayInCollaboTerm = isPlaying; }
    bool canShowCollaboStartPopup() const { return !_isPlayInCollaboTerm && isInCollaborationTerm(); }
    // The player only takes part in a collaboration if the game starts while it runs, as this loads the progress.
    // Otherwise, as after a long time offline, no popup tells of its end.
    bool canShowCollaboEndPopup() const {
        return _isPlayInCollaboTerm && getIsCachePlayerData() && !isInCollaborationTerm();
    }
    std::string getCollaboStartPrompt() const;
    std::string getCollaboEndPrompt() const;

    // ---- Clothes, lines and names. Characters are 1 to 6 ----
    int getCollaboIdIfCollaboClothesId(int charaId) const;  // of the clothes that the character wears; 0: none
    int getCollaboIdIfCollaboClothesId(int charaId, int clothesId) const;    // 0: none
    bool isCollaboCharaModeWithCollaboIdInCollaboTerm(int collaboId) const;  // whether this collaboration is open
    // Whether the character wears clothes of the open collaboration.
    bool isCollaboCharaModeWithCharaIdInCollaboTerm(int charaId) const;
    // The lines of the character's role in this collaboration. Without a role there, its usual lines.
    CollaboCharaEntity getCurrCollaboCharaData(CharaType chara, int collaboId) const;
    // In clothes of the open collaboration, these are the lines of the character's role there.
    CollaboCharaEntity getLines(CharaType chara) const;
    std::string getIntroduction(CharaType chara) const;
    // Goes with getIntroduction(). Nullopt: the clothes are from an earlier collaboration, whose voices the game must
    // not play any more.
    std::optional<std::string> getIntroductionVoice(CharaType chara) const;
    std::string getNotificationAppeal() const;  // asks the player to allow notifications
    // The role that the character plays in these clothes; "" for usual clothes.
    std::string getCollaboCharaNameIfCollaboStoryClothesId(int charaId, int clothesId) const;
    std::string getCollaboCharaNameImagePath(int charaId, int collaboId) const;
    // What the open collaboration's characters say on a square that gives dice, and with the login bonus.
    std::vector<CollaboDiceSquareEntity> getCollaboDiceRecoveryInfoList() const;
    std::vector<CollaboLoginBonusPhraseEntity> getCollaboLoginBonusPhraseInfoList() const;
    void playCollaboTitleVoice() const;  // a random one

    // ---- The player's progress ----
    void cachePlayerCollaboInfo();  // called by the title screen: loads the progress
    bool getIsCachePlayerData() const { return _progress.has_value(); }
    PlayerCollaboEntity getPlayerCollaboInfo() const { return _progress.value_or(PlayerCollaboEntity()); }
    // Called, like the next function, when the game leaves the title screen. Calls `onNoStory` if the player has seen
    // the story, else `onStory`, which has to open the story's scene. That scene then leads to `returnTo`.
    void moveToCollaboStoryIfNeed(SceneType returnTo, const std::function<void()>& onStory,
                                  const std::function<void()>& onNoStory);
    void addCollaboClothesAndChangeCharaClothes();

private:
    const CollaboBaseEntity* getOpenCollabo() const;
    void prepareStory(const CollaboBaseEntity& collabo, SceneType returnTo);
    void markStoryAsSeen();

    mutable std::optional<CollaboBaseEntity> _openCollabo;
    bool _isPlayInCollaboTerm = false;
    std::optional<PlayerCollaboEntity> _progress;
    std::string _playedName;  // of the collaboration that _progress belongs to
};
