#include "Scene/Game/SettingScene.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/SettingScene/CSSettingScene.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Scene/Game/DataRecovery.h"
#include "SceneManager.h"
#include "Service/Game/SettingService.h"
#include "Service/Server/ServerService.h"

using namespace engine;

static const SceneManager::Builder settingScene(SceneType::Setting, {},
                                                [](const SceneStackInfo&) { return make<SettingScene>(); });

void SettingScene::initUI() {
    SceneWick::initUI();
    auto* list = make<CSSettingScene>();
    auto moveToTitle = [this] { moveToNextSceneWithSceneStackInfo(SceneManager::getTitleSceneStackInfo()); };
    list->onTapTop = moveToTitle;
    list->onTapBack = [this, moveToTitle] {
        const bool isBanned = api()->getIsBanned();
        if (isBanned)
            moveToTitle();  // the previous screen may be a board, where a banned player must not go on
        else
            moveToBackScene();
    };
    list->onTapInquiry = [this] { askToAttachData(); };
    addChild(list);
}

// ---- Mail to the support ----

// Called when the player wants to write to the support team. Asks whether to upload a copy of the game's data for that
// team. If so, the mail names the copy's id.
void SettingScene::askToAttachData() {
    game()->getSettingSvc()->clearCSDataId();  // else the mail could name an earlier copy
    auto* question = make<CSPopupSelect>(game()->getWordParam().inquiry_data_send_comfirm);
    question->onTapNo = [this] { openMail(); };
    question->onTapYes = [this] {
        sendDataToSupport(this, [this](const std::string& id) {
            game()->getSettingSvc()->setCSDataId(id);
            openMail();
        });
    };
    constexpr int aboveSettings = 1;
    openPopup(this, question, aboveSettings);
}

void SettingScene::openMail() {
    std::string title = game()->getSettingSvc()->getInquiryMailTitle();
    NativeExt::CommonNativeBridge::openMail(title, game()->getSettingSvc()->getInquiryMailBody(),
                                            game()->getWordParam().inquiry_mail_recipient_address);
}
