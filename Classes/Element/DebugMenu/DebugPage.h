#pragma once
#include "Element/DebugMenu/DebugListItem.h"
#include "engine/ui/ListView.h"

class DebugMenu;

// A page of the developer's menu. The functions each add an entry. After every tap, all entries read their values
// again.
class DebugPage : public engine::ListView {
public:
    using Action = std::function<void()>;
    using Value = DebugListItem::Value;

    explicit DebugPage(DebugMenu* menu) : _menu(menu) {}
    DebugMenu& menu() const { return *_menu; }

    DebugListItem* show(const std::string& text, engine::Color color = {}, Value value = {});
    DebugListItem* tap(const std::string& title, Action action) { return tap(title, {}, std::move(action)); }
    DebugListItem* tap(const std::string& title, Value value, Action action);
    // An entry that asks `question` before it runs `action`.
    DebugListItem* confirm(const std::string& title, const std::string& question, Action action);
    // An entry that shows "ON" or "OFF", and changes it at a tap. The flag has to outlive the page.
    DebugListItem* toggle(const std::string& title, bool& flag);
    DebugListItem* toggle(const std::string& title, std::function<bool()> get, std::function<void(bool)> set);
    // An entry with the buttons "+" and "-". They call `change` with 1 and with -1.
    DebugListItem* adjust(const std::string& title, Value value, std::function<void(int direction)> change);

    // Adds no entry, but asks a question now. For entries whose question depends on the current state.
    void ask(const std::string& question, Action action);

private:
    DebugListItem* add(const std::string& title, Value value);
    void refresh();

    DebugMenu* _menu;
    std::vector<DebugListItem*> _entries;
};
