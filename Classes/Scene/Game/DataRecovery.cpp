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

// The support team gets the player's data in two steps: the game uploads a copy, and the player mails the copy's id.
void sendDataToSupport(SceneWick* scene, std::function<void(const std::string&)> openMail,
                       std::function<void()> uploadEnded) {
    auto onAnswer = [=, busy = BusyScreen::cover(scene)](Result result, const std::string& dataId) {
        busy->end();
        notify(uploadEnded);  // also after a failure
        if (result == Result::Success)
            scheduleOnce(scene, "delay_open_mail", [=] { openMail(dataId); });  // when the loading circle is gone
        else
            scene->showCommunicationAlertPopup();
    };
    DataMigrationService::getInstance()->generateMigraionIdForReserch(whileAlive(scene, onAnswer));
}

// ---- Repairing a player's data ----

static void openRecoveryMail(const std::string& playerId, const std::string& dataId) {
    const std::string subject = "データ復旧(" + playerId + ")";
    const std::string text =
        "お問い合わせデータID: " + dataId + "\n\nデータの復旧作業を行います。そのまま送信して下さい。";
    NativeExt::CommonNativeBridge::openMail(subject, text, settings().supportMailAddress);
}

// The support team can list players whose data it has to repair. Such a player cannot start the game, but is asked to
// send the data. After that, or a refusal, `done` shows that the game can be closed.
bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done) {
    const std::string playerId = game()->getSID();
    if (!DataMigrationService::isDataRequestedBySupport(playerId)) return false;  // the game starts
    auto* popup = make<CSPopupAlert>(CSPopupAlert::BtnType::YesNo,
                                     "復旧作業のため、アプリの\nデータを送信します。\nよろしいでしょうか？");
    auto openMail = [playerId](const std::string& dataId) { openRecoveryMail(playerId, dataId); };
    popup->onTapOkBtn = [=] { sendDataToSupport(scene, openMail, done); };  // calls `done` after the upload
    popup->onTapCancelBtn = std::move(done);
    scene->addChild(popup, topmost);
    popup->show();
    return true;
}

// The player's data is damaged, so the game cannot start. The popup offers to send the data to the support team.
void showDataLossPopup(SceneWick* scene) {
    constexpr const char* name = "data_loss_popup";
    if (scene->child(name)) return;
    const std::string playerId = DataMigrationService::getInstance()->getPlayerIdForSupport();
    auto* popup = make<CSPopupAlert>(
        CSPopupAlert::BtnType::Ok,
        "セーブデータが壊れていて、\nゲームを始められません。\n(error:002)\n\nOKを押すと、サポートへ\n"
        "復旧をお願いするメールを\n作成します。\nID:" +
            playerId);
    popup->setAutoHideEnabled(false);  // the popup stays open after a tap on its button
    auto openMail = [playerId](const std::string& dataId) { openRecoveryMail(playerId, dataId); };
    popup->onTapOkBtn = [=] { sendDataToSupport(scene, openMail); };
    scene->addChild(popup, topmost, name);
    popup->show();
}
