#pragma once
#include "Csb/Common/Game/CSPopupDataMigration.h"
#include "Scene/SceneWick.h"
#include "Service/Server/DataMigrationService.h"

class CSLoading;

// Moves the game to another device: on the old one, the player gets a code for the data, and can later upload newer
// data for it; on the new one, they type the code.
class DataMigrationScene : public SceneWick {
public:
    void onEnter() override;

protected:
    void initUI() override;
    void confirmDataMigrationProgress() override {}  // onEnter() asks the server instead
    // A login bonus would cover the code for the other device, which this screen shows.
    bool canShowExtraLoginBonus() const override { return false; }

private:
    using Result = DataMigrationService::Result;
    using BtnType = CSPopupDataMigration::BtnType;
    // ReceiveOnly: only another device's code can be typed.
    enum class ViewType { NoCode, HasCode, ReceiveOnly };

    void onMigrationState(Result result);
    void createFirstView(ViewType type);
    void createView(ViewType type);
    void setBusy(bool busy);

    // ---- The old device: upload the data, and show a code for it ----
    void pushBtnGenerateId();
    void generateID();
    void uploadData();
    void onGenerateMigrationID(Result result);
    void onUpdateMigrationID(Result result);

    // ---- The new device: check the typed code, and take over the data ----
    void pushBtnMigrate();
    void onValidateForMigrate(Result result, const std::string& uploadTime);
    void migrate();
    void onMigrate(Result result);
    void showWhyRefused(Result result);

    void showPopup(CSPopupDataMigration* popup, std::function<void(BtnType)> onClosed = {});
    CSPopupDataMigration* createPopup(CSPopupDataMigration::Type type) const;
    void showErrorPopup(CSPopupDataMigration::ErrorType error, std::function<void()> onClosed = {});

    DataMigrationService* _service = DataMigrationService::getInstance();
    ViewType _type = ViewType::NoCode;
    BaseCsb* _view = nullptr;
    CSLoading* _cover = nullptr;   // until the first view has been created
    CSLoading* _circle = nullptr;  // null while no request is running
};
