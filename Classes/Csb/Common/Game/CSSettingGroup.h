#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// A group of settings for a list: a title, and a row with a switch for each setting. It grows as rows are added.
class CSSettingGroup : public engine::Widget {
public:
    bool init() override;
    void setLabelString(const std::string& title);        // writes the group's title
    void addItem(const std::string& label, bool* value);  // adds a row with a switch that changes `value`

private:
    void resizeToRows(float heightOfRows);  // makes the group high enough for its title and rows

    engine::Node* _rows = nullptr;  // contains the title, whose lower edge is at its origin, and the rows
    SimpleCsb* _titleBar = nullptr;
    int _rowCount = 0;
};
