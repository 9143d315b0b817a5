#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// A group of settings for a list: a title, and a row with a switch for each setting. It grows as rows are added.
class CSSettingGroup : public engine::Widget {
public:
    bool init() override;
    void setLabelString(const std::string& title);
    void addItem(const std::string& label, bool* value);  // the switch changes `value`

private:
    engine::Node* _rows = nullptr;  // its origin is the lower edge of the title
    SimpleCsb* _header = nullptr;
    int _rowCount = 0;
};
