#pragma once
#include "Csb/Common/Game/CSPopupDataMigration.h"
#include "Scene/SceneWick.h"
#include "Service/Server/DataMigrationService.h"

class CSLoading;

// The screen for moving the game to another device. On the old device, the player gets a code for the data, and can
// later upload newer data for the same code. On the new device, they type the code. DataMigrationService does the work.
class DataMigrationScene : public SceneWick {
public:
    void onEnter() override;

protected:
    void initUI() override;
    void confirmDataMigrationProgress() override {}                 // this screen checks on entry
    bool canShowExtraLoginBonus() const override { return false; }  // it would cover the code

private:
    using Result = DataMigrationService::Result;
    using BtnType = CSPopupDataMigration::BtnType;
    enum class ViewType { NoCode, HasCode, ReceiveOnly };  // the last one only has the fields to type a code

    void onConfirmProgress(Result result);
    void createFirstView(ViewType type);
    void createView(ViewType type);
    void setBusy(bool busy);  // while a request is running

    void pushBtnGenerateId();
    void generateID();
    void upload();
    void onGenerateMigrationID(Result result);
    void onUpdateMigrationID(Result result);

    void pushBtnMigrate();
    void onValidateForMigrate(Result result, const std::string& uploadTime);
    void migrate();
    void onMigrate(Result result);
    void refuse(Result result);  // shows why, and clears the text fields

    // Shows the popup at once; `onClosed` receives the button that closed it.
    void showPopup(CSPopupDataMigration* popup, std::function<void(BtnType)> onClosed = {});
    CSPopupDataMigration* makePopup(CSPopupDataMigration::Type type) const;
    void showErrorPopup(CSPopupDataMigration::ErrorType error, std::function<void()> onClosed = {});

    DataMigrationService* _service = DataMigrationService::getInstance();
    ViewType _type = ViewType::NoCode;
    BaseCsb* _view = nullptr;
    CSLoading *_cover = nullptr, *_circle = nullptr;
};
