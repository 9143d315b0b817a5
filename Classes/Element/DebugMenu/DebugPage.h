#pragma once
#include "Element/DebugMenu/DebugListItem.h"
#include "engine/ui/ListView.h"

class DebugMenu;

// A page of the developer's menu: a list of entries. After each tap on an entry, all entries read their values again.
class DebugPage : public engine::ListView {
public:
    using Action = std::function<void()>;
    using Value = DebugListItem::Value;

    explicit DebugPage(DebugMenu* menu) : _menu(menu) {}
    DebugMenu& menu() const { return *_menu; }

    // The entry shows `text`, followed by the result of `value`, which is called again after each tap on the page.
    DebugListItem* addText(const std::string& text, engine::Color color = {}, Value value = {});  // cannot be tapped
    DebugListItem* addAction(const std::string& title, Action action) {
        return addAction(title, {}, std::move(action));
    }
    DebugListItem* addAction(const std::string& title, Value value, Action action);  // calls `action` at a tap
    // Adds an entry that asks `question` at a tap, and calls `action` if the developer agrees.
    DebugListItem* addConfirmedAction(const std::string& title, const std::string& question, Action action);
    // Both functions add an entry that shows "ON" or "OFF", and changes that at a tap. The flag has to exist as long as
    // the page.
    DebugListItem* addSwitch(const std::string& title, bool& flag);
    DebugListItem* addSwitch(const std::string& title, std::function<bool()> get, std::function<void(bool)> set);
    // Adds an entry with the buttons "+" and "-". They call `change` with 1 and with -1.
    DebugListItem* addNumber(const std::string& title, Value value, std::function<void(int direction)> change);

    // Asks the question, and calls `action` if the developer agrees. Call this for a question that is only known when
    // the developer taps the entry, such as "Switch on?" or "Switch off?". For a fixed question, use
    // addConfirmedAction().
    void confirmAndRun(const std::string& question, Action action);

private:
    DebugListItem* addEntry(const std::string& title, Value value);  // adds an entry without an action
    void runAction(const Action& action);                            // calls `action`, and then refresh()
    void refresh();                                                  // lets all entries read their values again

    DebugMenu* _menu;
    std::vector<DebugListItem*> _entries;
};
