#pragma once
#include "Element/DebugMenu/DebugPage.h"

struct SceneStackInfo;

// The developer's menu. A tap on its header closes it. Its pages are side by side: a new page appears at the right, and
// a swipe leads back to the earlier ones. The menu uses no layout files, so that it works even when these are missing.
class DebugMenu : public engine::Node {
public:
    using Action = std::function<void()>;
    enum class ColorType { Background, Header, ListItem, Popup, PopupButton };
    static void paint(engine::Panel* panel, ColorType type);

    explicit DebugMenu(engine::Size size) { setSize(size); }
    bool init() override;
    void setHeaderCaption(const std::string& text, engine::Color color);
    Action onTapClose, onRestartGame;
    std::function<void(const SceneStackInfo&)> onMove;

    DebugPage* addListPage();  // to the right of the current one; shows it

    // Asks the developer, and calls `ok` if they agree.
    void showPopup(const std::string& message, Action ok) { showPopup(message, "CANCEL", "OK", {}, std::move(ok)); }
    void showPopup(const std::string& message, const std::string& left, const std::string& right, Action onLeft,
                   Action onRight);
    // Calls `done` with the id that the developer types. The text field stays open until hideEditBox() is called.
    void showEditBox(std::function<void(const std::string&)> done);
    void hideEditBox() { removeChild("editbox_popup"); }

private:
    void initBG();
    void initHeader();
    void initPageView();
    engine::Panel* addLayer(const std::string& name, engine::Color color);  // covers the whole menu

    engine::Panel* _header = nullptr;
    engine::PageView* _pages = nullptr;
};
