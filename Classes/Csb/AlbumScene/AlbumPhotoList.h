#pragma once
#include "Csb/AlbumScene/AlbumListBase.h"
#include "Csb/AlbumScene/CSAlbumListItem.h"
#include "Csb/Tutorial/CSTutorialHand.h"

// The photos of one character, taken in the player's rooms. A tap opens a photo for sharing or, in delete mode, asks
// whether to delete it.
class AlbumPhotoList : public AlbumListBase {
public:
    AlbumPhotoList(int storyChara, engine::Node* screen) : AlbumListBase(screen), _chara(storyChara) {}
    bool init() override;
    void onExit() override;

protected:
    void onPageMoved() override { loadPictures(); }
    void onPageSettled() override;

private:
    static constexpr const char* deleteButtonPath = "//btn_dustBOX";
    struct Photo {
        std::string file;             // in the writable folder
        std::function<void()> erase;  // removes the photo from the album and deletes its file
        CSAlbumListItem* picture = nullptr;
    };
    static std::vector<Photo> findPhotosOf(int storyChara);
    engine::Panel* createCell(Photo& photo);
    void onTapPhoto(const Photo& photo);
    void loadPictures();
    void showDeleteButton();
    void addTutorialHand(engine::Node* deleteButton);
    void onTapDustBox();
    void setDeleteMode(bool canDelete);
    void showTutorialPopup();
    void showDeleteConfirmPopup(const Photo& photo);
    void removePhotoCell(engine::Panel* cell);
    void fillGapOnPage(std::size_t page);
    void removeEmptyLastPage();

    int _chara;
    bool _isInDeleteMode = false;
    bool _isRemovingPage = false;                  // while the view turns away from the last page, which is empty
    engine::RefPtr<CSTutorialHand> _tutorialHand;  // null after the first tap on the delete button
    std::vector<Photo> _photos;
};
