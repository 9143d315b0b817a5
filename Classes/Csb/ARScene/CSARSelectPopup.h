#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/TableView.h"
#include <optional>

// The popup for choosing a character's clothes for an AR photo; they are listed in two rows. The player then either
// picks another character or takes the photo at once.
class CSARSelectPopup : public BasePopup {
public:
    explicit CSARSelectPopup(const ARImageDTO& who);
    bool init() override;

    std::function<void(const ARImageDTO&)> onNext, onDecide;

protected:
    void addBtnEvent() override;

private:
    void initList();
    int countPairs() const { return static_cast<int>(_entries.size() + 1) / 2; }
    engine::Node* makeCell(int pair);
    void select(std::size_t entry);
    void updateButton();
    void answer(const std::function<void(const ARImageDTO&)>& callback);

    std::vector<ARImageDTO> _entries;
    std::optional<std::size_t> _selected;
    engine::TableView* _table = nullptr;
};
