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
        _tapArea = need<Widget>(getCsb(), "collision");
        constexpr const char* lookInAlbum = "02";
        playAnimation(lookInAlbum);
        return true;
    }
};

}  // namespace

// The more a character likes the player, the more presents the player receives. Those still to come are grey.
bool AlbumPresentList::init() {
    AlbumListBase::init();
    std::vector<Panel*> items;
    for (const AlbumPresentInfo& present : game()->getAlbumSvc()->getPresenetInfoList(_chara)) {
        auto* picture = make<CSAlbumListItem>();
        picture->setPresentImage(present.image, present.isReceived);
        items.push_back(createListViewItem(picture, [this, present] {
            if (present.isReceived) openDescription(present);
        }));
    }
    setItems(items);
    return true;
}

static void reportWhenSeen(CSAlbumListItemInfeed* ad, ScrollView* page) {
    page->onScroll = [ad](ScrollView* view, ScrollEvent event) {
        const bool isAdInView = view->content()->position().y > -ad->size().height / 2;
        if (event == ScrollEvent::Settled && isAdInView) ad->sendImp();
    };
}

// The ad appears once its content has loaded.
static void addAd(CSAlbumListItemInfeed* ad, ScrollView* page, float lowerEdgeOfPresents) {
    const float centred = (page->size().width - ad->size().width) / 2;
    ad->setPosition({centred, lowerEdgeOfPresents - ad->size().height});
    page->addChild(ad);
    ad->getAdInfeed();
    reportWhenSeen(ad, page);
}

// Below the presents is an ad. On a full page, the player has to scroll down to see it.
Node* AlbumPresentList::createPage(TableViewWick* grid) {
    auto* ad = make<CSAlbumListItemInfeed>();
    const Size viewSize = getPages()->size();
    auto* page = make<ScrollView>();
    page->setSize(viewSize);
    page->setBouncing(false);

    grid->pack();  // makes the grid as high as its rows
    const float contentHeight = std::max(viewSize.height, grid->size().height + ad->size().height);
    page->setInnerSize({viewSize.width, contentHeight});
    grid->setAnchor({0, 1});
    grid->setPosition({0, contentHeight});
    page->addChild(grid);
    addAd(ad, page, /*lowerEdgeOfPresents=*/grid->boundingBox().y);
    page->jumpTo(/*percent=*/0);  // to the upper end
    return page;
}

void AlbumPresentList::openDescription(const AlbumPresentInfo& present) {
    sounds()->playEffect(Sound::tap);
    auto* popup = make<CSPopupAlbum03>();
    popup->updateView(present.name, present.description, present.image);
    openPopup(this, popup);
}
