#include "Csb/AnnounceScene/CSMenuInfoScene.h"
#include "Csb/AnnounceScene/CSPopupMenuInfo.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Module/UI/ListSpace.h"
#include "Module/UI/SimpleCsb.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/MathUtil.h"
#include "Utils/WebPage.h"

using namespace engine;

// The player reads the game's news here, for example about events.
bool CSMenuInfoScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBack(); });
    addButton("//btn_twitter", [] { openWebPage(game()->getWordParam().twitter_url); });

    constexpr float spaceBelow = 120;  // another part of the screen covers the lower end of the list
    _news = game()->getAnnounceSvc()->getAnnounceInfoList();
    _list = need<ListView>(getCsb(), "ListView");
    for (const AnnounceDTO& news : _news) {
        const bool isFirst = _list->count() == 0;
        _list->append(makeRow(news, /*isTilted=*/!isFirst));
    }
    appendSpace(_list, spaceBelow);
    _list->onSelected = [this](ListView*, int index) { openNews(index); };
    return true;
}

Node* CSMenuInfoScene::makeRow(const AnnounceDTO& news, bool isTilted) const {
    auto* row = make<SimpleCsb>("menu_list_01.csb");
    Node* paper = need(row->getCsb(), "btn_01");
    if (isTilted) paper->setRotation(PWUtils::MathUtil::getRandomReal(-1.f, 1.f));  // as if pinned up by hand
    auto* title = need<Text>(paper, "Text_01");
    auto* date = need<Text>(paper, "Text_02");
    title->setText(news.title);
    date->setText(news.list_date);
    need(paper, "new")->setVisible(news.isNew);
    return row;
}

void CSMenuInfoScene::openNews(int index) {
    const bool isSpaceBelowLastRow = index >= static_cast<int>(_news.size());
    if (isSpaceBelowLastRow) return;
    const AnnounceDTO& news = _news[index];
    sounds()->playEffect(Sound::tap);
    need(_list->item(index), "//new")->setVisible(false);
    game()->getAnnounceSvc()->setWatched(news.id, news.isNever);  // "never show this again" stays as it was
    if (!AnnounceService::isKnown(news.type)) return;  // only a newer version of the app can show this type of news
    auto* popup = make<CSPopupMenuInfo>(news, /*showNever=*/false);  // without the box "never show this again"
    popup->onTapEvent = onTapEvent;
    popup->onTapGacha = onTapGacha;
    openPopup(this, popup);
}
