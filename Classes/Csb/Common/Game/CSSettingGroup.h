#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Widget.h"

class CSSettingGroup : public engine::Widget {
public:
    bool init() override;
    void setLabelString(const std::string& title);
    void addItem(const std::string& label, bool* value);  // the row's switch changes `value`

private:
    void fitToRows();

    engine::Node* _content = nullptr;  // the title and the rows; its origin is between them
    SimpleCsb* _title = nullptr;
    float _rowsHeight = 0;
};
