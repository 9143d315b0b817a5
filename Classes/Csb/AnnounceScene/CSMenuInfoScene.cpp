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

bool CSMenuInfoScene::init() {
    BaseCsb::init();
    addButton("//btn_Return", [this] { onTapBack(); });
    addButton("//btn_twitter", [] { openWebPage(game()->getWordParam().twitter_url); });

    constexpr float below = 120;
    _news = game()->getAnnounceSvc()->getAnnounceInfoList();
    _list = need<ListView>(getCsb(), "ListView");
    for (const AnnounceDTO& entry : _news) _list->append(makeRow(entry, _list->count() > 0));
    appendSpace(_list, below);
    _list->onSelected = [this](ListView*, int index) { open(index); };
    return true;
}

// Rows look like notes pinned up by hand: all but the first are tilted at random.
Node* CSMenuInfoScene::makeRow(const AnnounceDTO& entry, bool isTilted) const {
    auto* row = make<SimpleCsb>("menu_list_01.csb");
    Node* paper = need(row->getCsb(), "btn_01");
    if (isTilted) paper->setRotation(PWUtils::MathUtil::getRandomReal(-1.f, 1.f));
    need<Text>(paper, "Text_01")->setText(entry.title);
    need<Text>(paper, "Text_02")->setText(entry.list_date);
    need(paper, "new")->setVisible(entry.isNew);
    return row;
}

void CSMenuInfoScene::open(int index) {
    if (index >= static_cast<int>(_news.size())) return;
    sounds()->playEffect(Sound::tap);
    need(_list->item(index), "//new")->setVisible(false);
    game()->getAnnounceSvc()->setWatched(_news[index].id, _news[index].isNever);
    if (!AnnounceService::isKnown(_news[index].type)) return;
    auto* popup = make<CSPopupMenuInfo>(_news[index], false);
    popup->onTapEvent = onTapEvent;
    popup->onTapGacha = onTapGacha;
    openPopup(this, popup);
}
