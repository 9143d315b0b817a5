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

struct AlbumClothesInfo : ClothesEntity {
    bool isOwned = false, isNew = false;
};
// A costume of a story character. Placeholders are blank cards on a page that has fewer costumes than the other pages.
struct AlbumRealClothesInfo {
    int clothesId = 0;
    bool isUnlocked = false, isPlaceholder = false;
};
struct AlbumPresentInfo : PresentEntity {
    bool isReceived = false;
};

// What the player has collected: clothes, costumes, voices, presents and photos. Characters wear clothes on the boards,
// and costumes in the stories. Costumes are called "real clothes" in the functions' names.
//
// `storyChara` is a character's number in the stories, from 1 to 16: first the party's six characters, then the six sub
// characters (in another order than that of SubCharaType), and then characters who only appear in the stories.
class AlbumService : public engine::Ref {
public:
    // ---- Character numbers ----
    static int convertToStoryCharaId(CharaType chara) { return idOf(chara); }
    static int convertToStoryCharaId(SubCharaType chara);
    static CharaType convertToCharaType(int storyChara) { return charaOf(storyChara); }
    static SubCharaType convertToSubCharaType(int storyChara);
    // Call this only for the party's characters and the sub characters.
    static std::string getDescription(int storyChara);

    // ---- Clothes ----
    std::vector<AlbumClothesInfo> getColothesInfoList(CharaType chara) const;  // in the album's order
    void wearClothes(CharaType chara, int clothesId);                          // the next save stores them

    // ---- Costumes ----
    std::vector<AlbumRealClothesInfo> getRealClothesList(int storyChara) const;  // in the order of their ids
    int getMaxRealClothesCount() const;                                          // of the character who has the most
    std::string getRealClothesLockText(int storyChara, int clothesId) const;
    int getCurrRealClothesId(int storyChara) const;  // the costume that the album shows
    void updateRealClothes(int storyChara, int clothesId);
    std::vector<AlbumCharaDetail2ndEntity> getAlbumCharaDetailEntityList(int storyChara, int clothesId) const;

    // ---- Voices and presents ----
    // `onlyUnlocked`: only those for the trip levels that the character has reached.
    std::vector<AlbumVoiceEntity> getAlbumVoiceEntityQueue(int storyChara, bool onlyUnlocked) const;
    std::vector<AlbumPresentInfo> getPresenetInfoList(CharaType chara) const;

    // ---- Photos. Each has a row in the save, and a file in the writable folder ----
    // The photo becomes the first of its page. False: it cannot be stored, and nothing changes.
    bool saveCaptureChara(int roomId, CharaType chara, std::int64_t capturedAt, const std::string& file);
    bool saveCaptureSubChara(int roomId, SubCharaType chara, std::int64_t capturedAt, const std::string& file);
    std::vector<PlayerCaptureCharaEntity> getCaptureCharaEntityList(CharaType chara);
    std::vector<PlayerCaptureSubCharaEntity> getCaptureSubCharaEntityList();
    void deleteCaptureChara(const PlayerCaptureCharaEntity& photo);        // also deletes the file
    void deleteCaptureSubChara(const PlayerCaptureSubCharaEntity& photo);  // also deletes the file
    // `ids` has to contain the id of each photo once, in the new order.
    void reorderCaptureCharaEntityList(const std::vector<int>& ids);
    void reorderCaptureSubCharaEntityList(const std::vector<int>& ids);
    void finishAlbumTutorial();  // the player was shown how to delete photos
    // Call this at the game's start. Deletes photo files that the album does not list: older versions left them behind,
    // and so does a game that is killed before the player has decided to keep a new photo.
    void deleteUnusedCaptureFile();
    // Call this before taking a photo that the player may not keep.
    void cleanUpPhotosAtNextStart();
};
