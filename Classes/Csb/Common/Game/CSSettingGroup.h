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

    engine::Node* _content = nullptr;  // the title and, below it, the rows; the origin is on the line between them
    SimpleCsb* _title = nullptr;
    float _rowsHeight = 0;  // the height of all rows together
};
