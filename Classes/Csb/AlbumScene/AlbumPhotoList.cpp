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

std::vector<AlbumPhotoList::Photo> AlbumPhotoList::photosOf(int storyChara) {
    AlbumService* album = game()->getAlbumSvc();
    std::vector<Photo> photos;
    const bool isInParty = storyChara <= StoryCharaSeqDTO::lastOfParty;
    if (isInParty) {
        for (auto& photo : album->getCaptureCharaEntityList(AlbumService::convertToCharaType(storyChara)))
            photos.push_back({photo.filePath, [=] { album->deleteCaptureChara(photo); }});
    } else {  // the sub characters share one list
        for (auto& photo : album->getCaptureSubCharaEntityList())
            photos.push_back({photo.filePath, [=] { album->deleteCaptureSubChara(photo); }});
    }
    return photos;
}

bool AlbumPhotoList::init() {
    AlbumListBase::init();
    _photos = photosOf(_chara);
    std::vector<Panel*> items;
    for (Photo& photo : _photos) items.push_back(createPhoto(photo));
    setItems(items);
    loadPictures();
    need(getCsb(), "no_photos")->setVisible(items.empty());

    Node* bin = need(getCsb(), "btn_dustBOX");
    bin->setVisible(true);
    addButton("//btn_dustBOX", [this] { onTapDustBox(); });
    setDeleteMode(false);
    if (!items.empty() && !player().is_finished_album_tutorial) addTutorialHand(bin);
    return true;
}

void AlbumPhotoList::addTutorialHand(Node* bin) {
    _hand = make<CSTutorialHand>();
    _hand->turnOver();
    _hand->setRotation(90);  // points from above, as the screen ends right below the bin
    _hand->setPosition({bin->size().width / 2, bin->size().height / 2});
    bin->addChild(_hand);
    _hand->playTapAnimation();
}

void AlbumPhotoList::onExit() {
    for (const char* name : {"btn_dustBOX", "no_photos"}) need(getCsb(), name)->setVisible(false);
    if (_hand) _hand->removeFromParent();
    AlbumListBase::onExit();
}

Panel* AlbumPhotoList::createPhoto(Photo& photo) {
    auto* picture = make<CSAlbumListItem>();
    photo.picture = picture;
    auto askToDelete = [this, picture, erase = photo.erase] {
        auto* cell = static_cast<Panel*>(picture->parent());
        showDeleteConfirmPopup(cell, erase);
    };
    auto onTap = [this, askToDelete, file = photo.file] {
        if (_hand || _isBusy) return;
        if (_canDelete)
            askToDelete();
        else
            openPopup(this, make<CSPopupShare>(CSPopupShare::Type::Album, writablePath() + file));
    };
    picture->onTapDelete = askToDelete;
    return createListViewItem(picture, onTap);
}

// Loads only the photos of the current page and its two neighbours, and unloads the others: there may be a thousand.
void AlbumPhotoList::loadPictures() {
    const int currentPage = getPages()->currentPage();
    for (std::size_t i = 0; i < _photos.size(); ++i) {
        const int page = static_cast<int>(i) / itemsOnPage;
        const bool isNear = std::abs(page - currentPage) <= 1;
        _photos[i].picture->setPhotoImage(isNear ? _photos[i].file : "");
    }
}

// ---- Deleting ----

void AlbumPhotoList::onTapDustBox() {
    if (_hand)
        showTutorialPopup();
    else
        setDeleteMode(!_canDelete);
}

void AlbumPhotoList::showTutorialPopup() {
    _hand->removeFromParent();
    _hand = nullptr;
    game()->getAlbumSvc()->finishAlbumTutorial();
    setDeleteMode(true);
    auto* popup = make<CSPopupAlert>(CSPopupAlert::BtnType::DecideClose, game()->getWordParam().tutorial_album_photo);
    popup->onTapCancelBtn = [this] { setDeleteMode(false); };
    openPopup(this, popup);
}

void AlbumPhotoList::setDeleteMode(bool canDelete) {
    _canDelete = canDelete;
    std::string bin = canDelete ? "btn_dustBOX_02.png" : "btn_dustBOX_01.png";
    need<Button>(getCsb(), "btn_dustBOX")->setPictures(bin, bin);
    for (const Photo& photo : _photos) photo.picture->setDeleteMode(canDelete);
}

void AlbumPhotoList::showDeleteConfirmPopup(Panel* cell, std::function<void()> erase) {
    if (_isBusy) return;
    auto* popup = make<CSPopupSelect>("削除しますか？");
    popup->onTapYes = [this, cell = RefPtr<Panel>(cell), erase = std::move(erase)] {
        erase();
        removeCell(cell);
    };
    openPopup(this, popup);
}

void AlbumPhotoList::removeCell(Panel* cell) {
    std::erase_if(_photos, [cell](const Photo& photo) { return photo.picture->parent() == cell; });
    need(getCsb(), "no_photos")->setVisible(_photos.empty());

    const auto& grids = getGrids();
    for (std::size_t page = 0; page < grids.size(); ++page) {
        const bool isOnPage = grids[page]->getIndex(cell) >= 0;
        if (!isOnPage) continue;
        grids[page]->removeItem(cell);
        closeGapAfter(page);
        loadPictures();
        removeEmptyLastPage();
        return;
    }
}

// `page` lacks a photo: it gets the first of the next page, which gets the first of the page after it, and so on.
void AlbumPhotoList::closeGapAfter(std::size_t page) {
    const auto& grids = getGrids();
    for (std::size_t next = page + 1; next < grids.size(); ++next) {
        RefPtr<Widget> first = grids[next]->getItem(0);
        if (!first) break;
        grids[next]->removeItem(first);
        grids[next - 1]->addItem(first);
    }
    for (std::size_t hidden = page + 1; hidden < grids.size(); ++hidden) grids[hidden]->pack();
    grids[page]->packWithAnimation();
}

void AlbumPhotoList::removeEmptyLastPage() {
    const bool isLastPageEmpty = !getGrids().back()->getItem(0);
    if (!isLastPageEmpty || getGrids().size() == 1) return;

    const int currentPage = getPages()->currentPage();
    const bool isLastPageShown = currentPage + 1 == getPages()->count();
    if (!isLastPageShown) return removeLastPage();

    // The player first sees the page before it. Then onPageSettled() removes the empty one.
    _isBusy = true;
    setTurningEnabled(false);
    getPages()->scrollToPage(currentPage - 1);
}

void AlbumPhotoList::onPageSettled() {
    if (!_isBusy) return updatePageGuide();
    removeLastPage();
    scheduleOnce(this, "delay_update_allow", [this] {
        _isBusy = false;
        setTurningEnabled(true);
    });
}
