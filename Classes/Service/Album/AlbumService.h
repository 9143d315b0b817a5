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

// Clothes of a party member. The album lists the clothes that the player owns, and those that the player can still get
// from a visitor.
struct AlbumClothesInfo : ClothesEntity {
    bool isOwned = false, isNew = false;
};
// A costume of a story character. Placeholders are blank cards on a page that has fewer costumes than the other pages.
struct AlbumRealClothesInfo {
    int clothesId = 0;
    bool isUnlocked = false, isPlaceholder = false;
};
// A present in the album, and whether the player has received it.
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
    static int convertToStoryCharaId(SubCharaType chara);  // the character's number in the stories
    static CharaType convertToCharaType(int storyChara) { return charaOf(storyChara); }
    static SubCharaType convertToSubCharaType(int storyChara);  // the character with this number in the stories
    // Call this only for the party's characters and the sub characters.
    static std::string getDescription(int storyChara);  // the text that the album has about the character

    // ---- Clothes ----
    // The clothes that the player has for this character, and those that a visitor can still bring.
    std::vector<AlbumClothesInfo> getColothesInfoList(CharaType chara) const;
    void wearClothes(CharaType chara, int clothesId);  // changes the character's clothes; the next save stores them

    // ---- Costumes ----
    std::vector<AlbumRealClothesInfo> getRealClothesList(int storyChara) const;  // the costumes on the character's page
    int getMaxRealClothesCount() const;  // the number of costumes of the character who has the most
    std::string getRealClothesLockText(int storyChara, int clothesId) const;  // tells how to unlock the costume
    int getCurrRealClothesId(int storyChara) const;                           // the costume that the album shows
    void updateRealClothes(int storyChara, int clothesId);                    // stores which costume the album shows
    // The poses in which the album can show the character in this costume.
    std::vector<AlbumCharaDetail2ndEntity> getAlbumCharaDetailEntityList(int storyChara, int clothesId) const;

    // ---- Voices and presents ----
    // The character's voice lines: all, or only those that the party's trip levels have unlocked.
    std::vector<AlbumVoiceEntity> getAlbumVoiceEntityQueue(int storyChara, bool onlyUnlocked) const;
    // Each present tells whether the player has received it.
    std::vector<AlbumPresentInfo> getPresenetInfoList(CharaType chara) const;  // all presents that the character gives

    // ---- Photos. Each has a row in the save, and a file in the writable folder ----
    // Adds a photo to the album, as the first of its page. Returns false, and changes nothing, when the photo cannot be
    // stored.
    bool saveCaptureChara(int roomId, CharaType chara, std::int64_t capturedAt, const std::string& file);
    // Adds a photo of a sub character to the album, as saveCaptureChara() does for the party's characters.
    bool saveCaptureSubChara(int roomId, SubCharaType chara, std::int64_t capturedAt, const std::string& file);
    std::vector<PlayerCaptureCharaEntity> getCaptureCharaEntityList(CharaType chara);  // the photos of this character
    std::vector<PlayerCaptureSubCharaEntity> getCaptureSubCharaEntityList();  // the photos of all sub characters
    void deleteCaptureChara(const PlayerCaptureCharaEntity& photo);           // deletes the photo's row and its file
    void deleteCaptureSubChara(const PlayerCaptureSubCharaEntity& photo);     // deletes the photo's row and its file
    // Both functions store `ids` as the new order of the photos. `ids` has to contain the id of each photo once.
    void reorderCaptureCharaEntityList(const std::vector<int>& ids);
    void reorderCaptureSubCharaEntityList(const std::vector<int>& ids);
    void finishAlbumTutorial();  // stores that the player was shown how to delete photos
    // Call this at the game's start. Deletes the photo files that the album does not list: older versions left them
    // behind, and so does a game that is killed before the player has decided to keep a new photo. Does nothing if no
    // photo was taken since the last cleanup.
    void deleteUnusedCaptureFile();
    // Makes the next start of the game delete unused photo files. Call this before taking a photo that the player may
    // not keep.
    void cleanUpPhotosAtNextStart();
};
