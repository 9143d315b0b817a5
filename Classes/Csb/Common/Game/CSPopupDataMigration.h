#pragma once
#include "Module/UI/BasePopup.h"

// The popup for all messages and questions of the data migration. It takes one tap and calls onTap. It does not close
// by itself: the screen has to hide it.
class CSPopupDataMigration : public BasePopup {
public:
    enum class Type { Description, ReceiveGifts, CodeIssued, CodeUpdated, Migrate, Success, Error };
    enum class ErrorType { Unknown, General, Connection, InvalidCode, SameDevice };
    enum class BtnType { Close, ReceiveGifts, Migrate };

    explicit CSPopupDataMigration(Type type, std::string code = "");
    explicit CSPopupDataMigration(ErrorType error) : CSPopupDataMigration(Type::Error) { _error = error; }
    bool init() override;

    std::function<void(BtnType)> onTap;
    void updateMigratePopup(const std::string& date);  // when the data that the player takes over was saved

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
