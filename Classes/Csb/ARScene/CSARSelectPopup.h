#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/TableView.h"
#include <optional>

// The popup for choosing a character's clothes for an AR photo. With one button the player then goes on to choose
// another character, with the other to take the photo.
class CSARSelectPopup : public BasePopup {
public:
    explicit CSARSelectPopup(const ARImageDTO& chara);
    bool init() override;

    std::function<void(const ARImageDTO&)> onNext;    // called when the player wants to add another character
    std::function<void(const ARImageDTO&)> onDecide;  // called when the player wants to take the photo

protected:
    void addBtnEvent() override;

private:
    void initList();  // adds the list of clothes
    // Each cell holds two entries, one above the other. A single entry gets a lower cell, and is enlarged.
    int countCells() const { return static_cast<int>(_entries.size() + 1) / 2; }
    bool isSingleEntry() const { return _entries.size() == 1; }
    engine::Size getCellSize() const;
    engine::Size getListSize(engine::Size maxSize) const;  // returns the size of all cells, but at most `maxSize`
    engine::Node* makeCell(int index);                     // makes a cell with two entries, one above the other
    void onTapEntry(std::size_t entry);                    // selects the tapped clothes, or deselects them
    void markSelectedEntry();                              // draws a frame around the selected clothes
    void updateButton();                                   // locks both buttons while nothing is selected
    void confirmSelection(const std::function<void(const ARImageDTO&)>& onConfirmed);  // closes the popup

    std::vector<ARImageDTO> _entries;           // the same character in different clothes
    std::optional<std::size_t> _selectedEntry;  // the index in _entries of the clothes that the player has selected
    engine::TableView* _list = nullptr;
};
