#include "Scene/Game/DataRecovery.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Scene/SceneWick.h"
#include "Service/Server/DataMigrationService.h"
#include "Settings.h"
#include "engine/base/Frame.h"

using namespace engine;
using Result = DataMigrationService::Result;

static void openRecoveryMail(const std::string& sid, const std::string& dataId) {
    NativeExt::CommonNativeBridge::openMail("データ復旧(" + sid + ")",
                                            "お問い合わせデータID: " + dataId +
                                                "\n\nデータの復旧作業を行います。そのまま送信して下さい。",
                                            settings().supportMailAddress);
}

bool showDataRecoveryPopup(SceneWick* scene, std::function<void()> done) {
    std::string sid = game()->getSID();
    if (!DataMigrationService::isListedForRecovery(sid)) return false;
    auto uploaded = whileAlive(scene, [scene, sid, done](Result result, const std::string& dataId) {
        done();
        if (result != Result::Success) return scene->showCommunicationAlertPopup();
        scheduleOnce(scene, "delay_open_mail", [=] { openRecoveryMail(sid, dataId); });
    });
    auto* popup = make<CSPopupAlert>();
    popup->setMessage("復旧作業のため、アプリの\nデータを送信します。\nよろしいでしょうか？");
    popup->setBtnType(CSPopupAlert::BtnType::YesNo);
    popup->onTapOkBtn = [uploaded] { DataMigrationService::getInstance()->generateMigraionIdForReserch(uploaded); };
    popup->onTapCancelBtn = std::move(done);
    scene->addChild(popup, topmost);
    popup->show();
    return true;
}
