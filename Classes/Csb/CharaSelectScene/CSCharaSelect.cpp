#include "Csb/CharaSelectScene/CSCharaSelect.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "Csb/Common/Party/CharaColors.h"
#include "GameEvents.h"
#include "Service/Album/ARService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Event/EventService.h"
#include "Service/News/NotiService.h"
#include "Service/Party/PartyChanges.h"
#include "SoundManager.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

CSCharaSelect::CSCharaSelect(bool canSendToRest)
    : BaseCsb("CS.csb"), _canSendToRest(canSendToRest),
      _dungeonEventId(dungeon()->isInDungeonMap() ? events()->getPlayedEventId() : 0) {}

// ---- Building ----

// Opens from the menu and before each trip: the player puts the party in order, and changes its clothes.
bool CSCharaSelect::init() {
    BaseCsb::init();
    gotoEndFrameAndPause("chara_in");  // shows the characters' cards, not the clothes
    initHeader();
    addCharaCards();
    addBtnEvent();
    updateUI();
    updateRestButton();
    if (events()->getIsEventMapMode())
        setEventMode();
    else
        showTripControls();
    return true;
}

void CSCharaSelect::showTripControls() {
    // This is only called outside of events. There, characters can be sent to rest only before a trip.
    const bool isBeforeTrip = _canSendToRest;
    getButton("//btn_return")->setVisible(!isBeforeTrip);               // a trip needs a confirmed party
    need(getCsb(), "resting/before_a_trip")->setVisible(isBeforeTrip);  // says that a story needs all six characters
    need(getCsb(), "resting/on_a_trip")->setVisible(!isBeforeTrip);     // says when the rest can end
}

void CSCharaSelect::initHeader() {
    _nameHeader = addPart<CSCharaName>(this, need(getCsb(), "header/node_name"));
    need(getCsb(), "header/banner_img")->setVisible(false);
    auto* camera = addPart<CSBtnCamera>(this, need(getCsb(), "node_btn_camera"));
    camera->onTap = [this] { sharePicture(); };
}

// Events have a party of their own: its order, and who rests, can differ from the party on the main board.
static std::vector<PartyOrder::Member> getPartyMembers() {
    std::vector<PartyOrder::Member> members;
    if (events()->getIsEventMapMode()) {
        for (const auto& row : sugoroku()->getEventCharaListInCharaSelect())
            members.push_back({charaOf(row.id), /*isActive=*/row.state});
    } else {
        for (const auto& row : sugoroku()->getCharaListInCharaSelect())
            members.push_back({charaOf(row.id), /*isActive=*/row.state});
    }
    return members;
}

void CSCharaSelect::addCharaCards() {
    // A character at rest does not travel with the party.
    _party = make<CSParty>(getPartyMembers(), /*touchEndsRest=*/canChangeRest());
    _party->onCardTouched = [this] { onCharaSelected(); };
    _party->onCardReleased = [this] {
        updateCharaOrder();  // stores the new order
        dispatchEvent(GameEvent::changeSelectedChara);
    };
    const bool isInDungeon = _dungeonEventId != 0;
    if (isInDungeon)  // the cards also show what the characters' clothes add to the party's strength in battles
        for (auto* panel : _party->getPanels()) panel->setSpEffect(_dungeonEventId);
    need(getCsb(), "CS_change_L")->addChild(_party);
}

void CSCharaSelect::addBtnEvent() {
    addButton("//btn_return", [this] { leaveUnlessDragging(onTapReturn); });
    addButton("//btn_decision", [this] { leaveUnlessDragging(onTapNext); });
    addButton("//btn_clothes", [this] { openWardrobe(); });
    addButton("//btn_close", [this] { closeWardrobe(); });
    addButton("//btn_pause", [this] { sendSelectedToRest(); });
    addButton("//btn_AR", [this] { openARCamera(); });
}

// If the player left while dragging a card, the finger would drop the card afterwards, and so still change the party.
void CSCharaSelect::leaveUnlessDragging(const std::function<void()>& onLeave) {
    if (!_party->isDragging()) notify(onLeave);
}

// Lets the player see that the party is chosen for an event.
void CSCharaSelect::setEventMode() {
    EventBaseEntity event = events()->getEventInfo(events()->getPlayedEventId());
    need(getCsb(), "header/node_name")->setVisible(false);
    auto* banner = need<Sprite>(getCsb(), "header/banner_img");
    banner->setVisible(true);
    banner->setPicture("banner_m/" + event.banner_image_small);
    if (!event.chara_select_bg.empty())
        need<Panel>(getCsb(), "BG_CharaSelect")->setBackgroundPicture(event.chara_select_bg);
    Node* restButton = getButton("//btn_pause");
    restButton->setVisible(false);  // until the player touches a card
}

// ---- The selected character ----

void CSCharaSelect::onCharaSelected() {
    updateRestButton();
    updateUI();
    playVoice();
}

// Shows the character whose card the player touched last, or else the party's leader.
void CSCharaSelect::updateUI() {
    const CharaType chara = _party->getSelectedChara();
    showIntroduction(chara);
    const bool hasNewClothes = game()->getNotiSvc()->hasNewClothesInfo(chara);
    need(getButton("//btn_clothes"), "new")->setVisible(hasNewClothes);
    _nameHeader->updateUI(chara);
    _nameHeader->loopAnimation("wait");
    showFigure(chara);
}

// Introduces the character or, in a collaboration, the character's role.
void CSCharaSelect::showIntroduction(CharaType chara) {
    setDescription(collaboration()->getIntroduction(chara));
    const CharaColors colours = colorsOf(chara);
    need<Text>(getCsb(), "Text_01")->setTextColor(colours.description);
    need(getCsb(), "shade")->setColor(colours.dark);  // the plate behind the text
}

void CSCharaSelect::showFigure(CharaType chara) {
    if (_figure) _figure->removeFromParent();
    _figure = make<SGChara>(chara);
    _figure->hideShadow();
    _figure->setFace(SGChara::FaceType::Wait);
    need(getCsb(), "chara_wrap/charaIMG")->addChild(_figure);
}

void CSCharaSelect::setDescription(const std::string& description) {
    constexpr float margin = 34;
    auto* text = need<Text>(getCsb(), "Text_01");
    text->setText(description);
    Node* plate = need(getCsb(), "shade/textBG");
    plate->setSize({plate->size().width, text->size().height + 2 * margin});
}

void CSCharaSelect::playVoice() {
    sounds()->stopEffect(_voiceId);
    const std::optional<std::string> voice = collaboration()->getIntroductionVoice(_party->getSelectedChara());
    _voiceId = voice ? sounds()->playVoice(*voice) : 0;
}

void CSCharaSelect::updateCharaOrder() {
    const PartyOrder& order = _party->getOrder();
    for (int place = 0; place < order.size(); ++place)
        PartyChanges::place(order.charaAt(place), place, order.isActive(place));
}

// The player can let characters rest while the others travel, but not all of them.
void CSCharaSelect::updateRestButton() {
    const PartyOrder& order = _party->getOrder();
    const bool isLastActive = order.activeCount() == 1;
    getButton("//btn_pause")->setVisible(canChangeRest() && !isLastActive);

    // The node "resting" explains what rest means for a trip to the next town. Events have no such trips.
    const bool isSomebodyResting = order.activeCount() < order.size();
    const bool isEvent = events()->getIsEventMapMode();
    need(getCsb(), "resting")->setVisible(isSomebodyResting && !isEvent);
}

void CSCharaSelect::sendSelectedToRest() {
    _party->sendSelectedToRest();
    updateCharaOrder();
    updateUI();
    updateRestButton();
}

// ---- The wardrobe ----

// The selected character's clothes take the place of the party's cards.
void CSCharaSelect::openWardrobe() {
    if (!_party->isIdle()) return;  // a finger drags a card, or the wardrobe is open already
    _party->isTouchable = false;
    fillWardrobe();
    for (auto* panel : _party->getPanels()) panel->playOutAnimation();
    playAnimation("chara_out", [this] {
        playAnimation("clothes_in");
        _wardrobe->playInAnimation();
    });
}

void CSCharaSelect::fillWardrobe() {
    if (!_wardrobe) {
        Node* place = need(getCsb(), "Listview_node/CS_clothes_L");
        _wardrobe = make<CSWardrobe>(place->size());
        place->addChild(_wardrobe);
    }
    const CharaType chara = _party->getSelectedChara();
    _wardrobe->onClothesSelected = [this, chara](const ClothesEntity& clothes) { changeClothes(chara, clothes); };
    _wardrobe->showClothesOf(chara, sugoroku()->getSelectedClothesId(chara), _dungeonEventId);
}

void CSCharaSelect::changeClothes(CharaType chara, const ClothesEntity& clothes) {
    PartyChanges::dress(chara, clothes.id);
    _figure->changeClothes(clothes.id);
    _figure->setFace(SGChara::FaceType::Wait);
    setDescription(clothes.description);
    _nameHeader->updateUI(chara);
}

// Brings back the cards of the party, which had made room for the wardrobe.
void CSCharaSelect::closeWardrobe() {
    for (auto* panel : _party->getPanels()) {
        panel->getChara()->initClothes();  // puts on the clothes that the player has just chosen
        if (_dungeonEventId) panel->setSpEffect(_dungeonEventId);  // shows the bonus that the new clothes bring
    }
    updateUI();
    _wardrobe->alignAndHideCards();  // a card for each of the character's clothes
    playAnimation("clothes_out", [this] {
        playAnimation("chara_in");
        for (auto* panel : _party->getPanels()) panel->playInAnimation();
        _party->isTouchable = true;
    });
}

// ---- Pictures ----

void CSCharaSelect::openARCamera() {
    if (_party->isDragging()) return;
    const CharaType chara = _party->getSelectedChara();
    game()->getARSvc()->setARSceneStartInfo({chara, sugoroku()->getSelectedClothesId(chara)});
    notify(onTapAR);
}

void CSCharaSelect::sharePicture() {
    CSPopupShare::sharePictureOf(need(getCsb(), "BG_CharaSelect"),
                                 {_figure, need(getCsb(), "shade"), need(getCsb(), "Text_01")});
}
