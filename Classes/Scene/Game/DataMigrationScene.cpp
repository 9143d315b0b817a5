#include "Scene/Game/DataMigrationScene.h"
#include "Csb/Common/Game/CSLoading.h"
#include "Csb/Common/Game/CSLoadingCircle.h"
#include "GameManager.h"
#include "Module/UI/SimpleCsb.h"
#include "SceneManager.h"
#include "Service/Event/EventRanking.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "Service/Shop/GiftBoxService.h"
#include "engine/base/Frame.h"
#include "engine/ui/TextField.h"

using namespace engine;
using Popup = CSPopupDataMigration;

static const SceneManager::Builder migration(SceneType::DataMigration, {},
                                             [](const SceneStackInfo&) { return make<DataMigrationScene>(); });

// ---- The first view ----

void DataMigrationScene::initUI() {
    SceneWick::initUI();
    _cover = make<CSLoading>();
    _cover->playLastFrame();
    _cover->onRemoveFromParent = [this] { _cover = nullptr; };
    addChild(_cover, 2);
}

// When the screen opens, finds out what the player can do here: move the game to another device, or only take it over
// from one. A loading picture covers the screen until the view for that is there.
void DataMigrationScene::onEnter() {
    SceneWick::onEnter();
    game()->savePlayerData();  // so that the upload has the latest data
    const bool hasDataToMove = game()->getResourceDownloadSvc()->hasAnyPack() && common()->isMainTutorialFinished();
    if (!hasDataToMove)
        createFirstView(ViewType::ReceiveOnly);
    else if (!_service->hasMigrationId())
        createFirstView(ViewType::NoCode);
    else  // asks the server whether another device has used this device's code
        _service->confirmMigrationProgress(whileAlive(this, [this](Result result) { onMigrationState(result); }));
}

// Called when the server has answered whether another device has taken over the game.
void DataMigrationScene::onMigrationState(Result result) {
    // If so, this device can only take it back.
    if (result == Result::Moved) return createFirstView(ViewType::ReceiveOnly);
    if (result != Result::NotMoved)  // the server has not answered
        return showErrorPopup(Popup::ErrorType::General, [this] { moveToBackScene(); });
    // If the uploaded data has been deleted, the player can get a new code.
    _service->validateMigraionID(whileAlive(this, [this](Result validity) {
        const bool isUploadThere = validity == Result::Success;
        createFirstView(isUploadThere ? ViewType::HasCode : ViewType::NoCode);
    }));
}

void DataMigrationScene::createFirstView(ViewType type) {
    createView(type);
    scheduleOnce(this, "delay_show", [this] {
        if (_cover) _cover->fadeAway();
        showPopup(createPopup(Popup::Type::Description));
    });
}

// Replaces a text of the layout by a text field with the same font, in which the player types the id or the code of the
// other device.
static void addEditBox(Node* view, const std::string& areaName, const std::string& name) {
    constexpr int maxLength = 20;
    constexpr float margin = 10, fontSize = 36;
    constexpr Color pink{231, 66, 145};
    Node* area = need(view, "//" + areaName);
    Node* panel = need(area, "Panel");
    auto* placeholder = need<Text>(area, "//" + name);
    auto* box = make<TextField>();
    box->setFont(placeholder->style().font);
    placeholder->removeFromParent();
    box->setSize({panel->size().width - margin, panel->size().height});
    box->setBackgroundPicture("migration");
    box->setAnchor({0.5f, 0});
    box->setPosition({panel->size().width / 2, 0});
    box->setFontSize(fontSize);
    box->setTextColor(pink);
    box->setMaxLength(maxLength);
    box->setKeyboard(TextField::Keyboard::Url);  // else phones add spaces that the player does not see
    panel->addChild(box, 0, name);
}

// With this view, the player moves the game from one device to another. The button `btn_01` uploads the data of this
// device, and `btn_02` takes over that of the other one.
void DataMigrationScene::createView(ViewType type) {
    constexpr const char* layouts[] = {
        "datamigration_main_01_qzo2.csb",   // NoCode: nothing was uploaded yet
        "datamigration_main_02_qzo2.csb",   // HasCode: also shows the code for the uploaded data
        "datamigration_main_03_qzo2.csb"};  // ReceiveOnly: this device has nothing to upload
    const bool hasCode = type == ViewType::HasCode, canUpload = type != ViewType::ReceiveOnly;
    if (_view) _view->removeFromParent();
    _type = type;
    _view = make<SimpleCsb>(layouts[static_cast<int>(type)]);
    addChild(_view, 1);
    if (hasCode) {  // ID and code to type on the other device
        need<Text>(_view, "//NEW_id")->setText(game()->getSID());
        need<Text>(_view, "//NEW_code")->setText(_service->getMigrationId());
        need<Text>(_view, "//time_date_01")->setText(_service->getLastModifiedAt());
    }
    addEditBox(_view, "inputarea_01", "id");
    addEditBox(_view, "inputarea_02", "code");
    _view->addButton("//btn_close", [this] { moveToBackScene(); });
    _view->addButton("//btn_02", [this] { pushBtnMigrate(); });
    if (canUpload) _view->addButton("//btn_01", [this] { pushBtnGenerateId(); });
}

// Until the server answers, the player must neither leave nor send another request.
void DataMigrationScene::setBusy(bool busy) {
    if (_circle) _circle->removeFromParent();
    _circle = nullptr;
    for (const char* path : {"//btn_close", "//btn_01", "//btn_02"})
        if (Button* button = _view->getButton(path)) button->setEnabled(!busy);
    if (!busy) return;
    _circle = CSLoadingCircle::create(this);
    _circle->onRemoveFromParent = [this] { _circle = nullptr; };  // also called when this screen closes
}

// ---- The old device: a code for its data ----

// The upload does not contain the gift box, so a popup first leads to gifts that are still in it.
void DataMigrationScene::pushBtnGenerateId() {
    if (game()->getGiftBoxSvc()->isAllReceived()) return generateID();
    showPopup(createPopup(Popup::Type::ReceiveGifts), [this](BtnType type) {
        if (type == BtnType::ReceiveGifts) onTapMenu(MenuBtn::Gift);
    });
}

void DataMigrationScene::generateID() {
    setBusy(true);
    EventRanking::saveRankingAccount(whileAlive(this, [this] { uploadData(); }));
}

// Uploads the save for a move to another device. The first upload also creates the code that the player types there.
// Later ones only replace the save, and the code stays the same.
void DataMigrationScene::uploadData() {
    if (_type == ViewType::NoCode)
        _service->generateMigrationID(whileAlive(this, [this](Result result) { onGenerateMigrationID(result); }));
    else
        _service->updateMigrationData(whileAlive(this, [this](Result result) { onUpdateMigrationID(result); }));
}

void DataMigrationScene::onGenerateMigrationID(Result result) {
    setBusy(false);
    if (result != Result::Success || !_service->hasMigrationId()) return showErrorPopup(Popup::ErrorType::General);
    createView(ViewType::HasCode);
    showPopup(createPopup(Popup::Type::CodeIssued));
}

void DataMigrationScene::onUpdateMigrationID(Result result) {
    setBusy(false);
    if (result != Result::Success) return showErrorPopup(Popup::ErrorType::General);
    need<Text>(_view, "//time_date_01")->setText(_service->getLastModifiedAt());
    showPopup(createPopup(Popup::Type::CodeUpdated));
}

// ---- The new device: the code that the player has typed ----

static std::string typedText(Node* view, const char* field) { return need<TextField>(view, field)->text(); }

void DataMigrationScene::pushBtnMigrate() {
    const std::string id = typedText(_view, "//id"), code = typedText(_view, "//code");
    if (id.empty() || code.empty()) return;
    setBusy(true);
    auto answered = [this](Result result, const std::string& uploadTime) { onValidateForMigrate(result, uploadTime); };
    _service->validateForMigrate(code, whileAlive(this, answered));
}

// The typed code was checked. Before the other device's data replaces the data here, the player must confirm it.
void DataMigrationScene::onValidateForMigrate(Result result, const std::string& uploadTime) {
    setBusy(false);
    if (result != Result::Success) return showWhyRefused(result);
    if (uploadTime.empty()) return showErrorPopup(Popup::ErrorType::General);
    auto* question = createPopup(Popup::Type::Migrate);
    question->updateMigratePopup(uploadTime);
    showPopup(question, [this](BtnType type) {
        if (type == BtnType::Migrate) migrate();
    });
}

void DataMigrationScene::migrate() {
    setBusy(true);
    _service->migrate(typedText(_view, "//id"), typedText(_view, "//code"),
                      whileAlive(this, [this](Result result) { onMigrate(result); }));
}

// Tells the player whether the game from the other device is now on this one.
void DataMigrationScene::onMigrate(Result result) {
    setBusy(false);
    // Keeps what was typed: if only the server's answer was lost, the player needs the same code again, which the old
    // device no longer shows.
    if (result == Result::Failed) return showErrorPopup(Popup::ErrorType::Connection);
    if (result == Result::StorageFull) return showErrorPopup(Popup::ErrorType::StorageFull);
    if (result != Result::Success) return showWhyRefused(result);
    showPopup(createPopup(Popup::Type::Success), [this](BtnType) { moveToLogoScene(); });
}

void DataMigrationScene::showWhyRefused(Result result) {
    Popup::ErrorType error = Popup::ErrorType::Connection;
    if (result == Result::Refused) error = Popup::ErrorType::InvalidCode;
    if (result == Result::Own) error = Popup::ErrorType::SameDevice;
    showErrorPopup(error);
    for (const char* field : {"//id", "//code"}) need<TextField>(_view, field)->setText("");
}

// ---- Popups ----

CSPopupDataMigration* DataMigrationScene::createPopup(Popup::Type type) const {
    return make<Popup>(type, _service->getMigrationId());
}

void DataMigrationScene::showPopup(CSPopupDataMigration* popup, std::function<void(BtnType)> onClosed) {
    popup->onTap = [popup, onClosed = std::move(onClosed)](BtnType tapped) {
        popup->hide([tapped, onClosed] { notify(onClosed, tapped); });
    };
    addChild(popup, topmost, "popup");
    popup->show();
}

void DataMigrationScene::showErrorPopup(Popup::ErrorType error, std::function<void()> onClosed) {
    showPopup(make<Popup>(error), [onClosed = std::move(onClosed)](BtnType) { notify(onClosed); });
}
