#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "DataModel/Shop/BonusItemDTO.h"

// A large card that presents the item of a special day, or an extra login bonus.
class CSLoginBonusLimitedItem : public BaseCsb {
public:
    explicit CSLoginBonusLimitedItem(std::string file = "loginbonus.csb") : BaseCsb(std::move(file)) {}
    bool init() override;
    void show(std::function<void()> onShown = {});
    CSBtnNext* getBtnNext() const { return _nextButton; }
    // Items for a room have a description; all others show `message` instead.
    void updateUI(const BonusItemDTO& item, const std::string& message);

private:
    void showPicture(const BonusItemDTO& item);

    CSBtnNext* _nextButton = nullptr;
    engine::RefPtr<engine::Node> _picture;
};
