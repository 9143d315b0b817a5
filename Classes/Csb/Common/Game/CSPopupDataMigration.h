#pragma once
#include "Module/UI/BasePopup.h"

// All messages and questions of the data migration, which moves a saved game to another phone. Only the first tap
// counts, and the screen has to hide the popup.
class CSPopupDataMigration : public BasePopup {
public:
    enum class Type { Description, ReceiveGifts, CodeIssued, CodeUpdated, Migrate, Success, Error };
    enum class ErrorType { Unknown, General, Connection, InvalidCode, SameDevice, StorageFull };
    enum class BtnType { Close, ReceiveGifts, Migrate };

    explicit CSPopupDataMigration(Type type, std::string code = "");  // `code`: what to type on the other phone
    explicit CSPopupDataMigration(ErrorType error) : CSPopupDataMigration(Type::Error) { _error = error; }
    bool init() override;

    std::function<void(BtnType)> onTap;
    void updateMigratePopup(const std::string& date);  // `date`: when the other phone's game was uploaded

protected:
    void addBtnEvent() override;

private:
    void setText(const std::string& textName, const std::string& text);
    void initDescriptionPopup();
    void initShowMigrationIdPopup();
    void initMigratePopup();
    void initErrorPopup();
    void showReason(const std::string& reason);
    void updateMigrateBtn();
    void onTapButton(BtnType type);

    Type _type;
    std::string _code;
    ErrorType _error = ErrorType::Unknown;
};
