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
    addPart<CSBtnCamera>(this, need(getCsb(), "left/node_btn_camera"))->onTap = [this] {
        openPopup(this, make<CSPopupShare>());
    };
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
    constexpr struct {
        BtnTag tag;
        const char* path;
    } ways[] = {{BtnTag::Back, "//btn_Return"},
                {BtnTag::Clothes, "//btn_clothes_SD"},
                {BtnTag::Presents, "//btn_present"},
                {BtnTag::Photos, "//btn_phot"},
                {BtnTag::AR, "//btn_AR"}};
    for (auto& [tag, path] : ways) addButton(path, [this, tag = tag] { onTapBtn(tag); });
    addButton("//btn_voice", [this] { speak(); });
    addButton("//btn_clothes_real", [this] { showRealClothes(); });
}

// ---- The figure ----

void CSAlbumCharaScene::initRealChara() {
    auto* album = game()->getAlbumSvc();
    int clothes = album->getCurrRealClothesId(_chara);
    _voices = album->getAlbumVoiceEntityQueue(_chara, _chara <= StoryCharaSeqDTO::lastOfParty);
    _figure = make<OutlineRealChara>(StoryCharaSeqDTO(_chara, clothes));
    _figure->setTalkingState(true);
    constexpr int tallest = 7;
    _figure->setPosition({480, _chara == tallest ? 470.f : 500.f});
    _figure->setScale(0.9f);
    need(getCsb(), "chara")->addChild(_figure);
    changeClothes(clothes);
    need<Widget>(getCsb(), "chara")->onTouch([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) pose();
    });
}

void CSAlbumCharaScene::onSelectClothes(const AlbumRealClothesInfo& costume) {
    auto* album = game()->getAlbumSvc();
    if (costume.isUnlocked) {
        changeClothes(costume.clothesId);
        album->updateRealClothes(_chara, costume.clothesId);
    } else {
        openPopup(this, make<CSPopupRealClothesLock>(album->getRealClothesLockText(_chara, costume.clothesId)));
    }
}

void CSAlbumCharaScene::changeClothes(int clothesId) {
    if (clothesId != _figure->getStoryCharaSeqDTO().clothesId)
        _figure->changeClothes(StoryCharaSeqDTO(_chara, clothesId));
    _poses = game()->getAlbumSvc()->getAlbumCharaDetailEntityList(_chara, clothesId);
    _pose = 0;
    pose();
}

void CSAlbumCharaScene::pose() {
    if (_poses.empty()) return;
    const AlbumCharaDetail2ndEntity& pose = _poses[_pose++ % _poses.size()];
    _figure->act(pose);
}

void CSAlbumCharaScene::speak() {
    if (!_voices.empty()) sounds()->playVoice(_voices[_voice++ % _voices.size()].voice_path);
}

void CSAlbumCharaScene::showRealClothes() {
    onTapBtn(BtnTag::RealClothes);
    playAnimation("out");
    _costumes->show();
    need(getCsb(), "left/btn_clothes_real/new")->setVisible(false);
    game()->getNotiSvc()->updateRealClothesNewStatus(_chara);
}

// ---- The description ----

void CSAlbumCharaScene::initCharaDesc() {
    for (const char* mark : {"right/btn_clothes_SD/new", "right/btn_present/new", "left/btn_clothes_real/new"})
        need(getCsb(), mark)->setVisible(false);
    if (_chara <= StoryCharaSeqDTO::lastOfParty) return initMainCharaDesc();

    // Sub characters have a page of photos; characters who appear only in stories have no photos and no description.
    bool isSubChara = _chara <= StoryCharaSeqDTO::lastSubChara;
    for (const char* name :
         {"right/heart01", "right/Text_like", "right/Text_02", "right/btn_clothes_SD", "right/btn_present"})
        need(getCsb(), name)->setVisible(false);
    for (const char* name : {"right/shade", "right/Text_01", "right/btn_phot", "left/btn_voice"})
        need(getCsb(), name)->setVisible(isSubChara);
    if (isSubChara) initSubCharaDesc();
}

// The description's plate grows with its text, upwards from the photo button.
void CSAlbumCharaScene::initSubCharaDesc() {
    constexpr float usualHeight = 108, gap = 10, padding = 20;
    auto* text = need<Text>(getCsb(), "right/Text_01");
    text->setArea({text->size().width, 0});
    text->setText(AlbumService::getDescription(_chara));

    Node *plate = need(getCsb(), "right/shade/textBG"), *photos = need(getCsb(), "right/btn_phot");
    plate->setSize({plate->size().width, plate->size().height + text->size().height - usualHeight});
    plate->setY(photos->position().y + photos->size().height / 2 + gap);
    need(getCsb(), "right/shade")->setColor(guestColors.ground);
    text->setY(plate->position().y + padding);
}

void CSAlbumCharaScene::initMainCharaDesc() {
    CharaType chara = AlbumService::convertToCharaType(_chara);
    auto colours = colorsOf(chara);
    auto* description = need<Text>(getCsb(), "right/Text_01");
    description->setText(AlbumService::getDescription(_chara));
    description->setTextColor(colours.background);
    need(getCsb(), "right/shade")->setColor(colours.ground);

    need<Sprite>(getCsb(), "right/heart01")->setPicture(picturesOf(chara) + "popup_RoomChara_heart01.png");
    auto* love = need<Text>(getCsb(), "right/Text_02");
    std::string rate = std::to_string(game()->getPlayerCharaInfo(chara).love_rate);
    love->setText(rate);
    constexpr std::size_t most = 3;
    constexpr float small = 48;
    if (rate.size() > most) love->setFontSize(small);
    recolor(love, love->textColor(), colours.bar, colours.bar);
    recolor(need<Text>(getCsb(), "right/Text_like"), colours.background, colours.bar, colours.bar);

    auto markNewClothes = [this, chara] {
        need(getCsb(), "right/btn_clothes_SD/new")->setVisible(game()->getNotiSvc()->hasNewClothesInfo(chara));
    };
    markNewClothes();
    listen(GameEvent::updateYen, markNewClothes);  // the gift box may hold some
    need(getCsb(), "left/btn_clothes_real/new")->setVisible(game()->getNotiSvc()->hasNewRealClothesInfo(_chara));
}
