#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Native/ShareNativeBridge.h"
#include "Utils/Util.h"
#include "engine/draw/View.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"

using namespace engine;
using namespace NativeExt;

namespace {

struct Network {
    const char* name;
    void (*post)(const std::string& text, const std::string& imagePath);
};
constexpr Network networks[] = {{"Twitter", ShareNativeBridge::shareTwitterRun},  // indexed by kShareType
                                {"Facebook", ShareNativeBridge::shareFacebookRun},
                                {"LINE", ShareNativeBridge::shareLineRun}};

}  // namespace

CSCommonShareAlert::CSCommonShareAlert(kShareType network, std::string imagePath, std::string message)
    : PopupCsb("alert_button_send", "alert_button_cancel", "csb/android_share/common_share_alert.csb"),
      _network(network), _imagePath(std::move(imagePath)), _message(std::move(message)) {}

// The player sees what will be posted, and can change the message. Then the social network's app opens.
bool CSCommonShareAlert::init() {
    PopupCsb::init();
    constexpr float layoutWidth = 960;  // the layout was made for a wider screen than the game has
    Size view = viewSize();
    setPosition({view.width / 2, view.height / 2});
    setScale(view.width / layoutWidth);

    Node* panel = need(getCsb(), "alert_panel");
    need<Text>(panel, "alert_title")->setText(networks[static_cast<int>(_network)].name);
    PWUtils::Util::showPhoto(need(panel, "alert_screenshot"), _imagePath);
    // Facebook does not allow a prefilled message.
    if (_network != kShareType::Facebook) need<TextField>(panel, "alert_text")->setText(_message);
    onMainAction = [this] { openSocialMediaApp(); };  // for the button "send"
    onClose = [this] { hide(); };                     // for the button "cancel"
    return true;
}

void CSCommonShareAlert::show() {
    ButtonWick::guardAgainstHastyTaps();
    playAnimation("alert_show", [this] { addBtnEvent(); });
}

void CSCommonShareAlert::openSocialMediaApp() {
    notify(onPost);
    const std::string message = need<TextField>(getCsb(), "alert_panel/alert_text")->text();
    networks[static_cast<int>(_network)].post(message, _imagePath);
}

void CSCommonShareAlert::hide() {
    clearBtnFunc();
    playAnimation("alert_hide", [this] {
        notify(onClosed);
        removeFromParent();
    });
}
