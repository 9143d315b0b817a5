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

// Finds the photos that the album shows for a character. The six sub characters share one list, so each of them gets
// the photos of all six. The service calls photos captures.
std::vector<AlbumPhotoList::Photo> AlbumPhotoList::findPhotosOf(int storyChara) {
    AlbumService* album = game()->getAlbumSvc();
    std::vector<Photo> photos;
    const bool isInParty = storyChara <= StoryCharaSeqDTO::lastOfParty;
    if (isInParty) {
        for (auto& photo : album->getCaptureCharaEntityList(AlbumService::convertToCharaType(storyChara)))
            photos.push_back({.file = photo.filePath, .erase = [=] { album->deleteCaptureChara(photo); }});
    } else {  // a sub character
        for (auto& photo : album->getCaptureSubCharaEntityList())
            photos.push_back({.file = photo.filePath, .erase = [=] { album->deleteCaptureSubChara(photo); }});
    }
    return photos;
}

bool AlbumPhotoList::init() {
    AlbumListBase::init();
    _photos = findPhotosOf(_chara);
    std::vector<Panel*> cells;
    for (Photo& photo : _photos) cells.push_back(createCell(photo));
    setItems(cells);
    loadPictures();
    need(getCsb(), "no_photos")->setVisible(_photos.empty());
    setDeleteMode(false);  // the button may still show the delete mode of the last visit
    showDeleteButton();
    return true;
}

void AlbumPhotoList::showDeleteButton() {
    Node* deleteButton = need(getCsb(), deleteButtonPath);
    deleteButton->setVisible(true);
    addButton(deleteButtonPath, [this] { onTapDustBox(); });
    const bool wasUsed = player().is_finished_album_tutorial;
    if (!wasUsed && !_photos.empty()) addTutorialHand(deleteButton);
}

// Shows a new player where to tap. The hand points at the button from above, as there is no room below.
void AlbumPhotoList::addTutorialHand(Node* deleteButton) {
    _tutorialHand = make<CSTutorialHand>();
    _tutorialHand->turnOver();       // points to the right
    _tutorialHand->setRotation(90);  // points down
    _tutorialHand->setPosition({deleteButton->size().width / 2, deleteButton->size().height / 2});
    deleteButton->addChild(_tutorialHand);
    _tutorialHand->playTapAnimation();
}

// The delete button and the notice belong to the album's screen, and would stay visible behind the next list.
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

// Opens the photo for sharing or, in delete mode, asks whether to delete it. A new player first has to tap the delete
// button, at which a hand points: until then, photos ignore taps.
void AlbumPhotoList::onTapPhoto(const Photo& photo) {
    const bool isTutorial = _tutorialHand != nullptr;
    if (isTutorial || _isRemovingPage) return;
    if (_isInDeleteMode)
        showDeleteConfirmPopup(photo);
    else
        openPopup(this, make<CSPopupShare>(CSPopupShare::Type::Album, writablePath() + photo.file));
}

// Loads only the pictures on the open page and its neighbours: a phone's memory cannot hold a thousand photos.
void AlbumPhotoList::loadPictures() {
    const int currentPage = getPages()->currentPage();
    for (std::size_t i = 0; i < _photos.size(); ++i) {
        const int page = static_cast<int>(i) / itemsOnPage;
        const bool isNear = std::abs(page - currentPage) <= 1;
        _photos[i].picture->setPhotoImage(isNear ? _photos[i].file : "");  // "" unloads the picture
    }
}

// ---- Deleting ----

void AlbumPhotoList::onTapDustBox() {
    const bool isTutorial = _tutorialHand != nullptr;
    if (isTutorial)
        showTutorialPopup();
    else
        setDeleteMode(!_isInDeleteMode);
}

// Called for the player's first tap on the delete button. Explains how to delete photos, and asks whether to do so now.
void AlbumPhotoList::showTutorialPopup() {
    _tutorialHand->removeFromParent();
    _tutorialHand = nullptr;
    game()->getAlbumSvc()->finishAlbumTutorial();
    setDeleteMode(true);
    auto* popup = make<CSPopupAlert>(CSPopupAlert::BtnType::DecideClose, game()->getWordParam().tutorial_album_photo);
    popup->onTapCancelBtn = [this] { setDeleteMode(false); };
    openPopup(this, popup);
}

void AlbumPhotoList::setDeleteMode(bool canDelete) {
    _isInDeleteMode = canDelete;
    std::string picture = canDelete ? "btn_dustBOX_02.png" : "btn_dustBOX_01.png";
    need<Button>(getCsb(), deleteButtonPath)->setPictures(picture, picture);
    for (const Photo& photo : _photos) photo.picture->setDeleteMode(canDelete);
}

void AlbumPhotoList::showDeleteConfirmPopup(const Photo& photo) {
    if (_isRemovingPage) return;  // the last photo of a page was deleted, and the list still turns away from this page
    RefPtr<Panel> cell = static_cast<Panel*>(photo.picture->parent());
    auto* popup = make<CSPopupSelect>("削除しますか？");  // "Delete this?"
    popup->onTapYes = [this, cell, deletePhoto = photo.erase] {
        deletePhoto();
        removePhotoCell(cell);
    };
    openPopup(this, popup);
}

void AlbumPhotoList::removePhotoCell(Panel* cell) {
    std::erase_if(_photos, [cell](const Photo& photo) { return photo.picture->parent() == cell; });
    need(getCsb(), "no_photos")->setVisible(_photos.empty());

    const auto& grids = getGrids();
    for (std::size_t page = 0; page < grids.size(); ++page) {
        const bool isOnPage = grids[page]->getIndex(cell) >= 0;
        if (!isOnPage) continue;
        grids[page]->removeItem(cell);
        fillGapOnPage(page);
        loadPictures();  // photos that have moved to a page near the current one may not be loaded yet
        removeEmptyLastPage();
        return;
    }
}

// When the player deletes a photo, those behind it move up, also from page to page.
void AlbumPhotoList::fillGapOnPage(std::size_t page) {
    const auto& grids = getGrids();
    for (std::size_t next = page + 1; next < grids.size(); ++next) {
        RefPtr<Widget> firstPhoto = grids[next]->getItem(0);
        if (!firstPhoto) break;
        grids[next]->removeItem(firstPhoto);
        grids[next - 1]->addItem(firstPhoto);
    }
    for (std::size_t next = page + 1; next < grids.size(); ++next) grids[next]->pack();
    grids[page]->packWithAnimation();  // the player sees this page, so its photos slide
}

// Called when a photo was deleted. If the player sees the page that has become empty, the list first turns to the page
// before it.
void AlbumPhotoList::removeEmptyLastPage() {
    const bool isLastPageEmpty = !getGrids().back()->getItem(0);
    const bool isOnlyPage = getGrids().size() == 1;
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

// Called when a page has been turned, usually by the player. But when the player deletes the only photo on the last
// page, removeEmptyLastPage() turns back by itself. The empty page is then removed here, as it is out of sight.
void AlbumPhotoList::onPageSettled() {
    if (!_isRemovingPage) {
        updatePageGuide();  // the dots and arrows that belong to the open page
        return;
    }
    removeLastPage();
    // Meanwhile, the player could neither turn pages nor open photos. From the next frame on, this works again.
    scheduleOnce(this, "delay_update_allow", [this] {
        _isRemovingPage = false;
        setPageTurningEnabled(true);
    });
}
