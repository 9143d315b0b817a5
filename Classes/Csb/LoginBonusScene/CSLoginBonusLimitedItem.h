#pragma once
#include "Csb/Common/Game/CSBtnNext.h"
#include "DataModel/Shop/BonusItemDTO.h"

// A special item, large and by itself, with what there is to say about it and the button that leads on.
class CSLoginBonusLimitedItem : public BaseCsb {
public:
    explicit CSLoginBonusLimitedItem(std::string file = "loginbonus.csb") : BaseCsb(std::move(file)) {}
    bool init() override;
    void show(std::function<void()> shown = {});
    CSBtnNext* getBtnNext() const { return _next; }
    // A thing for a room speaks for itself; for all others there is `message`.
    void updateUI(const BonusItemDTO& item, const std::string& message);

private:
    engine::Node* pictureOf(const BonusItemDTO& item) const;

    CSBtnNext* _next = nullptr;
    engine::RefPtr<engine::Node> _picture;
};
