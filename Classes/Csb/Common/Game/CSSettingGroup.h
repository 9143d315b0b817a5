#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

// A block of settings under a title, for a list: one row with a switch for each.
class CSSettingGroup : public engine::Widget {
public:
    bool init() override;
    void setLabelString(const std::string& title);
    void addItem(const std::string& label, bool* value);

private:
    engine::Node* _rows = nullptr;  // its origin is the lower edge of the title
    SimpleCsb* _header = nullptr;
    int _count = 0;
};
