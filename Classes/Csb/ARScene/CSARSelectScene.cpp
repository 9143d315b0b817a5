#include "Csb/ARScene/CSARSelectScene.h"
#include "DataModel/CharaEntity.h"
#include "DataModel/Rows.h"
#include "Service/AlbumService.h"

using namespace engine;

// ---- Who ----

static ARImageDTO traveller(int id) {
    ARImageDTO who;
    who.type = ARImageDTO::Type::Chara;
    who.charaType = static_cast<CharaType>(id - 1);
    who.clothesId = rowById<CharaEntity>(id).value_or(CharaEntity()).default_clothes_id;
    return who;
}

static ARImageDTO friendOfTheParty(int id) {
    ARImageDTO who;
    who.type = ARImageDTO::Type::SubChara;
    who.subCharaType = static_cast<SubCharaType>(id - 1);
    return who;
}

static ARImageDTO storyChara(int id, int clothesId = 1) {
    ARImageDTO who;
    who.type = ARImageDTO::Type::StoryChara;
    who.storyCharaSeq = StoryCharaSeqDTO(id, clothesId);
    return who;
}

bool CSARSelectScene::init() {
    BaseCsb::init();
    addButton(0, getCsb(), "//btn_Return", [this] { onTapBack(); });
    addButton(1, getCsb(), "//btn_text_AR2", [this] { setTab(Tab::Real); });
    addButton(2, getCsb(), "//btn_text_AR1", [this] { setTab(Tab::SD); });
    setTab(Tab::Real);
    return true;
}

void CSARSelectScene::setTab(Tab tab) {
    constexpr int travellers = 6, friends = 6, storyCharas = 16;
    std::vector<ARImageDTO> everybody;
    if (tab == Tab::Real) {
        for (int id = 1; id <= storyCharas; ++id) everybody.push_back(storyChara(id));
    } else {
        for (int id = 1; id <= travellers; ++id) everybody.push_back(traveller(id));
        for (int id = 1; id <= friends; ++id) everybody.push_back(friendOfTheParty(id));
    }
    std::vector<FigureCard*> cards;
    for (const ARImageDTO& who : everybody) {
        cards.push_back(make<FigureCard>(who));
        cards.back()->onTap = [this, who] { onSelect(who); };
    }
    playAnimation(tab == Tab::Real ? "01" : "02");
    layOutCards(need<ScrollView>(getCsb(), "ListView"), cards);
}

// ---- In which clothes ----

static std::vector<ARImageDTO> inAllClothes(const ARImageDTO& who) {
    auto* album = GameManager::getInstance()->getAlbumSvc();
    if (who.type == ARImageDTO::Type::SubChara) return {who};
    std::vector<ARImageDTO> choices;
    if (who.type == ARImageDTO::Type::Chara) {
        for (auto& clothes : album->getColothesInfoList(who.charaType))
            if (clothes.isOwned) {
                choices.push_back(who);
                choices.back().clothesId = clothes.id;
            }
    } else {
        int id = who.storyCharaSeq.charaId;
        for (auto& clothes : album->getRealClothesList(id))
            if (clothes.isUnlocked && !clothes.isPlaceholder) choices.push_back(storyChara(id, clothes.clothesId));
    }
    return choices;
}

bool CSARSelectPopup::init() {
    BasePopup::init();
    for (const ARImageDTO& who : inAllClothes(_who)) {
        auto* card = make<FigureCard>(who);
        card->onTap = [this, card, who] { select(card, who); };
        _cards.push_back(card);
    }
    layOutCards(need<ScrollView>(getCsb(), "Goal_popup_BG/ListView"), _cards);
    return true;
}

void CSARSelectPopup::addBtnEvent() {
    auto answer = [this](std::function<void(const ARImageDTO&)>& callback) {
        return [this, &callback] {
            if (_selected) callback(_who);
            hide();
        };
    };
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
    addButton(1, getCsb(), "//btn_chara", answer(onNext));
    addButton(2, getCsb(), "//btn_shoot", answer(onDecide));
    updateButton();
}

void CSARSelectPopup::select(FigureCard* card, const ARImageDTO& who) {
    _selected = _selected == card ? nullptr : card;
    _who = who;
    for (FigureCard* each : _cards)
        each->setLook(each == _selected ? FigureCard::Look::Selected : FigureCard::Look::Plain);
    updateButton();
}

void CSARSelectPopup::updateButton() {
    for (int key : {1, 2})
        if (ButtonWick* button = getButtonWick(key)) _selected ? button->unlock() : button->lock();
}
