#include "Scene/Game/DataRecovery.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Scene/SceneWick.h"
#include "Service/Server/DataMigrationService.h"
#include "Settings.h"
#include "engine/base/Frame.h"

using namespace engine;
using Result = DataMigrationService::Result;

void sendDataToSupport(SceneWick* scene, std::function<void(const std::string&)> openMail,
                       std::function<void()> answered) {
    auto uploaded = [=, busy = BusyScreen::cover(scene)](Result result, const std::string& dataId) {
        busy->end();
        notify(answered);
        if (result != Result::Success) return scene->showCommunicationAlertPopup();
        scheduleOnce(scene, "delay_open_mail", [=] { openMail(dataId); });
    };
    DataMigrationService::getInstance()->generateMigraionIdForReserch(whileAlive(scene, uploaded));
}

// ---- Repairing a player's data ----

static void openRecoveryMail(const std::string& sid, const std::string& dataId) {
    NativeExt::CommonNativeBridge::openMail("データ復旧(" + sid + ")",
                                            "お問い合わせデータID: " + dataId +
                                                "\n\nデータの復旧作業を行います。そのまま送信して下さい。",
                                            settings().supportMailAddress);
}

bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done) {
    std::string sid = game()->getSID();
    if (!DataMigrationService::isListedForRecovery(sid)) return false;
    auto* popup = make<CSPopupAlert>(CSPopupAlert::BtnType::YesNo,
                                     "復旧作業のため、アプリの\nデータを送信します。\nよろしいでしょうか？");
    popup->onTapOkBtn = [=] { sendDataToSupport(scene, std::bind_front(openRecoveryMail, sid), done); };
    popup->onTapCancelBtn = std::move(done);
    scene->addChild(popup, topmost);
    popup->show();
    return true;
}

void showDataLossPopup(SceneWick* scene) {
    constexpr const char* name = "data_loss_popup";
    if (scene->child(name)) return;
    const std::string sid = DataMigrationService::getInstance()->getLostPlayerId();
    auto* popup = make<CSPopupAlert>(
        CSPopupAlert::BtnType::Ok,
        "セーブデータが壊れていて、\nゲームを始められません。\n(error:002)\n\nOKを押すと、サポートへ\n"
        "復旧をお願いするメールを\n作成します。\nID:" +
            sid);
    popup->setAutoHideEnabled(false);
    popup->onTapOkBtn = [=] { sendDataToSupport(scene, std::bind_front(openRecoveryMail, sid)); };
    scene->addChild(popup, topmost, name);
    popup->show();
}
