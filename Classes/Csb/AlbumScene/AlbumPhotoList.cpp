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
    if (storyChara <= StoryCharaSeqDTO::lastOfParty)
        for (auto& photo : album->getCaptureCharaEntityList(AlbumService::convertToCharaType(storyChara)))
            photos.push_back({photo.filePath, [=] { album->deleteCaptureChara(photo); }});
    else
        for (auto& photo : album->getCaptureSubCharaEntityList())
            photos.push_back({photo.filePath, [=] { album->deleteCaptureSubChara(photo); }});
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
    if (items.empty() || player().is_finished_album_tutorial) return true;
    _hand = make<CSTutorialHand>();
    _hand->turnOver();
    _hand->setRotation(90);  // from above: the screen ends right below the bin
    _hand->setPosition({bin->size().width / 2, bin->size().height / 2});
    bin->addChild(_hand);
    _hand->playTapAnimation();
    return true;
}

void AlbumPhotoList::onExit() {
    for (const char* name : {"btn_dustBOX", "no_photos"}) need(getCsb(), name)->setVisible(false);
    if (_hand) _hand->removeFromParent();
    AlbumListBase::onExit();
}

Panel* AlbumPhotoList::createPhoto(Photo& photo) {
    auto* picture = photo.picture = make<CSAlbumListItem>();
    auto ask = [this, picture, erase = photo.erase] {
        showDeleteConfirmPopup(static_cast<Panel*>(picture->parent()), erase);
    };
    picture->onTapDelete = ask;
    return createListViewItem(picture, [this, ask, file = photo.file] {
        if (_hand || _isBusy) return;
        if (_canDelete) return ask();
        auto* popup = make<CSPopupShare>(CSPopupShare::Type::Album, writablePath() + file);
        openPopup(this, popup);
    });
}

// There may be a thousand photos, so only the page in view and its neighbours hold theirs.
void AlbumPhotoList::loadPictures() {
    const int current = getPages()->currentPage();
    for (std::size_t i = 0; i < _photos.size(); ++i) {
        const bool isNear = std::abs(static_cast<int>(i) / itemsOnPage - current) <= 1;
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

void AlbumPhotoList::showDeleteConfirmPopup(Panel* photo, std::function<void()> erase) {
    if (_isBusy) return;
    auto* popup = make<CSPopupSelect>("削除しますか？");
    popup->onTapYes = [this, photo = RefPtr<Panel>(photo), erase = std::move(erase)] {
        erase();
        deletePhoto(photo);
    };
    openPopup(this, popup);
}

// Closes the gap: each following page hands its first photo to the page before it.
void AlbumPhotoList::deletePhoto(Panel* photo) {
    std::erase_if(_photos, [photo](const Photo& one) { return one.picture->parent() == photo; });
    need(getCsb(), "no_photos")->setVisible(_photos.empty());
    auto& grids = getGrids();
    std::size_t page = 0;
    while (page < grids.size() && grids[page]->getIndex(photo) < 0) ++page;
    if (page == grids.size()) return;
    grids[page]->removeItem(photo);
    for (std::size_t next = page + 1; next < grids.size(); ++next) {
        RefPtr<Widget> first = grids[next]->getItem(0);
        if (!first) break;
        grids[next]->removeItem(first);
        grids[next - 1]->addItem(first);
    }
    for (std::size_t later = page + 1; later < grids.size(); ++later) grids[later]->pack();
    grids[page]->packWithAnimation();
    loadPictures();
    if (grids.size() == 1 || grids.back()->getItem(0)) return;
    if (getPages()->currentPage() + 1 < getPages()->count()) return removeLastPage();
    _isBusy = true;
    setTurningEnabled(false);
    getPages()->scrollToPage(getPages()->currentPage() - 1);
}

void AlbumPhotoList::onPageSettled() {
    if (!_isBusy) return updatePageGuide();
    removeLastPage();
    scheduleOnce(this, "delay_update_allow", [this] {
        _isBusy = false;
        setTurningEnabled(true);
    });
}
