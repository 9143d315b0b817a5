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

// Collaborations: for some weeks the travellers dress up as characters of another story, with other names, lines and
// voices, and tell a story of it once.
class CollaborationService : public engine::Ref {
public:
    // ---- The period ----
    std::vector<CollaboBaseEntity> getCurrTermInfoList() const;  // those that run now
    // The collaboration that the game shows. Once found it is kept until the game restarts, so that the screens do not
    // change in front of the player when it ends; isInCollaborationTerm() says whether it still runs.
    int getOpenCollaboId() const;  // 0: none
    std::string getCollaboName() const;
    bool isInCollaborationTerm() const;
    void clearCollaboCacheData() { _shown.reset(); }  // the open collaboration is looked up again

    void setIsPlayInCollaboTerm(bool isPlaying) { _isPlayInCollaboTerm = isPlaying; }
    bool canShowCollaboStartPopup() const { return !_isPlayInCollaboTerm && isInCollaborationTerm(); }
    // Not for a player who was offline while it ran, and so never saw it.
    bool canShowCollaboEndPopup() const {
        return _isPlayInCollaboTerm && getIsCachePlayerData() && !isInCollaborationTerm();
    }
    std::string getCollaboStartPrompt() const;
    std::string getCollaboEndPrompt() const;  // names the one that ran at cachePlayerCollaboInfo()

    // ---- Clothes, lines and names. Characters are 1 to 6 ----
    // The collaboration that clothes belong to, or 0: for the clothes that the character wears now, or for any others.
    int getCollaboIdIfCollaboClothesId(int charaId) const;
    int getCollaboIdIfCollaboClothesId(int charaId, int clothesId) const;
    bool isCollaboCharaModeWithCollaboIdInCollaboTerm(int collaboId) const;
    bool isCollaboCharaModeWithCharaIdInCollaboTerm(int charaId) const;
    // What the character says; the usual lines where the collaboration has none.
    CollaboCharaEntity getCurrCollaboCharaData(CharaType chara, int collaboId) const;
    CollaboCharaEntity getLines(CharaType chara) const;  // in the clothes that she wears now
    // In collaboration clothes a character is described as her role, and speaks as it while the collaboration allows
    // that.
    struct Introduction {
        std::string description;
        std::optional<std::string> voice;
    };
    Introduction getIntroduction(CharaType chara) const;
    std::string getNotificationAppeal() const;  // in the open collaboration's wording
    std::string getCollaboCharaNameIfCollaboStoryClothesId(int charaId, int clothesId) const;  // "" for usual clothes
    std::string getCollaboCharaNameImagePath(int charaId, int collaboId) const;
    std::vector<CollaboDiceSquareEntity> getCollaboDiceRecoveryInfoList() const;
    std::vector<CollaboLoginBonusPhraseEntity> getCollaboLoginBonusPhraseInfoList() const;
    void playCollaboTitleVoice() const;

    // ---- The player's progress ----
    void cachePlayerCollaboInfo();  // called on the title screen
    bool getIsCachePlayerData() const { return _player.has_value(); }
    PlayerCollaboEntity getPlayerCollaboInfo() const { return _player.value_or(PlayerCollaboEntity()); }
    // The story is told once; `onStory` moves to its scene.
    void moveToCollaboStoryIfNeed(SceneType returnTo, const std::function<void()>& onStory,
                                  const std::function<void()>& onNoStory);
    void addCollaboClothesAndChangeCharaClothes();  // only once for each role

private:
    const CollaboBaseEntity* shown() const;

    mutable std::optional<CollaboBaseEntity> _shown;
    bool _isPlayInCollaboTerm = false;
    std::optional<PlayerCollaboEntity> _player;
    std::string _playedName;
};
