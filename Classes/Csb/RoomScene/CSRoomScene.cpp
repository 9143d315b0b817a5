#include "Csb/RoomScene/CSRoomScene.h"
#include "Csb/Common/CSEventBanner.h"

using namespace engine;

bool CSRoomScene::init() {
    BaseCsb::init();
    initHeader(need(getCsb(), "header"));
    initFooter(need(getCsb(), "footer"));
    constexpr const char* buttons[] = {"btn_Map",        "btn_shop",        "btn_interior",
                                       "btn_extension",  "btn_placement",   "btn_PutAway",
                                       "btn_camera_all", "btn_camera_pano", "btn_Return"};
    for (int tag = 0; const char* button : buttons) {
        addButton(tag, getCsb(), std::string("//") + button, [this, tag] { onTapMenuBtn(BtnTag(tag)); });
        ++tag;
    }
    gotoEndFrameAndPause("menu_out");
    return true;
}

void CSRoomScene::initHeader(Node* header) {
    _money = addPart<CSMoney>(this, need(header, "node_money"));
    need(header, "close")->setVisible(_isLocked);
    _banner = addPart<CSEventBanner>(this, need(header, "node_eve_gacha_banner"), CSEventBanner::Type::Rotating);
    if (!_banner->updateBannerImage()) {
        std::exchange(_banner, nullptr)->removeFromParent();
        need(header, "node_eve_gacha_banner")->setVisible(false);
    }
    _history = addPart<CSBtnDecrease>(this, need(header, "node_btn_decrease"));
    _history->onTap = [this] { onTapBtnDecrease(); };
    if (_isLocked) return need(header, "node_btn_camera")->setVisible(false);
    addPart<CSBtnCamera>(this, need(header, "node_btn_camera"))->onTap = [this] { onTapMenuBtn(BtnTag::Camera); };
}

void CSRoomScene::initFooter(Node* footer) {
    _rooms = addPart<SimpleCsb>(this, need(footer, "ways/node_btn_extension"), "btn_extension.csb");
    _drawer = make<CSRoomPlacementMode>();
    need(footer, "node_drawer")->addChild(_drawer);
    _noMoney = addPart<CSRoomCharaCom>(this, need(footer, "node_room_chara_com"));
    // She comes once.
    _noMoney->onTouched = [this] { setNoMoneyAnimationVisible(false); };
}

void CSRoomScene::setDecreaseBtnVisible(bool visible) { visible && !_isLocked ? _history->show() : _history->hide(); }

void CSRoomScene::setCamaraPanoramaButtonVisible(bool visible) {
    need(getCsb(), "footer/panorama")->setVisible(visible);
}

// ---- Without money ----

void CSRoomScene::setNoMoneyAnimationVisible(bool visible) {
    _isNoMoneyWanted = visible && !_isLocked;
    showNoMoneyAnimation();
}

void CSRoomScene::showNoMoneyAnimation() { _isNoMoneyWanted&& _isUsualMode ? _noMoney->show() : _noMoney->hide(); }

// ---- Modes ----

void CSRoomScene::leaveFor(const std::string& animation, Ended ended) {
    _isUsualMode = false;
    showNoMoneyAnimation();
    playAnimation(animation, false, std::move(ended));
}

void CSRoomScene::comeBackBy(const std::string& animation) {
    playAnimation(animation, false, [this] {
        _isUsualMode = true;
        showNoMoneyAnimation();
    });
}

void CSRoomScene::showDeployMenu(bool isAnimated, std::function<void()> shown) {
    Button* back = getButton(static_cast<int>(BtnTag::Return));
    if (!isAnimated) {
        leaveFor("placement_in");
        gotoEndFrameAndPause("placement_in");
        _drawer->showDeployMenu(false);
        return shown();
    }
    back->setEnabled(false);
    _drawer->showDeployMenu(true);
    leaveFor("placement_in", [back, shown = std::move(shown)] {
        back->setEnabled(true);
        shown();
    });
}

void CSRoomScene::hideDeployMenu() {
    _drawer->hideDeployMenu();
    comeBackBy("placement_out");
}
