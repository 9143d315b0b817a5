#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Game/CSPopupAlert.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Shop/GoodsCode.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Native/ShareNativeBridge.h"
#include "Service/Shop/ItemUtil.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "Utils/Util.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/platform/System.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace NativeExt;
using namespace PWUtils;

static const char* layoutFor(CSPopupShare::Type type) {
    using enum CSPopupShare::Type;
    if (type == RoomPanorama) return "popup_share_pano.csb";
    return type == Visitor || type == Album ? "popup_share_cam.csb" : "popup_share.csb";
}

CSPopupShare::CSPopupShare() : CSPopupShare(Type::Screen, writablePath() + "screenshot.jpg") {}

CSPopupShare::CSPopupShare(Type type, std::string imagePath)
    : BasePopup(layoutFor(type)), _type(type), _imagePath(std::move(imagePath)), _isInAlbum(type == Type::Album) {}

bool CSPopupShare::init() {
    BasePopup::init();
    updateReward();
    if (_type == Type::Album) {  // the picture is in the album already
        const float middle = need(getCsb(), "Goal_popup_BG")->size().width / 2;
        need(getCsb(), "//btn_Picture")->removeFromParent();  // saves in the album
        need(getCsb(), "//btn_save")->setX(middle);           // saves on the device
    }
    if (_type == Type::Screen)
        setVisible(false);  // until show() has taken the picture
    else
        showPicture();
    return true;
}

void CSPopupShare::show(std::function<void()> shown) {
    if (_type == Type::Screen) {
        captureScreen(/*captured=*/[this, shown] {
            showPicture();
            BasePopup::show(shown);
        });
    } else {
        BasePopup::show(std::move(shown));
    }
}

void CSPopupShare::showPicture() {
    Util::showPhoto(need(getCsb(), "Goal_popup_BG/ IMG"), _imagePath);  // the layout's " IMG" begins with a space
}

void CSPopupShare::onEnter() {
    BasePopup::onEnter();
    setUpdating(true);
}

void CSPopupShare::onExit() {
    BasePopup::onExit();
    if (!_isInAlbum && fileExists(_imagePath)) removeFile(_imagePath);
}

void CSPopupShare::update(float) { updateReward(); }

// A post in a social network earns tickets, but only once in some hours. The popup says so or, after such a post, how
// long the player has to wait for the next tickets.
void CSPopupShare::updateReward() {
    Node* reward = find(getCsb(), "Goal_popup_BG/share_1");
    Node* waiting = find(getCsb(), "Goal_popup_BG/share_2");
    if (!reward || !waiting) return;  // a layout can do without these texts
    const bool nextPostEarnsTickets = game()->canShareIncentive();
    reward->setVisible(nextPostEarnsTickets);
    waiting->setVisible(!nextPostEarnsTickets);
    if (nextPostEarnsTickets) return;
    const std::int64_t secondsLeft = player().next_share_recover_at - TimeUtil::getNow();
    const std::int64_t minutesLeft = secondsLeft / 60 + 1;  // so that "0:00" never appears
    const std::string hours = std::to_string(minutesLeft / 60);
    const std::string minutes = StringUtil::padded(minutesLeft % 60, 2);
    need<Text>(waiting, "Text_01")->setText(hours + ":" + minutes);
}

void CSPopupShare::captureScreen(std::function<void()> captured) {
    sounds()->playEffect(Sound::shutter);
    auto onSaved = [captured = std::move(captured)](bool isSaved, const std::string&) {
        if (!isSaved) showMessageBox("スクリーンショットの取得に失敗しました", "");  // "no screenshot"
        if (captured) captured();
    };
    engine::captureScreen(_imagePath, whileAlive(this, onSaved));
}

void CSPopupShare::addBtnEvent() {
    using enum CSCommonShareAlert::kShareType;
    addButton("//btn_close", [this] { hide(); });
    addButton("//btn_save", [this] { saveToDevice(); });
    if (_type == Type::Visitor) addButton("//btn_Picture", [this] { saveToAlbum(); });
    addButton("//btn_facebook", [this] { share(Facebook); });
    addButton("//btn_twitter", [this] { share(Twitter); });
    addButton("//btn_LINE", [this] { share(Line); });
}

// The suggested message contains a link to the game.
static std::string linkFor(CSCommonShareAlert::kShareType network) {
    using enum CSCommonShareAlert::kShareType;
    const WordParamEntity& words = game()->getWordParam();
    switch (network) {
    case Twitter: return words.redirect_url_twitter;
    case Facebook: return words.redirect_url_facebook;
    case Line: return words.redirect_url_line;
    }
    return "";
}

// Called before the post, because the phone may end the game while the network's app is open.
static void rewardPost(const std::function<void()>& onReturn) {
    if (!game()->canShareIncentive()) return;
    game()->giveShareIncentive();
    ShareNativeBridge::setCallFunc(onReturn);
}

// Posts nothing yet: the player first sees the message, and can change it.
CSCommonShareAlert* CSPopupShare::share(CSCommonShareAlert::kShareType network) {
    const std::string message = game()->getWordParam().default_share_text + " " + linkFor(network);
    auto* alert = make<CSCommonShareAlert>(network, _imagePath, message);
    // Called when the player returns from the network's app, if the post has earned tickets.
    const std::function<void()> onReturn = whileAlive(this, [this] { showReward(); });
    alert->onPost = [onReturn] { rewardPost(onReturn); };
    parent()->addChild(alert, z());
    alert->show();
    return alert;
}

// Called when the player comes back from the social network's app: says how many tickets the post has earned.
void CSPopupShare::showReward() {
    const std::string tickets = ZutaUtils::ItemUtil::getItemName(GoodsCode::ticket);
    const std::string count = std::to_string(game()->getCommonParam().share_incentive_gift_count);
    std::string message = game()->getWordParam().share_incentive_result;
    message = StringUtil::replaceWord(message, "#ticket", tickets);
    message = StringUtil::replaceWord(message, "#count", count);
    showAlert(message);
}

// Lets the player share a picture of a character in new clothes. It shows the screen's background and, in front of it,
// only these nodes: the figure and its description, but no buttons.
void CSPopupShare::sharePictureOf(Node* background, std::vector<Node*> nodes) {
    const Rect area = background->toWorld().apply(Rect{0, 0, background->size().width, background->size().height});
    nodes.insert(nodes.begin(), background);
    auto onSaved = [background](bool isSaved, const std::string& path) {
        const bool isOnScreen = background->scene();
        // The picture is not from the AR camera, but this type makes the popup share the file at `path`.
        if (isSaved && isOnScreen) openPopup(background, make<CSPopupShare>(Type::ARCamera, path));
    };
    PWUtils::Util::saveNodes(nodes, area, "screenshot.jpg", whileAlive(background, onSaved));
}

void CSPopupShare::saveToDevice() {
    auto onAnswered = [this](bool isGranted) {
        if (isGranted)
            ShareNativeBridge::saveImageToPhotos(_imagePath);
        else
            showAlert(game()->getWordParam().permission_alert_storage_android);
    };
    CommonNativeBridge::requestStoragePermission(whileAlive(this, onAnswered));
}

// The picture that replaces the button says that the photo is in the album now.
static void fadeAlbumButton(Button* button) {
    constexpr int fadedOpacity = 76;
    constexpr Vec2 offset{-10, 0};  // as the picture has an empty margin on its left
    button->setVisible(false);
    loadSpriteSheet("images/btn_share.plist");
    auto* picture = make<Sprite>("images/btn_Picture3.png");
    if (!picture) return;
    picture->setPosition(button->position() + offset);
    picture->setOpacity(fadedOpacity);
    button->parent()->addChild(picture);
}

void CSPopupShare::saveToAlbum() {
    _isInAlbum = true;  // else onExit() would delete the file
    fadeAlbumButton(getButton("//btn_Picture"));
    notify(onTapSaveAlbum);
}

// Opens the alert on the parent, since some screens use this popup while it is invisible.
void CSPopupShare::showAlert(const std::string& message) {
    if (!parent()) return;
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, message);
    parent()->addChild(alert, topmost);
    alert->show();
}
