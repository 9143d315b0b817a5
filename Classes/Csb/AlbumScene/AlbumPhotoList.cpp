#include "Csb/AlbumScene/AlbumPhotoList.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Game/CSPopupAlert.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "engine/base/Frame.h"
#include "engine/io/Files.h"

using namespace engine;

// Finds the album's photos of a character, which the service calls captures. Each photo comes with the function that
// deletes it from the album.
std::vector<AlbumPhotoList::Photo> AlbumPhotoList::findPhotosOf(int storyChara) {
    AlbumService* album = game()->getAlbumSvc();
    std::vector<Photo> photos;
    const bool isInParty = storyChara <= StoryCharaSeqDTO::lastOfParty;
    if (isInParty) {
        for (auto& photo : album->getCaptureCharaEntityList(AlbumService::convertToCharaType(storyChara)))
            photos.push_back({.file = photo.filePath, .erase = [=] { album->deleteCaptureChara(photo); }});
    } else {  // one of the six sub characters, who share one list of photos
        for (auto& photo : album->getCaptureSubCharaEntityList())
            photos.push_back({.file = photo.filePath, .erase = [=] { album->deleteCaptureSubChara(photo); }});
    }
    return photos;
}

// Lists the character's photos, or shows a notice that there are none. Below the list is a button with which the
// player can delete photos.
bool AlbumPhotoList::init() {
    AlbumListBase::init();
    _photos = findPhotosOf(_chara);
    std::vector<Panel*> cells;
    for (Photo& photo : _photos) cells.push_back(createCell(photo));
    setItems(cells);
    loadPictures();
    need(getCsb(), "no_photos")->setVisible(_photos.empty());  // says that there are no photos
    setDeleteMode(false);  // the delete button may still show that the mode was on at the last visit to this tab
    showDeleteButton();
    return true;
}

// Shows the button that turns delete mode on and off. If the player has photos but has never used the button, a hand
// points at it.
void AlbumPhotoList::showDeleteButton() {
    Node* deleteButton = need(getCsb(), deleteButtonPath);
    deleteButton->setVisible(true);
    addButton(deleteButtonPath, [this] { onTapDustBox(); });
    const bool wasUsed = player().is_finished_album_tutorial;
    if (!wasUsed && !_photos.empty()) addTutorialHand(deleteButton);
}

// The hand points down at the delete button, as there is no room for the hand below it.
void AlbumPhotoList::addTutorialHand(Node* deleteButton) {
    _tutorialHand = make<CSTutorialHand>();
    _tutorialHand->turnOver();       // the hand points to the right instead of the left
    _tutorialHand->setRotation(90);  // clockwise, so that the hand points down
    _tutorialHand->setPosition({deleteButton->size().width / 2, deleteButton->size().height / 2});
    deleteButton->addChild(_tutorialHand);
    _tutorialHand->playTapAnimation();
}

// Hides the delete button and the notice that there are no photos. Both belong to the album's screen, and would
// otherwise stay visible behind the next list.
void AlbumPhotoList::onExit() {
    for (const char* name : {deleteButtonPath, "no_photos"}) need(getCsb(), name)->setVisible(false);
    if (_tutorialHand) _tutorialHand->removeFromParent();
    AlbumListBase::onExit();
}

Panel* AlbumPhotoList::createCell(Photo& photo) {
    photo.picture = make<CSAlbumListItem>();
    photo.picture->onTapDelete = [this, photo] { showDeleteConfirmPopup(photo); };
    return createListViewItem(photo.picture, [this, photo] { onTapPhoto(photo); });
}

// Opens the photo for sharing or, after a tap on the delete button, asks whether to delete the photo. Ignores the tap
// while the tutorial's hand points at the delete button, and while an empty page disappears.
void AlbumPhotoList::onTapPhoto(const Photo& photo) {
    const bool isTutorial = _tutorialHand != nullptr;
    if (isTutorial || _isRemovingPage) return;
    if (_isInDeleteMode)
        showDeleteConfirmPopup(photo);
    else
        openPopup(this, make<CSPopupShare>(CSPopupShare::Type::Album, writablePath() + photo.file));
}

// Loads only the photos of the current page and its two neighbours, and unloads the others. There may be a thousand
// photos, too many for the phone's memory.
void AlbumPhotoList::loadPictures() {
    const int currentPage = getPages()->currentPage();
    for (std::size_t i = 0; i < _photos.size(); ++i) {
        const int page = static_cast<int>(i) / itemsOnPage;
        const bool isNear = std::abs(page - currentPage) <= 1;
        _photos[i].picture->setPhotoImage(isNear ? _photos[i].file : "");  // "" unloads the picture
    }
}

// ---- Deleting ----

// Called for a tap on the delete button. Turns delete mode on or off. If a hand points at the button, the tap also
// opens a popup that explains how to delete photos.
void AlbumPhotoList::onTapDustBox() {
    const bool isTutorial = _tutorialHand != nullptr;
    if (isTutorial)
        showTutorialPopup();
    else
        setDeleteMode(!_isInDeleteMode);
}

// Called when the player taps the delete button while the picture of a hand points at it. Removes the hand for good. A
// popup explains how to delete photos, and asks whether the player wants to do so now.
void AlbumPhotoList::showTutorialPopup() {
    _tutorialHand->removeFromParent();
    _tutorialHand = nullptr;
    game()->getAlbumSvc()->finishAlbumTutorial();  // stores that the hand is no longer needed
    setDeleteMode(true);
    auto* popup = make<CSPopupAlert>(CSPopupAlert::BtnType::DecideClose, game()->getWordParam().tutorial_album_photo);
    popup->onTapCancelBtn = [this] { setDeleteMode(false); };  // the player does not want to delete photos now
    openPopup(this, popup);
}

void AlbumPhotoList::setDeleteMode(bool canDelete) {
    _isInDeleteMode = canDelete;
    std::string picture = canDelete ? "btn_dustBOX_02.png" : "btn_dustBOX_01.png";
    need<Button>(getCsb(), deleteButtonPath)->setPictures(picture, picture);
    for (const Photo& photo : _photos) photo.picture->setDeleteMode(canDelete);
}

// Asks whether to delete the photo. If the player agrees, deletes its file and removes its cell from the list.
void AlbumPhotoList::showDeleteConfirmPopup(const Photo& photo) {
    // While the empty last page is being removed, no photo can be deleted.
    if (_isRemovingPage) return;
    RefPtr<Panel> cell = static_cast<Panel*>(photo.picture->parent());  // stays alive until the player has answered
    auto* popup = make<CSPopupSelect>("削除しますか？");                // "Delete this?"
    popup->onTapYes = [this, cell, deletePhoto = photo.erase] {
        deletePhoto();
        removePhotoCell(cell);
    };
    openPopup(this, popup);
}

// Removes a deleted photo from its page. The photos behind it move up, and the last page may become empty.
void AlbumPhotoList::removePhotoCell(Panel* cell) {
    std::erase_if(_photos, [cell](const Photo& photo) { return photo.picture->parent() == cell; });
    need(getCsb(), "no_photos")->setVisible(_photos.empty());

    const auto& grids = getGrids();
    for (std::size_t page = 0; page < grids.size(); ++page) {
        const bool isOnPage = grids[page]->getIndex(cell) >= 0;
        if (!isOnPage) continue;
        grids[page]->removeItem(cell);
        fillGapOnPage(page);
        loadPictures();  // photos that have moved nearer may not be loaded yet
        removeEmptyLastPage();
        return;
    }
}

// Called when a photo has been deleted from `page`, which is on the screen. The first photo of each later page moves to
// the end of the page before it.
void AlbumPhotoList::fillGapOnPage(std::size_t page) {
    const auto& grids = getGrids();
    for (std::size_t next = page + 1; next < grids.size(); ++next) {
        RefPtr<Widget> firstPhoto = grids[next]->getItem(0);  // stays alive while it changes pages
        if (!firstPhoto) break;
        grids[next]->removeItem(firstPhoto);
        grids[next - 1]->addItem(firstPhoto);
    }
    // Moves the photos to their new places: at once on the hidden pages, and slowly on this page.
    for (std::size_t next = page + 1; next < grids.size(); ++next) grids[next]->pack();
    grids[page]->packWithAnimation();
}

// Removes the last page if its only photo was deleted. If the player sees this page, the view first turns to the page
// before it.
void AlbumPhotoList::removeEmptyLastPage() {
    const bool isLastPageEmpty = !getGrids().back()->getItem(0);
    const bool isOnlyPage = getGrids().size() == 1;  // stays, even if it is empty
    if (!isLastPageEmpty || isOnlyPage) return;

    const int currentPage = getPages()->currentPage();
    const bool isLastPageShown = currentPage + 1 == getPages()->count();
    if (isLastPageShown) {
        _isRemovingPage = true;
        setPageTurningEnabled(false);
        getPages()->scrollToPage(currentPage - 1);  // then onPageSettled() removes the empty page
    } else {
        removeLastPage();
    }
}

// Called when a page has been turned. If removeEmptyLastPage() has turned away from an empty last page, the empty page
// is removed now.
void AlbumPhotoList::onPageSettled() {
    if (!_isRemovingPage) {
        updatePageGuide();
        return;
    }
    removeLastPage();
    scheduleOnce(this, "delay_update_allow", [this] {  // in the next frame, the player can use the pages again
        _isRemovingPage = false;
        setPageTurningEnabled(true);
    });
}
