#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// A group of settings for a list: a title, and a row with a switch for each setting. The group becomes higher with each
// added row.
class CSSettingGroup : public engine::Widget {
public:
    bool init() override;
    void setLabelString(const std::string& title);        // writes the group's title
    void addItem(const std::string& label, bool* value);  // adds a row with a switch that changes `value`

private:
    void fitToRows();  // makes the group as high as its title and rows

    engine::Node* _rows = nullptr;  // contains the title and the rows; y is 0 at the title's lower edge
    SimpleCsb* _titleBar = nullptr;
    float _lowerEdge = 0;  // the y of the last row in `_rows`; negative, as the rows are below the title
};
