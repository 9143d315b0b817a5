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
    void confirmDataMigrationProgress() override {}  // onEnter() asks the server instead
    // A login bonus would cover the code for the other device, which this screen shows.
    bool canShowExtraLoginBonus() const override { return false; }

private:
    using Result = DataMigrationService::Result;
    using BtnType = CSPopupDataMigration::BtnType;
    // The player has no code yet, has one already, or can only type the code of another device.
    enum class ViewType { NoCode, HasCode, ReceiveOnly };

    // Called when the server has answered whether another device has taken over the data.
    void onMigrationState(Result result);
    void createFirstView(ViewType type);  // creates the first view, and then opens the popup that explains the move
    void createView(ViewType type);       // replaces the view by the one of this type
    void setBusy(bool busy);              // while a request is running, disables the buttons and shows a loading circle

    // ---- The old device: upload the data, and show a code for it ----
    void pushBtnGenerateId();  // called when the player wants to upload the data of this device
    void generateID();         // uploads the data, and shows the player a code for it
    void uploadData();
    void onGenerateMigrationID(Result result);  // called after the first upload; the answer contains the code
    void onUpdateMigrationID(Result result);    // called after each later upload; the code stays the same

    // ---- The new device: check the typed code, and take over the data ----
    void pushBtnMigrate();  // called for the button that takes over data; first has the typed code checked
    // Called when the server has checked the typed code. Shows when the data was uploaded, and asks the player whether
    // to go on.
    void onValidateForMigrate(Result result, const std::string& uploadTime);
    void migrate();                      // replaces the data of this device by the data for the typed code
    void onMigrate(Result result);       // called when the data has been replaced, or when that has failed
    void showWhyRefused(Result result);  // tells the player what is wrong with the typed code

    // `onClosed` receives the button with which the player has closed the popup.
    void showPopup(CSPopupDataMigration* popup, std::function<void(BtnType)> onClosed = {});
    // Returns a popup with a text or a question of this type. Some of these texts contain the code.
    CSPopupDataMigration* createPopup(CSPopupDataMigration::Type type) const;
    void showErrorPopup(CSPopupDataMigration::ErrorType error, std::function<void()> onClosed = {});

    DataMigrationService* _service = DataMigrationService::getInstance();
    ViewType _type = ViewType::NoCode;
    BaseCsb* _view = nullptr;
    CSLoading* _cover = nullptr;   // covers the screen until the first view has been created
    CSLoading* _circle = nullptr;  // null while no request is running
};
