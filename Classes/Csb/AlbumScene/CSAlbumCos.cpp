#include "Csb/AlbumScene/CSAlbumCos.h"
#include "Csb/CharaSelectScene/CSWardrobe.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "Csb/Common/Party/CharaColors.h"
#include "DataModel/Party/OutfitDTO.h"
#include "GameEvents.h"
#include "Service/Album/ARService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows the traveller, a description of the clothes that the traveller wears, and all clothes to choose from. One
// button shares a picture of this page, and another opens the AR camera.
bool CSAlbumCos::init() {
    BaseCsb::init();
    // An event has a party of its own, which may wear other clothes. If the event has ended meanwhile, this goes back
    // to the ordinary party. Otherwise the player would dress travellers who are no longer in use.
    events()->leaveBoardIfClosed();
    addFigure();
    auto* description = need<Text>(getCsb(), "cos_node/Text_02");
    Node* plateBehindDescription = need(getCsb(), "textBG");
    description->setTextColor(colorsOf(_chara).description);
    plateBehindDescription->setColor(colorsOf(_chara).ground);
    showDescription(OutfitDTO(sugoroku()->getSelectedClothesId(_chara)));
    addWardrobe();

    auto* camera = addPart<CSBtnCamera>(this, need(getCsb(), "node_btn_camera"));
    camera->onTap = [=, this] {
        Node* background = need(getCsb(), "BG_album_cos");
        CSPopupShare::sharePictureOf(background, {_figure, plateBehindDescription, description});
    };
    addButton("//btn_AR", [this] {
        game()->getARSvc()->setARSceneStartInfo({_chara, sugoroku()->getSelectedClothesId(_chara)});
        onTapARCameraBtn();
    });
    return true;
}

void CSAlbumCos::addFigure() {
    _figure = make<SGChara>(_chara);
    _figure->hideShadow();
    _figure->setFace(SGChara::FaceType::Wait);
    need(getCsb(), "cos_node/chara_wrap/charaIMG")->addChild(_figure);
}

// Adds the row with all of the traveller's clothes. The traveller puts on the clothes that the player taps.
void CSAlbumCos::addWardrobe() {
    Node* place = need(getCsb(), "Listview_node/CS_clothes_L");
    auto* wardrobe = make<CSWardrobe>(place->size());
    auto fillWardrobe = [this, wardrobe] { wardrobe->open(_chara, sugoroku()->getSelectedClothesId(_chara)); };
    fillWardrobe();
    listen(GameEvent::ownedChanged, fillWardrobe);  // the player may receive clothes from the gift box
    wardrobe->onClothesSelected = [this](const ClothesEntity& clothes) {
        game()->getAlbumSvc()->wearClothes(_chara, clothes.id);
        _figure->changeClothes(clothes.id);
        _figure->setFace(SGChara::FaceType::Wait);
        showDescription(clothes);
    };
    place->addChild(wardrobe);
}

void CSAlbumCos::showDescription(const ClothesEntity& clothes) {
    need<Text>(getCsb(), "cos_node/Text_02")->setText(clothes.description);
}
