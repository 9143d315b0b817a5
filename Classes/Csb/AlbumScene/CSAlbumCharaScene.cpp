#include "Csb/AlbumScene/CSAlbumCharaScene.h"
#include "Csb/AlbumScene/CSAlbumHeader.h"
#include "Csb/AlbumScene/CSPopupRealClothesLock.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "Csb/Common/Party/CharaColors.h"
#include "DataModel/Party/CharaDTO.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Album/AlbumService.h"
#include "Service/News/NotiService.h"
#include "SoundManager.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

// A character's page in the album.
bool CSAlbumCharaScene::init() {
    BaseCsb::init();
    addPart<CSAlbumHeader>(this, need(getCsb(), "header/node_album_header"), _chara);
    auto* camera = addPart<CSBtnCamera>(this, need(getCsb(), "left/node_btn_camera"));
    camera->onTap = [this] { openPopup(this, make<CSPopupShare>()); };  // shares a picture of the screen
    addBtnEvent();
    findVoices();
    initRealChara();
    initCharaDesc();
    initCostumeList();
    return true;
}

// This page shows the character as a large figure. The list of its costumes stays closed until openCostumeList().
void CSAlbumCharaScene::initCostumeList() {
    _costumeList = addPart<CSAlbumRealClothesList>(this, need(getCsb(), "node_album_001_clothes_real"), _chara);
    _costumeList->onTapClose = [this] {
        playAnimation("in");  // brings back the buttons and texts that had made room for the list
        onCostumeListClosed();
    };
    _costumeList->onSelectClothes = [this](const AlbumRealClothesInfo& costume) { onSelectClothes(costume); };
}

void CSAlbumCharaScene::addBtnEvent() {
    addButton("//btn_Return", [this] { onTapBtn(BtnTag::Back); });
    addButton("//btn_clothes_SD", [this] { onTapBtn(BtnTag::Clothes); });  // the clothes of the small board figure
    addButton("//btn_present", [this] { onTapBtn(BtnTag::Presents); });
    addButton("//btn_phot", [this] { onTapBtn(BtnTag::Photos); });
    addButton("//btn_AR", [this] { onTapBtn(BtnTag::AR); });
    addButton("//btn_voice", [this] { playNextVoice(); });
    addButton("//btn_clothes_real", [this] { openCostumeList(); });  // the costumes of the large figure
}

// ---- The figure ----

// Only characters of the party have to unlock their voices, by reaching a level.
void CSAlbumCharaScene::findVoices() {
    const bool isInParty = _chara <= StoryCharaSeqDTO::lastOfParty;
    _voices = game()->getAlbumSvc()->getAlbumVoiceEntityQueue(_chara, /*onlyUnlocked=*/isInParty);
}

// The "real" figure is the tall one from the stories, not the small one of the boards.
void CSAlbumCharaScene::initRealChara() {
    constexpr int tallestChara = 7;
    const float y = _chara == tallestChara ? 470 : 500;
    const int costumeId = game()->getAlbumSvc()->getCurrRealClothesId(_chara);
    _figure = make<OutlineRealChara>(StoryCharaSeqDTO(_chara, costumeId));
    _figure->setTalkingState(true);  // else the character would be darker, like a listener
    _figure->setPosition({480, y});
    _figure->setScale(0.9f);
    need(getCsb(), "chara")->addChild(_figure);
    changeClothes(costumeId);  // finds the poses for this costume, and shows the first
    need<Widget>(getCsb(), "chara")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) showNextPose();
    });
}

// "Real clothes" are the costumes of the large figure.
void CSAlbumCharaScene::onSelectClothes(const AlbumRealClothesInfo& costume) {
    auto* album = game()->getAlbumSvc();
    if (costume.isUnlocked) {
        changeClothes(costume.clothesId);
        album->updateRealClothes(_chara, costume.clothesId);  // for the next visit to the album
    } else {
        openPopup(this, make<CSPopupRealClothesLock>(album->getRealClothesLockText(_chara, costume.clothesId)));
    }
}

void CSAlbumCharaScene::changeClothes(int clothesId) {
    const bool isWornAlready = clothesId == _figure->getStoryCharaSeqDTO().clothesId;
    if (!isWornAlready) _figure->changeClothes(StoryCharaSeqDTO(_chara, clothesId));
    _poses = game()->getAlbumSvc()->getAlbumCharaDetailEntityList(_chara, clothesId);
    _nextPose = 0;
    showNextPose();
}

void CSAlbumCharaScene::showNextPose() {
    if (_poses.empty()) return;
    _figure->takePoseFrom(_poses[_nextPose % _poses.size()]);
    ++_nextPose;
}

void CSAlbumCharaScene::playNextVoice() {
    if (_voices.empty()) return;
    sounds()->playVoice(_voices[_nextVoice % _voices.size()].voice_path);
    ++_nextVoice;
}

void CSAlbumCharaScene::openCostumeList() {
    onTapBtn(BtnTag::RealClothes);
    playAnimation("out");  // makes room for the list
    _costumeList->show();
    need(getCsb(), "left/btn_clothes_real/new")->setVisible(false);
    game()->getNotiSvc()->updateRealClothesNewStatus(_chara);
}

// ---- The description ----

static void setPartsVisible(Node* page, std::initializer_list<const char*> names, bool isVisible) {
    for (const char* name : names) need(page, name)->setVisible(isVisible);
}

static void hideNewBadges(Node* page) {
    setPartsVisible(page, {"right/btn_clothes_SD/new", "right/btn_present/new", "left/btn_clothes_real/new"}, false);
}

// The album tells most about the party, less about sub characters, and least about those who only appear in stories.
void CSAlbumCharaScene::initCharaDesc() {
    hideNewBadges(getCsb());  // initMainCharaDesc() shows some again
    const bool isInParty = _chara <= StoryCharaSeqDTO::lastOfParty;
    if (isInParty) {
        initMainCharaDesc();
        return;
    }
    // Only the party has hearts, presents and clothes for the boards.
    setPartsVisible(getCsb(), {"right/heart01", "right/Text_like", "right/Text_02"}, false);
    setPartsVisible(getCsb(), {"right/btn_clothes_SD", "right/btn_present"}, false);
    // Of the characters outside the party, only the sub characters have a description, photos and a voice.
    const bool isSubChara = _chara <= StoryCharaSeqDTO::lastSubChara;
    setPartsVisible(getCsb(), {"right/shade", "right/Text_01", "right/btn_phot", "left/btn_voice"}, isSubChara);
    if (isSubChara) initSubCharaDesc();
}

// Writes the description of a sub character on a plate above the photo button. The descriptions differ in length, so
// the plate grows upwards until it is as high as the text needs.
void CSAlbumCharaScene::initSubCharaDesc() {
    constexpr float textHeightInLayout = 108, gap = 10, padding = 20, asHighAsNeeded = 0;
    auto* text = need<Text>(getCsb(), "right/Text_01");
    text->setBoxSize({text->size().width, asHighAsNeeded});
    text->setText(AlbumService::getDescription(_chara));

    Node* plate = need(getCsb(), "right/shade/textBG");
    const float extraHeight = text->size().height - textHeightInLayout;
    plate->setSize({plate->size().width, plate->size().height + extraHeight});

    Node* photoButton = need(getCsb(), "right/btn_phot");
    const float topOfButton = photoButton->position().y + photoButton->size().height / 2;
    const float bottomOfPlate = topOfButton + gap;
    plate->setY(bottomOfPlate);  // y is the lower edge, also for the text
    text->setY(bottomOfPlate + padding);
    need(getCsb(), "right/shade")->setColor(neutralColors.dark);  // tints the plate
}

// The "main" characters are those of the party. Each has its own colours.
void CSAlbumCharaScene::initMainCharaDesc() {
    const CharaType chara = AlbumService::convertToCharaType(_chara);
    const CharaColors colours = colorsOf(chara);
    auto* description = need<Text>(getCsb(), "right/Text_01");
    description->setText(AlbumService::getDescription(_chara));
    description->setTextColor(colours.light);
    need(getCsb(), "right/shade")->setColor(colours.dark);  // the plate behind the description
    showLoveRate(chara);
    showNewBadges(chara);
}

// How much the character likes the player: a number that grows with the character's visits to the rooms.
void CSAlbumCharaScene::showLoveRate(CharaType chara) {
    const CharaColors colours = colorsOf(chara);
    need<Sprite>(getCsb(), "right/heart01")->setPicture(pictureFolderOf(chara) + "popup_RoomChara_heart01.png");
    auto* caption = need<Text>(getCsb(), "right/Text_like");
    recolor(caption, {.letters = colours.light, .outline = colours.strong, .shadow = colours.strong});

    constexpr std::size_t maxLargeDigits = 3;
    constexpr float smallFontSize = 48;
    auto* number = need<Text>(getCsb(), "right/Text_02");
    const std::string digits = std::to_string(game()->getPlayerCharaInfo(chara).love_rate);
    number->setText(digits);
    if (digits.size() > maxLargeDigits) number->setFontSize(smallFontSize);
    recolor(number, {.letters = number->textColor(), .outline = colours.strong, .shadow = colours.strong});
}

void CSAlbumCharaScene::showNewBadges(CharaType chara) {
    updateNewClothesBadge(chara);
    // The gift box can bring clothes while this page is open.
    listen(GameEvent::ownedChanged, [this, chara] { updateNewClothesBadge(chara); });
    const bool hasNewCostumes = game()->getNotiSvc()->hasNewRealClothesInfo(_chara);
    need(getCsb(), "left/btn_clothes_real/new")->setVisible(hasNewCostumes);
}

void CSAlbumCharaScene::updateNewClothesBadge(CharaType chara) {
    need(getCsb(), "right/btn_clothes_SD/new")->setVisible(game()->getNotiSvc()->hasNewClothesInfo(chara));
}
