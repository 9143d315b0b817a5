#pragma once
#include "DataModel/Album/AlbumCharaDetail2ndEntity.h"
#include "DataModel/Album/AlbumVoiceEntity.h"
#include "DataModel/Album/PlayerCaptureCharaEntity.h"
#include "DataModel/Album/PlayerCaptureSubCharaEntity.h"
#include "DataModel/Party/CharaType.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Room/PresentEntity.h"
#include "engine/base/Ref.h"

// Clothes of a party member, as the album lists them: those that the player owns, and those that a visitor may bring.
struct AlbumClothesInfo : ClothesEntity {
    bool isOwned = false, isNew = false;
};
// A costume of a story character. Placeholders fill up a page that has fewer costumes than others.
struct AlbumRealClothesInfo {
    int clothesId = 0;
    bool isUnlocked = false, isPlaceholder = false;
};
// A present in the album, and whether the player has received it.
struct AlbumPresentInfo : PresentEntity {
    bool isReceived = false;
};

// What the player has collected: clothes, costumes with their poses, voices, presents and photos. Clothes are worn on
// the boards, and costumes are how the characters look in the stories.
//
// `storyChara` is a number from 1 to 16: the party's six characters, the six sub characters in another order than that
// of SubCharaType, and others who only appear in the stories.
class AlbumService : public engine::Ref {
public:
    // ---- Character numbers ----
    static int convertToStoryCharaId(CharaType chara) { return idOf(chara); }
    static int convertToStoryCharaId(SubCharaType chara);
    static CharaType convertToCharaType(int storyChara) { return charaOf(storyChara); }
    static SubCharaType convertToSubCharaType(int storyChara);
    static std::string getDescription(int storyChara);  // of one of the party, or a sub character

    // ---- Clothes: first the player's, beginning with the latest, then the usual ones, then those still to be won ----
    std::vector<AlbumClothesInfo> getColothesInfoList(CharaType chara) const;
    void wearClothes(CharaType chara, int clothesId);  // stored with the next save

    // ---- Costumes ----
    std::vector<AlbumRealClothesInfo> getRealClothesList(int storyChara) const;
    int getMaxRealClothesCount() const;
    std::string getRealClothesLockText(int storyChara, int clothesId) const;  // how to unlock it
    int getCurrRealClothesId(int storyChara) const;                           // the costume that the album shows
    void updateRealClothes(int storyChara, int clothesId);
    std::vector<AlbumCharaDetail2ndEntity> getAlbumCharaDetailEntityList(int storyChara, int clothesId) const;  // poses

    // ---- Voices and presents ----
    std::vector<AlbumVoiceEntity> getAlbumVoiceEntityQueue(int storyChara, bool onlyUnlocked) const;
    std::vector<AlbumPresentInfo> getPresenetInfoList(CharaType chara) const;

    // ---- Photos: a row and a file in the writable folder for each. Lists begin with the newest ----
    // Returns false when the photo could not be stored; the other photos are then unchanged.
    bool saveCaptureChara(int roomId, CharaType chara, std::int64_t capturedAt, const std::string& file);
    bool saveCaptureSubChara(int roomId, SubCharaType chara, std::int64_t capturedAt, const std::string& file);
    std::vector<PlayerCaptureCharaEntity> getCaptureCharaEntityList(CharaType chara);
    std::vector<PlayerCaptureSubCharaEntity> getCaptureSubCharaEntityList();  // of all sub characters
    void deleteCaptureChara(const PlayerCaptureCharaEntity& photo);
    void deleteCaptureSubChara(const PlayerCaptureSubCharaEntity& photo);
    // Reorders the photos; `ids` has to list each of them once.
    void reorderCaptureCharaEntityList(const std::vector<int>& ids);
    void reorderCaptureSubCharaEntityList(const std::vector<int>& ids);
    void finishAlbumTutorial();  // the player has been shown how to delete photos
    // Deletes the photo files that no row names: older versions left some behind, and so does a game that is killed
    // before the player has decided to keep a new photo. Does so once, and again after scheduleUnusedFileCleanup().
    void deleteUnusedCaptureFile();
    void scheduleUnusedFileCleanup();  // call before a photo is taken
};
