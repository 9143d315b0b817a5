#pragma once
#include "Element/DebugMenu/DebugListItem.h"
#include "engine/ui/ListView.h"

class DebugMenu;

// A page of the developer's menu: a list of entries. After every tap, all entries read their values again.
class DebugPage : public engine::ListView {
public:
    using Action = std::function<void()>;
    using Value = DebugListItem::Value;

    explicit DebugPage(DebugMenu* menu) : _menu(menu) {}
    DebugMenu& menu() const { return *_menu; }

    DebugListItem* addText(const std::string& text, engine::Color color = {}, Value value = {});  // adds a mere text
    // Adds an entry that calls `action` at a tap.
    DebugListItem* addAction(const std::string& title, Action action) {
        return addAction(title, {}, std::move(action));
    }
    DebugListItem* addAction(const std::string& title, Value value, Action action);  // a tap calls `action`
    // Adds an entry that first asks `question`.
    DebugListItem* addConfirmedAction(const std::string& title, const std::string& question, Action action);
    // Adds an entry that shows "ON" or "OFF", and switches at a tap. The flag has to outlive the page.
    DebugListItem* addSwitch(const std::string& title, bool& flag);  // a tap changes the flag
    DebugListItem* addSwitch(const std::string& title, std::function<bool()> get, std::function<void(bool)> set);
    // Adds an entry with the buttons "+" and "-". They call `change` with 1 and with -1.
    DebugListItem* addNumber(const std::string& title, Value value, std::function<void(int direction)> change);

    // Asks the question now, and calls `action` if the answer is yes. This is for an entry whose question changes, such
    // as "Switch on?" and "Switch off?".
    void confirmAndRun(const std::string& question, Action action);  // runs `action` if the answer is yes

private:
    DebugListItem* addEntry(const std::string& title, Value value);
    void runAction(const Action& action);  // also lets all entries show their new values
    void refresh();                        // lets all entries read their values again

    DebugMenu* _menu;
    std::vector<DebugListItem*> _entries;
};
