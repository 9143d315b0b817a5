#include "Csb/AlbumScene/CSAlbumScene02.h"
#include "Csb/AlbumScene/AlbumPhotoList.h"
#include "Csb/AlbumScene/AlbumPresentList.h"
#include "Csb/AlbumScene/CSAlbumCos.h"
#include "Csb/AlbumScene/CSAlbumHeader.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSAlbumScene02::init() {
    BaseCsb::init();
    addPart<CSAlbumHeader>(this, need(getCsb(), "header/node_album_header"),
                           isInParty() ? _chara : CSAlbumHeader::allSubCharas);
    if (auto* banner = make<Sprite>("_banner.png")) {
        banner->setAnchor({0, 0});
        addChild(banner);
    }
    addButton("//btn_Return", [this] { onTapBackBtn(); });
    addButton("//btn_clothes", [this] { setTab(Tab::Clothes); });
    addButton("//btn_present", [this] { setTab(Tab::Presents); });
    addButton("//btn_phot", [this] { setTab(Tab::Photos); });
    replaceTab();
    return true;
}

void CSAlbumScene02::setTab(Tab tab) {
    if (_tab == tab) return;
    _tab = tab;
    replaceTab();
    notify(onChangeTab, tab);
}

void CSAlbumScene02::replaceTab() {
    constexpr const char* looks[] = {"tab_01", "tab_02", "tab_03"};
    if (_content) _content->removeFromParent();
    auto* pages = need<PageView>(getCsb(), "PageView");
    pages->removeAllItems();
    pages->jumpToPage(0);  // a page may still be turning
    need(getCsb(), "dot_node")->setVisible(false);
    gotoEndFrameAndPause(isInParty() ? looks[static_cast<int>(_tab)] : "sab");
    if (!isInParty() || _tab == Tab::Photos) {
        _content = make<AlbumPhotoList>(_chara, getCsb());
    } else if (_tab == Tab::Presents) {
        _content = make<AlbumPresentList>(AlbumService::convertToCharaType(_chara), getCsb());
    } else {
        auto* clothes = make<CSAlbumCos>(AlbumService::convertToCharaType(_chara));
        clothes->onTapARCameraBtn = [this] { onTapARCameraBtn(); };
        _content = clothes;
    }
    need(getCsb(), "content")->addChild(_content);
}
