#include "Csb/AlbumScene/AlbumPresentList.h"
#include "Csb/AlbumScene/CSAlbumListItem.h"
#include "Csb/AlbumScene/CSPopupAlbum03.h"
#include "Element/Ad/AdstirInfeedClient.h"
#include "GameManager.h"
#include "SoundManager.h"
#include "Sounds.h"

using namespace engine;

namespace {

// The in-feed ad below a page of presents.
class CSAlbumListItemInfeed : public AdstirInfeedClient {
public:
    CSAlbumListItemInfeed() : AdstirInfeedClient("native_list.csb", "NATIVE_PRESENT") {}
    bool init() override {
        AdstirInfeedClient::init();
        _title = need<Text>(getCsb(), "Text_01");
        _description = need<Text>(getCsb(), "Text_02");
        _picture = need(getCsb(), "picture");
        _tapped = need<Widget>(getCsb(), "collision");
        playAnimation("02");
        return true;
    }
};

}  // namespace

bool AlbumPresentList::init() {
    AlbumListBase::init();
    std::vector<Panel*> items;
    for (const AlbumPresentInfo& present : game()->getAlbumSvc()->getPresenetInfoList(_chara)) {
        auto* picture = make<CSAlbumListItem>();
        picture->setPresentImage(present.image, present.isReceived);
        items.push_back(createListViewItem(picture, [this, present] {
            if (present.isReceived) show(present);
        }));
    }
    setItems(items);
    return true;
}

// An ad follows the last row of each page. A full page scrolls down to it, and then it counts as seen again.
Node* AlbumPresentList::createPage(TableViewWick* grid) {
    auto* ad = make<CSAlbumListItemInfeed>();
    Size size = getPages()->size();
    auto* page = make<ScrollView>();
    page->setSize(size);
    page->setBouncing(false);
    grid->pack();
    page->setInnerSize({size.width, std::max(size.height, grid->size().height + ad->size().height)});
    grid->setAnchor({0, 1});
    grid->setPosition({0, page->innerSize().height});
    page->addChild(grid);
    ad->setPosition({(size.width - ad->size().width) / 2, grid->boundingBox().y - ad->size().height});
    page->addChild(ad);
    ad->getAdInfeed();
    page->onScroll = [ad](ScrollView* view, ScrollEvent event) {
        if (event == ScrollEvent::Settled && view->content()->position().y > -ad->size().height / 2) ad->sendImp();
    };
    page->jumpTo(0);
    return page;
}

void AlbumPresentList::show(const AlbumPresentInfo& present) {
    sounds()->playEffect(Sound::tap);
    auto* popup = make<CSPopupAlbum03>();
    popup->updateView(present.name, present.description, present.image);
    openPopup(this, popup);
}
