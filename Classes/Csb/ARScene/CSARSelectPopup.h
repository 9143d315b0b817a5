#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/TableView.h"
#include <optional>

// A character's clothes for an AR photo.
class CSARSelectPopup : public BasePopup {
public:
    explicit CSARSelectPopup(const ARImageDTO& chara);
    bool init() override;

    std::function<void(const ARImageDTO&)> onNext;    // to add another character
    std::function<void(const ARImageDTO&)> onDecide;  // to take the photo

protected:
    void addBtnEvent() override;

private:
    void initList();
    // A cell contains two entries, one above the other. A single entry is enlarged, and its cell is less high.
    int countCells() const { return static_cast<int>(_entries.size() + 1) / 2; }
    bool isSingleEntry() const { return _entries.size() == 1; }
    engine::Size getCellSize() const;
    engine::Size getListSize(engine::Size maxSize) const;
    engine::Node* makeCell(int index);
    void onTapEntry(std::size_t entry);
    void markSelectedEntry();
    void updateButton();
    void closeWithSelection(const std::function<void(const ARImageDTO&)>& onSelected);

    std::vector<ARImageDTO> _entries;  // the same character in different clothes
    std::optional<std::size_t> _selectedEntry;
    engine::TableView* _list = nullptr;
};
