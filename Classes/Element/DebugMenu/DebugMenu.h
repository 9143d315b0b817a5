#pragma once
#include "Element/DebugMenu/DebugPage.h"

struct SceneStackInfo;

// The developer's menu. A tap on its header closes it. Its pages are side by side: a new page appears at the right, and
// a swipe leads back to the earlier ones. The menu uses no layout files, so that it works even when these are missing.
class DebugMenu : public engine::Node {
public:
    using Action = std::function<void()>;
    enum class ColorType { Background, Header, ListItem, Popup, PopupButton };
    static void paint(engine::Panel* panel, ColorType type);  // gives the panel the background for this type

    explicit DebugMenu(engine::Size size) { setSize(size); }
    bool init() override;
    void setHeaderCaption(const std::string& text, engine::Color color);  // shows a text at the top of the menu
    Action onTapClose, onRestartGame;                   // onTapClose is called after a tap on the header
    std::function<void(const SceneStackInfo&)> onMove;  // called by entries that lead to another screen

    DebugPage* addListPage();  // adds an empty page to the right of the current one, and shows it

    // Asks the developer, and calls `ok` if they agree.
    void showPopup(const std::string& message, Action ok) { showPopup(message, "CANCEL", "OK", {}, std::move(ok)); }
    void showPopup(const std::string& message, const std::string& left, const std::string& right, Action onLeft,
                   Action onRight);
    // Opens a text field in which the developer types an id, and calls `done` with the id. The text field stays open
    // until hideEditBox() is called.
    void showEditBox(std::function<void(const std::string&)> done);
    void hideEditBox() { removeChild("editbox_popup"); }  // closes the text field of showEditBox()

private:
    void initBG();
    void initHeader();    // adds the bar at the top, which closes the menu at a tap
    void initPageView();  // adds the view that contains the pages
    engine::Panel* addLayer(const std::string& name, engine::Color color);  // adds a layer that covers the whole menu

    engine::Panel* _header = nullptr;
    engine::PageView* _pages = nullptr;
};
