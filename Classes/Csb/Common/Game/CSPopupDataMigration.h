#pragma once
#include "Module/UI/BasePopup.h"

// The popup for every message and question of the data migration. It takes one tap and never closes by itself: the
// screen is told of the tap and hides it.
class CSPopupDataMigration : public BasePopup {
public:
    enum class Type { Description, ReceiveGifts, CodeIssued, CodeUpdated, Migrate, Success, Error };
    enum class ErrorType { Unknown, General, Connection, InvalidCode, SameDevice };
    enum class BtnType { Close, ReceiveGifts, Migrate };

    explicit CSPopupDataMigration(Type type, std::string code = "");
    explicit CSPopupDataMigration(ErrorType error) : CSPopupDataMigration(Type::Error) { _error = error; }
    bool init() override;

    std::function<void(BtnType)> onTap;
    void updateMigratePopup(const std::string& date);  // the date of the data to take over

protected:
    void addBtnEvent() override;

private:
    void setText(const std::string& node, const std::string& text);
    void initDescriptionPopup();
    void initShowMigrationIdPopup();
    void initMigratePopup();
    void initErrorPopup();
    void updateMigrateBtn();
    void pushButton(BtnType type);

    Type _type;
    std::string _code;
    ErrorType _error = ErrorType::Unknown;
};
