#include "Csb/Common/Game/CSPopupDataMigration.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

static const WordParamEntity& words() { return game()->getWordParam(); }

static const std::string checkBoxes[] = {"CheckBox_01", "CheckBox_02", "CheckBox_03", "CheckBox_04"};

static constexpr const char* migrateButton = "//btn_02";  // exists only in the layout for Type::Migrate

// Indexed by Type.
static constexpr const char* layouts[] = {
    "datamigration_popup_description_qzo2.csb", "datamigration_popup_confirmation_qzo2.csb",
    "datamigration_popup_issue_qzo2.csb",       "datamigration_popup_issue_qzo2.csb",
    "datamigration_popup_alert_qzo2.csb",       "datamigration_popup_succes_qzo2.csb",
    "datamigration_popup_error_qzo2.csb"};

CSPopupDataMigration::CSPopupDataMigration(Type type, std::string code)
    : BasePopup(layouts[static_cast<int>(type)]), _type(type), _code(std::move(code)) {}

void CSPopupDataMigration::setText(const std::string& node, const std::string& text) {
    need<Text>(getCsb(), "//" + node)->setText(text);
}

// The player moves the game to another phone in several steps, each with a popup of its own.
bool CSPopupDataMigration::init() {
    BasePopup::init();
    switch (_type) {
    case Type::Description: initDescriptionPopup(); break;
    case Type::ReceiveGifts: setText("text_01", words().migration_comfirm_rcv_gift); break;
    case Type::CodeIssued:
    case Type::CodeUpdated: initShowMigrationIdPopup(); break;
    case Type::Migrate: initMigratePopup(); break;
    case Type::Success: setText("text_01", words().migration_inherited_v2); break;
    case Type::Error: initErrorPopup(); break;
    }
    return true;
}

// The warning and the description are long, so they stand in a list that scrolls.
void CSPopupDataMigration::initDescriptionPopup() {
    constexpr Color red{255, 0, 0};
    auto* list = need<ListView>(getCsb(), "//ListView");
    RefPtr<Text> warning = need<Text>(getCsb(), "//text_01");  // stays alive while it moves into the list
    warning->removeFromParent();
    constexpr float margin = 10, anyHeight = 0;
    warning->setBoxSize({warning->size().width - margin, anyHeight});
    // Cloned before `warning` turns red.
    Text* description = warning->clone();
    warning->setTextColor(red);
    warning->setText(words().migration_description_important_v2);
    description->setText("\n" + words().migration_description_v2);
    list->append(warning);
    list->append(description);
}

void CSPopupDataMigration::initShowMigrationIdPopup() {
    setText("id", game()->getSID());
    setText("code", _code);
    if (_type == Type::CodeUpdated)
        setText("text_01",
                "引継ぎデータを最新に更新しました。\n新しい端末でコードを入力し\nデータを引継いでください。");
}

void CSPopupDataMigration::initMigratePopup() {
    setText("text_02", "※同じ引き継ぎコードは、一度だけ入力可能です。");
    for (auto& box : checkBoxes)
        need<CheckBox>(getCsb(), "//" + box)->onChanged = [this](CheckBox*) { updateMigrateBtn(); };
    addButton(migrateButton, [this] { onTapButton(BtnType::Migrate); });
    updateMigrateBtn();
}

// Tells the player what went wrong. The layout says that this phone could not take over the other phone's game, and
// most errors only add the reason.
void CSPopupDataMigration::initErrorPopup() {
    switch (_error) {
    case ErrorType::Unknown: break;  // keeps the layout's texts
    case ErrorType::General:
        // Replaces the layout's texts, as the phone was not taking over a game: it was uploading its own, for example.
        // "A connection error has occurred. Please wait, or try again at a better place."
        setText("text_01", "　　通信エラーが発生しました。");
        setText("text_03",
                "通信エラーが発生しました。\nしばらくお待ち頂くか、\n通信環境が良いところで\n再度お試しください。");
        break;
    case ErrorType::Connection: showReason("※通信エラーが発生しました。"); break;
    case ErrorType::InvalidCode: showReason("※入力されたコードは無効です。"); break;
    case ErrorType::SameDevice: showReason("※引継ぎ元と引継ぎ先が同じです。"); break;
    case ErrorType::StorageFull: showReason("※端末の空き容量が足りません。"); break;
    }
}

// Title and reason together say what went wrong, so they look alike.
void CSPopupDataMigration::showReason(const std::string& reason) {
    auto* title = need<Text>(getCsb(), "//text_01");
    auto* text = need<Text>(getCsb(), "//text_02");
    text->setFont(title->style().font);
    text->setFontSize(title->style().size);
    text->setTextColor(title->textColor());
    text->setText(reason);
}

// Before taking over the game from another phone, the player has to tick each of these texts. The first one says when
// that game was saved.
void CSPopupDataMigration::updateMigratePopup(const std::string& date) {
    auto setLabel = [&](const std::string& node, const std::string& label) {
        setText(node, PWUtils::StringUtil::replaceWord(label, "{DATE}", date));
    };
    setLabel("checktext_01", words().migration_checkbox_1);
    setLabel("checktext_02", words().migration_checkbox_2);
    setLabel("checktext_03", words().migration_checkbox_3);
    setLabel("checktext_04", words().migration_checkbox_4);
}

void CSPopupDataMigration::addBtnEvent() {
    if (_type == Type::ReceiveGifts) {
        addButton("//btn_01", [this] { onTapButton(BtnType::ReceiveGifts); });
        addButton("//btn_02", [this] { onTapButton(BtnType::Close); });
    } else {
        addButton("//btn_01", [this] { onTapButton(BtnType::Close); });
    }
}

void CSPopupDataMigration::updateMigrateBtn() {
    const bool areAllTicked = std::ranges::all_of(
        checkBoxes, [this](const std::string& box) { return need<CheckBox>(getCsb(), "//" + box)->isSelected(); });
    getButtonWick(migrateButton)->setUnlocked(areAllTicked);
}

void CSPopupDataMigration::onTapButton(BtnType type) {
    clearBtnFunc();
    notify(onTap, type);
}
