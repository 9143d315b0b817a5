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
    update(0);
    if (_type == Type::Album) {
        need(getCsb(), "//btn_Picture")->removeFromParent();
        need(getCsb(), "//btn_save")->setX(need(getCsb(), "Goal_popup_BG")->size().width / 2);
    }
    if (_type == Type::Screen)
        setVisible(false);
    else
        Util::showPhoto(need(getCsb(), "Goal_popup_BG/ IMG"), _imagePath);
    return true;
}

void CSPopupShare::show(std::function<void()> shown) {
    if (_type != Type::Screen) return BasePopup::show(std::move(shown));
    captureScreen([this, shown = std::move(shown)] {
        Util::showPhoto(need(getCsb(), "Goal_popup_BG/ IMG"), _imagePath);
        BasePopup::show(shown);
    });
}

void CSPopupShare::onEnter() {
    BasePopup::onEnter();
    setUpdating(true);
}

void CSPopupShare::onExit() {
    BasePopup::onExit();
    if (!_isInAlbum && fileExists(_imagePath)) removeFile(_imagePath);
}

void CSPopupShare::update(float) {
    Node *reward = find(getCsb(), "Goal_popup_BG/share_1"), *waiting = find(getCsb(), "Goal_popup_BG/share_2");
    if (!reward || !waiting) return;
    bool isRewarded = game()->canShareIncentive();
    reward->setVisible(isRewarded);
    waiting->setVisible(!isRewarded);
    std::int64_t minutes = (player().next_share_recover_at - TimeUtil::getNow() + 60) / 60;
    std::string rest = std::to_string(minutes % 60);
    need<Text>(waiting, "Text_01")->setText(std::to_string(minutes / 60) + (rest.size() < 2 ? ":0" : ":") + rest);
}

void CSPopupShare::captureScreen(std::function<void()> captured) {
    sounds()->playEffect(Sound::shutter);
    engine::captureScreen(_imagePath, whileAlive(this, [captured = std::move(captured)](bool ok, const std::string&) {
                              if (!ok) showMessageBox("スクリーンショットの取得に失敗しました", "");
                              if (captured) captured();
                          }));
}

void CSPopupShare::addBtnEvent() {
    using enum CSCommonShareAlert::kShareType;
    addButton("//btn_close", [this] { hide(); });
    addButton("//btn_save", [this] { saveImage(); });
    if (_type == Type::Visitor) addButton("//btn_Picture", [this] { saveToAlbum(); });
    addButton("//btn_facebook", [this] { share(Facebook); });
    addButton("//btn_twitter", [this] { share(Twitter); });
    addButton("//btn_LINE", [this] { share(Line); });
}

CSCommonShareAlert* CSPopupShare::share(CSCommonShareAlert::kShareType network) {
    const WordParamEntity& words = game()->getWordParam();
    const std::string* links[] = {&words.redirect_url_twitter, &words.redirect_url_facebook, &words.redirect_url_line};
    auto* alert = make<CSCommonShareAlert>(network, _imagePath,
                                           words.default_share_text + " " + *links[static_cast<int>(network)]);
    // The phone may end the game while the other app is in front, so the reward is given before. The player hears of it
    // when she is back.
    alert->onPost = [tell = whileAlive(this, [this] { tellReward(); })] {
        if (!game()->canShareIncentive()) return;
        game()->giveShareIncentive();
        ShareNativeBridge::setCallFunc(tell);
    };
    parent()->addChild(alert, z());
    alert->show();
    return alert;
}

void CSPopupShare::tellReward() {
    std::string text = StringUtil::replaceWord(game()->getWordParam().share_incentive_result, "#ticket",
                                               ZutaUtils::ItemUtil::getItemName(GoodsCode::ticket));
    tell(StringUtil::replaceWord(text, "#count", std::to_string(game()->getCommonParam().share_incentive_gift_count)));
}

void CSPopupShare::shareNodes(Node* ground, std::vector<Node*> nodes) {
    Rect area = ground->toWorld().apply(Rect{0, 0, ground->size().width, ground->size().height});
    nodes.insert(nodes.begin(), ground);
    auto show = [ground](bool ok, const std::string& path) {
        if (!ok || !ground->scene()) return;
        auto* popup = make<CSPopupShare>(Type::ARCamera, path);
        openPopup(ground, popup);
    };
    PWUtils::Util::saveNodes(nodes, area, "screenshot.jpg", whileAlive(ground, show));
}

void CSPopupShare::saveImage() {
    CommonNativeBridge::requestStoragePermission(whileAlive(this, [this](bool granted) {
        if (granted)
            ShareNativeBridge::saveImageToPhotos(_imagePath);
        else
            tell(game()->getWordParam().permission_alert_storage_android);
    }));
}

void CSPopupShare::saveToAlbum() {
    constexpr int faded = 76;
    _isInAlbum = true;
    Button* button = getButton("//btn_Picture");
    button->setVisible(false);
    loadSpriteSheet("images/btn_share.plist");
    if (auto* used = make<Sprite>("images/btn_Picture3.png")) {
        used->setPosition(button->position() - Vec2{10, 0});
        used->setOpacity(faded);
        button->parent()->addChild(used);
    }
    notify(onTapSaveAlbum);
}

// Adds the alert to this popup's parent, since the popup itself may be invisible.
void CSPopupShare::tell(const std::string& message) {
    if (!parent()) return;
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, message);
    parent()->addChild(alert, topmost);
    alert->show();
}
