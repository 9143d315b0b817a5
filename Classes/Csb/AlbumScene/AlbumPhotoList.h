#pragma once
#include "Csb/AlbumScene/AlbumListBase.h"
#include "Csb/AlbumScene/CSAlbumListItem.h"
#include "Csb/Tutorial/CSTutorialHand.h"

// The album's list of the photos taken of one character in the player's rooms. A tap opens a photo for sharing. After a
// tap on the delete button, the player can delete photos. On the first visit a hand points at the delete button.
class AlbumPhotoList : public AlbumListBase {
public:
    AlbumPhotoList(int storyChara, engine::Node* screen) : AlbumListBase(screen), _chara(storyChara) {}
    bool init() override;
    void onExit() override;

protected:
    void onPageMoved() override { loadPictures(); }
    void onPageSettled() override;

private:
    static constexpr const char* deleteButtonPath = "//btn_dustBOX";  // in the album's screen
    struct Photo {
        std::string file;                    // the photo's file in the writable folder
        std::function<void()> erase;         // removes the photo from the album and deletes its file
        CSAlbumListItem* picture = nullptr;  // shows the photo in the list
    };
    static std::vector<Photo> findPhotosOf(int storyChara);  // returns all photos of this character in the album
    engine::Panel* createCell(Photo& photo);
    void onTapPhoto(const Photo& photo);               // opens the photo or, in delete mode, asks whether to delete it
    void loadPictures();                               // loads the photos near the current page, and unloads all others
    void showDeleteButton();                           // shows the button that turns delete mode on and off
    void addTutorialHand(engine::Node* deleteButton);  // adds a hand that points at the delete button
    void onTapDustBox();                               // turns delete mode on or off, and explains it the first time
    void setDeleteMode(bool canDelete);                // true: a tap on a photo asks whether to delete the photo
    void showTutorialPopup();                          // explains how to delete photos
    void showDeleteConfirmPopup(const Photo& photo);
    void removePhotoCell(engine::Panel* cell);  // removes the cell of a deleted photo, and closes the gap
    void fillGapOnPage(std::size_t page);       // fills the gap of a deleted photo with the photos behind it
    void removeEmptyLastPage();                 // removes the last page if it has no photos left

    int _chara;
    bool _isInDeleteMode = false;
    bool _isRemovingPage = false;                  // true while the view turns away from the last page, which is empty
    engine::RefPtr<CSTutorialHand> _tutorialHand;  // points at the delete button; null after the first tap there
    std::vector<Photo> _photos;
};
