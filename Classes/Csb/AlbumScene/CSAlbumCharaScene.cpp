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

bool CSAlbumCharaScene::init() {
    BaseCsb::init();
    addPart<CSAlbumHeader>(this, need(getCsb(), "header/node_album_header"), _chara);
    auto* camera = addPart<CSBtnCamera>(this, need(getCsb(), "left/node_btn_camera"));
    camera->onTap = [this] { openPopup(this, make<CSPopupShare>()); };
    addBtnEvent();
    initRealChara();
    initCharaDesc();
    _costumes = addPart<CSAlbumRealClothesList>(this, need(getCsb(), "node_album_001_clothes_real"), _chara);
    _costumes->onTapClose = [this] {
        playAnimation("in");
        onClothesRealListClose();
    };
    _costumes->onSelectClothes = [this](const AlbumRealClothesInfo& costume) { onSelectClothes(costume); };
    return true;
}

void CSAlbumCharaScene::addBtnEvent() {
    addButton("//btn_Return", [this] { onTapBtn(BtnTag::Back); });
    addButton("//btn_clothes_SD", [this] { onTapBtn(BtnTag::Clothes); });
    addButton("//btn_present", [this] { onTapBtn(BtnTag::Presents); });
    addButton("//btn_phot", [this] { onTapBtn(BtnTag::Photos); });
    addButton("//btn_AR", [this] { onTapBtn(BtnTag::AR); });
    addButton("//btn_voice", [this] { playNextVoice(); });
    addButton("//btn_clothes_real", [this] { showRealClothes(); });
}

// ---- The figure ----

// Shows the character in the clothes that the player has chosen in this album. A tap on the character changes the pose.
void CSAlbumCharaScene::initRealChara() {
    auto* album = game()->getAlbumSvc();
    const int clothesId = album->getCurrRealClothesId(_chara);
    const bool isInParty = _chara <= StoryCharaSeqDTO::lastOfParty;
    _voices = album->getAlbumVoiceEntityQueue(_chara, /*onlyUnlocked=*/isInParty);

    constexpr int tallestChara = 7;
    const float y = _chara == tallestChara ? 470 : 500;
    _figure = make<OutlineRealChara>(StoryCharaSeqDTO(_chara, clothesId));
    _figure->setTalkingState(true);  // else the character would be darker, like a listener
    _figure->setPosition({480, y});
    _figure->setScale(0.9f);
    need(getCsb(), "chara")->addChild(_figure);
    changeClothes(clothesId);
    need<Widget>(getCsb(), "chara")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) showNextPose();
    });
}

// Called for a tap on a costume. The character puts it on, or a popup says how to unlock it.
void CSAlbumCharaScene::onSelectClothes(const AlbumRealClothesInfo& costume) {
    auto* album = game()->getAlbumSvc();
    if (costume.isUnlocked) {
        changeClothes(costume.clothesId);
        album->updateRealClothes(_chara, costume.clothesId);
    } else {
        openPopup(this, make<CSPopupRealClothesLock>(album->getRealClothesLockText(_chara, costume.clothesId)));
    }
}

// Each costume has poses of its own, and begins with the first.
void CSAlbumCharaScene::changeClothes(int clothesId) {
    const bool isWornAlready = clothesId == _figure->getStoryCharaSeqDTO().clothesId;
    if (!isWornAlready) _figure->changeClothes(StoryCharaSeqDTO(_chara, clothesId));
    _poses = game()->getAlbumSvc()->getAlbumCharaDetailEntityList(_chara, clothesId);
    _nextPose = 0;
    showNextPose();
}

void CSAlbumCharaScene::showNextPose() {
    if (_poses.empty()) return;
    _figure->act(_poses[_nextPose % _poses.size()]);
    ++_nextPose;
}

void CSAlbumCharaScene::playNextVoice() {
    if (_voices.empty()) return;
    sounds()->playVoice(_voices[_nextVoice % _voices.size()].voice_path);
    ++_nextVoice;
}

// Opens the list of costumes. From then on, none of them counts as new.
void CSAlbumCharaScene::showRealClothes() {
    onTapBtn(BtnTag::RealClothes);
    playAnimation("out");
    _costumes->show();
    need(getCsb(), "left/btn_clothes_real/new")->setVisible(false);
    game()->getNotiSvc()->updateRealClothesNewStatus(_chara);
}

// ---- The description ----

// Shows what the album knows of the character, and hides the rest. The six travellers have everything. Sub characters
// have a description, photos and a voice. All others appear only in stories, and have none of these.
void CSAlbumCharaScene::initCharaDesc() {
    for (const char* newBadge : {"right/btn_clothes_SD/new", "right/btn_present/new", "left/btn_clothes_real/new"})
        need(getCsb(), newBadge)->setVisible(false);
    const bool isTraveller = _chara <= StoryCharaSeqDTO::lastOfParty;
    if (isTraveller) return initMainCharaDesc();

    const bool isSubChara = _chara <= StoryCharaSeqDTO::lastSubChara;
    for (const char* name :
         {"right/heart01", "right/Text_like", "right/Text_02", "right/btn_clothes_SD", "right/btn_present"})
        need(getCsb(), name)->setVisible(false);
    for (const char* name : {"right/shade", "right/Text_01", "right/btn_phot", "left/btn_voice"})
        need(getCsb(), name)->setVisible(isSubChara);
    if (isSubChara) initSubCharaDesc();
}

// The description stands above the photo button. The plate behind it is as high as the text.
void CSAlbumCharaScene::initSubCharaDesc() {
    constexpr float textHeightInLayout = 108, gap = 10, padding = 20, asHighAsNeeded = 0;
    auto* text = need<Text>(getCsb(), "right/Text_01");
    text->setArea({text->size().width, asHighAsNeeded});
    text->setText(AlbumService::getDescription(_chara));

    Node* plate = need(getCsb(), "right/shade/textBG");
    Node* photoButton = need(getCsb(), "right/btn_phot");
    const float extraHeight = text->size().height - textHeightInLayout;
    const float topOfButton = photoButton->position().y + photoButton->size().height / 2;
    plate->setSize({plate->size().width, plate->size().height + extraHeight});
    plate->setY(topOfButton + gap);
    need(getCsb(), "right/shade")->setColor(guestColors.ground);
    text->setY(plate->position().y + padding);
}

void CSAlbumCharaScene::initMainCharaDesc() {
    const CharaType chara = AlbumService::convertToCharaType(_chara);
    const CharaColors colours = colorsOf(chara);
    auto* description = need<Text>(getCsb(), "right/Text_01");
    description->setText(AlbumService::getDescription(_chara));
    description->setTextColor(colours.background);
    need(getCsb(), "right/shade")->setColor(colours.ground);
    showLoveRate(chara);
    showNewBadges(chara);
}

// Shows how much the character likes the player. A number with more than three digits gets smaller ones, to fit.
void CSAlbumCharaScene::showLoveRate(CharaType chara) {
    const CharaColors colours = colorsOf(chara);
    need<Sprite>(getCsb(), "right/heart01")->setPicture(picturesOf(chara) + "popup_RoomChara_heart01.png");
    constexpr std::size_t maxLargeDigits = 3;
    constexpr float smallFontSize = 48;
    auto* loveRate = need<Text>(getCsb(), "right/Text_02");
    const std::string digits = std::to_string(game()->getPlayerCharaInfo(chara).love_rate);
    loveRate->setText(digits);
    if (digits.size() > maxLargeDigits) loveRate->setFontSize(smallFontSize);
    recolor(loveRate, loveRate->textColor(), colours.bar, colours.bar);
    recolor(need<Text>(getCsb(), "right/Text_like"), colours.background, colours.bar, colours.bar);
}

// A badge marks clothes or costumes that the player has not looked at yet.
void CSAlbumCharaScene::showNewBadges(CharaType chara) {
    auto markNewClothes = [this, chara] {
        need(getCsb(), "right/btn_clothes_SD/new")->setVisible(game()->getNotiSvc()->hasNewClothesInfo(chara));
    };
    markNewClothes();
    listen(GameEvent::ownedChanged, markNewClothes);  // the player may receive clothes from the gift box
    need(getCsb(), "left/btn_clothes_real/new")->setVisible(game()->getNotiSvc()->hasNewRealClothesInfo(_chara));
}
