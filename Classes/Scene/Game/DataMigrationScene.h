#pragma once
#include "Csb/Common/Game/CSPopupDataMigration.h"
#include "Scene/SceneWick.h"
#include "Service/Server/DataMigrationService.h"

class CSLoading;

// Here the player takes the game along to another device. The old device issues a code for its data, and later brings
// what lies under it up to date; on the new one the player types the code. The service does the work.
class DataMigrationScene : public SceneWick {
public:
    void onEnter() override;

protected:
    void initUI() override;
    void confirmDataMigrationProgress() override {}  // it does so itself, on entry

private:
    using Result = DataMigrationService::Result;
    using BtnType = CSPopupDataMigration::BtnType;
    enum class ViewType { NoCode, HasCode, ReceiveOnly };

    void onConfirmProgress(Result result);
    void createFirstView(ViewType type);
    void createView(ViewType type);
    void setBusy(bool busy);  // a request runs

    void pushBtnGenerateId();
    void generateID();
    void onGenerateMigrationID(Result result);
    void onUpdateMigrationID(Result result);

    void pushBtnMigrate();
    void onValidateForMigrate(Result result, const std::string& time);
    void migrate();
    void onMigrate(Result result);
    void refuse(Result result);

    // The next popup comes when the last one has gone.
    void showPopup(CSPopupDataMigration* popup, std::function<void(BtnType)> closed = {});
    CSPopupDataMigration* makePopup(CSPopupDataMigration::Type type) const;
    void showErrorPopup(CSPopupDataMigration::ErrorType error, std::function<void()> closed = {});

    DataMigrationService* _service = DataMigrationService::getInstance();
    ViewType _type = ViewType::NoCode;
    BaseCsb* _view = nullptr;
    CSLoading *_cover = nullptr, *_circle = nullptr;
};
