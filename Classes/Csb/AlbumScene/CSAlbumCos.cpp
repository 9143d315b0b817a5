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

// Here the player changes the clothes of a character's small figure, and takes pictures.
bool CSAlbumCos::init() {
    BaseCsb::init();
    // The party wears its usual clothes on the usual board, and others on an event's board. This page changes those for
    // the board where the party is. When an event has ended, these should be the usual ones, so the party first leaves
    // the event's board.
    events()->leaveBoardIfClosed();
    addFigure();
    addDescription();
    addWardrobe();
    auto* camera = addPart<CSBtnCamera>(this, need(getCsb(), "node_btn_camera"));
    camera->onTap = [this] { sharePicture(); };
    addButton("//btn_AR", [this] { openARCamera(); });
    return true;
}

void CSAlbumCos::addFigure() {
    _figure = make<SGChara>(_chara);
    _figure->hideShadow();
    _figure->setFace(SGChara::FaceType::Wait);
    need(getCsb(), "cos_node/chara_wrap/charaIMG")->addChild(_figure);
}

void CSAlbumCos::addDescription() {
    need<Text>(getCsb(), "cos_node/Text_02")->setTextColor(colorsOf(_chara).description);
    need(getCsb(), "textBG")->setColor(colorsOf(_chara).dark);
    showDescription(OutfitDTO(sugoroku()->getSelectedClothesId(_chara)));
}

void CSAlbumCos::addWardrobe() {
    Node* place = need(getCsb(), "Listview_node/CS_clothes_L");
    auto* wardrobe = make<CSWardrobe>(place->size());
    auto listClothes = [this, wardrobe] { wardrobe->showClothesOf(_chara, sugoroku()->getSelectedClothesId(_chara)); };
    listClothes();
    listen(GameEvent::ownedChanged, listClothes);  // the player may receive new clothes while the list is open
    wardrobe->onClothesSelected = [this](const ClothesEntity& clothes) { changeClothes(clothes); };
    place->addChild(wardrobe);
}

void CSAlbumCos::changeClothes(const ClothesEntity& clothes) {
    game()->getAlbumSvc()->wearClothes(_chara, clothes.id);
    _figure->changeClothes(clothes.id);
    _figure->setFace(SGChara::FaceType::Wait);
    showDescription(clothes);
}

void CSAlbumCos::showDescription(const ClothesEntity& clothes) {
    need<Text>(getCsb(), "cos_node/Text_02")->setText(clothes.description);
}

void CSAlbumCos::sharePicture() {
    CSPopupShare::sharePictureOf(need(getCsb(), "BG_album_cos"),
                                 {_figure, need(getCsb(), "textBG"), need(getCsb(), "cos_node/Text_02")});
}

void CSAlbumCos::openARCamera() {
    game()->getARSvc()->setARSceneStartInfo({_chara, sugoroku()->getSelectedClothesId(_chara)});
    onTapARCameraBtn();
}
