#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/TableView.h"
#include <optional>

// The popup for choosing a character's clothes for an AR photo. One button then leads to the choice of another
// character, and the other button to the photo.
class CSARSelectPopup : public BasePopup {
public:
    explicit CSARSelectPopup(const ARImageDTO& chara);  // lists the clothes of this character
    bool init() override;

    std::function<void(const ARImageDTO&)> onNext;    // called when the player wants to add another character
    std::function<void(const ARImageDTO&)> onDecide;  // called when the player wants to take the photo

protected:
    void addBtnEvent() override;

private:
    void initList();  // adds the list of clothes
    // A cell contains two entries, one above the other. If the list has only one entry, the cell is not as high, and
    // the entry is enlarged.
    int countCells() const { return static_cast<int>(_entries.size() + 1) / 2; }
    bool isSingleEntry() const { return _entries.size() == 1; }
    engine::Size getCellSize() const;                      // returns the size of each of the list's cells
    engine::Size getListSize(engine::Size maxSize) const;  // returns the size of all cells, but at most `maxSize`
    engine::Node* makeCell(int index);                     // makes a cell with two entries, one above the other
    void onTapEntry(std::size_t entry);                    // selects the tapped clothes, or deselects them
    void markSelectedEntry();                              // draws a frame around the selected clothes
    void updateButton();                                   // locks both buttons while nothing is selected
    // Passes the selected clothes to `onSelected`, and closes the popup.
    void closeWithSelection(const std::function<void(const ARImageDTO&)>& onSelected);

    std::vector<ARImageDTO> _entries;           // the same character in different clothes
    std::optional<std::size_t> _selectedEntry;  // the index in _entries of the clothes that the player has selected
    engine::TableView* _list = nullptr;
};
