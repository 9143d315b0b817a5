#include "Csb/AlbumScene/CSAlbumScene02.h"
#include "Csb/AlbumScene/AlbumPhotoList.h"
#include "Csb/AlbumScene/AlbumPresentList.h"
#include "Csb/AlbumScene/CSAlbumCos.h"
#include "Csb/AlbumScene/CSAlbumHeader.h"
#include "engine/draw/Sprite.h"

using namespace engine;

// Here the player looks through a character's clothes, presents and photos.
bool CSAlbumScene02::init() {
    BaseCsb::init();
    const int charaInHeader = isSubChara() ? CSAlbumHeader::allSubCharas : _storyChara;
    addPart<CSAlbumHeader>(this, need(getCsb(), "header/node_album_header"), charaInHeader);
    if (auto* lineAtBottom = make<Sprite>("_banner.png")) {
        lineAtBottom->setAnchor({0, 0});
        addChild(lineAtBottom);
    }
    addButton("//btn_Return", [this] { onTapBackBtn(); });
    addButton("//btn_clothes", [this] { setTab(Tab::Clothes); });
    addButton("//btn_present", [this] { setTab(Tab::Presents); });
    addButton("//btn_phot", [this] { setTab(Tab::Photos); });
    showCurrentTab();
    return true;
}

void CSAlbumScene02::setTab(Tab tab) {
    if (_tab == tab) return;
    _tab = tab;
    showCurrentTab();
    notify(onChangeTab, tab);
}

static void clearPages(Node* screen) {
    auto* pages = need<PageView>(screen, "PageView");
    pages->removeAllItems();
    pages->jumpToPage(0);  // stops a page that is still turning
    need(screen, "dot_node")->setVisible(false);
}

// Shows the character's clothes, presents or photos, in place of what the last tab has shown.
void CSAlbumScene02::showCurrentTab() {
    // The layout's animations that mark the open tab. Sub characters ("sab") have no tabs, only photos.
    constexpr const char* tabs[] = {"tab_01", "tab_02", "tab_03"};
    constexpr const char* onlyPhotos = "sab";

    if (_tabContent) _tabContent->removeFromParent();
    clearPages(getCsb());  // presents and photos are on pages of this screen, not in `_tabContent`
    gotoEndFrameAndPause(isSubChara() ? onlyPhotos : tabs[static_cast<int>(_tab)]);
    _tabContent = createContent();
    need(getCsb(), "content")->addChild(_tabContent);
}

// What the player sees below the tabs. Of sub characters, the album only has photos.
Node* CSAlbumScene02::createContent() {
    Node* layout = getCsb();  // has the pages that the lists of presents and photos fill
    if (isSubChara()) return make<AlbumPhotoList>(_storyChara, layout);
    switch (_tab) {
    case Tab::Clothes: return createClothes();
    case Tab::Presents: return make<AlbumPresentList>(charaOf(_storyChara), layout);
    case Tab::Photos: return make<AlbumPhotoList>(_storyChara, layout);
    }
    return nullptr;
}

Node* CSAlbumScene02::createClothes() {
    auto* clothes = make<CSAlbumCos>(charaOf(_storyChara));
    clothes->onTapARCameraBtn = [this] { onTapARCameraBtn(); };
    return clothes;
}
