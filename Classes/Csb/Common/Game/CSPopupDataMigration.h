#pragma once
#include "Module/UI/BasePopup.h"

// The popup for all messages and questions of the data migration, which moves a saved game to another phone. The first
// tap on a button calls onTap, and further taps are ignored. The popup does not close by itself: its screen has to hide
// it.
class CSPopupDataMigration : public BasePopup {
public:
    enum class Type { Description, ReceiveGifts, CodeIssued, CodeUpdated, Migrate, Success, Error };
    enum class ErrorType { Unknown, General, Connection, InvalidCode, SameDevice };
    enum class BtnType { Close, ReceiveGifts, Migrate };

    explicit CSPopupDataMigration(Type type, std::string code = "");  // `code`: what to type on the other phone
    explicit CSPopupDataMigration(ErrorType error) : CSPopupDataMigration(Type::Error) { _error = error; }
    bool init() override;

    std::function<void(BtnType)> onTap;
    void updateMigratePopup(const std::string& date);  // `date`: when the other phone's game was uploaded

protected:
    void addBtnEvent() override;

private:
    void setText(const std::string& textName, const std::string& text);  // writes `text` into the layout's `textName`
    void initDescriptionPopup();                                         // explains the data migration
    void initShowMigrationIdPopup();             // shows the id and the code for the other phone
    void initMigratePopup();                     // asks whether to take over the game of another phone
    void initErrorPopup();                       // says why the migration has failed
    void showReason(const std::string& reason);  // writes the reason for a failure below the title
    void updateMigrateBtn();                     // locks the button until all boxes are ticked
    void onTapButton(BtnType type);              // calls onTap, but only for the first tap

    Type _type;
    std::string _code;
    ErrorType _error = ErrorType::Unknown;
};
