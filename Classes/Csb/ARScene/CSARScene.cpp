#include "Csb/ARScene/CSARScene.h"
#include "GameManager.h"

using namespace engine;

static ARService* places() { return GameManager::getInstance()->getARSvc(); }

bool CSARScene::init() {
    BaseCsb::init();
    addButton(0, getCsb(), "//btn_Return", [this] { onTapBack(); });
    addButton(1, getCsb(), "//btn_decision", [this] { onTapDecide(); });
    for (int place = 0; place < ARService::placeCount; ++place) {
        auto* card = make<FigureCard>(ARImageDTO(), "AR_list_01.csb");
        card->onTap = [this, place] { onTapSelect(place); };
        card->addButton(0, card->getCsb(), "//AR_btn_close", [this, place] { cancel(place); });
        _cards.push_back(card);
    }
    layOutCards(need<ScrollView>(getCsb(), "ListView"), _cards);
    showPlaces();
    return true;
}

void CSARScene::showPlaces() {
    const ARService::Places& chosen = places()->getSelectInfoList();
    for (std::size_t place = 0; place < _cards.size(); ++place) {
        _cards[place]->setWho(chosen[place]);
        _cards[place]->playAnimation(chosen[place].type == ARImageDTO::Type::Empty ? "02" : "01");
    }
    if (places()->hasSelectInfo())
        getButtonWick(1)->unlock();
    else
        getButtonWick(1)->lock();
}

void CSARScene::cancel(int place) {
    places()->cancelSelectInfoAtIndex(place);
    showPlaces();
}
