#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/TableView.h"
#include <optional>

// The popup for choosing a character's clothes for an AR photo. They are listed in two rows. The player then either
// chooses another character or takes the photo at once.
class CSARSelectPopup : public BasePopup {
public:
    explicit CSARSelectPopup(const ARImageDTO& chara);
    bool init() override;

    std::function<void(const ARImageDTO&)> onNext, onDecide;

protected:
    void addBtnEvent() override;

private:
    void initList();
    int countPairs() const { return static_cast<int>(_entries.size() + 1) / 2; }
    engine::Node* makeCell(int pair);
    void onTapEntry(std::size_t entry);
    void showSelection();
    void updateButton();
    void closeWith(const std::function<void(const ARImageDTO&)>& callback);

    std::vector<ARImageDTO> _entries;      // the character in each of the clothes
    std::optional<std::size_t> _selected;  // an index of _entries
    engine::TableView* _table = nullptr;
};
