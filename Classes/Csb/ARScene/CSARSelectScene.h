#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BaseCsb.h"
#include <optional>

// All characters that the AR camera can show.
class CSARSelectScene : public BaseCsb {
public:
    enum class Tab {
        Real,  // the tall figures of the stories
        SD,    // the small figures of the board
    };

    CSARSelectScene() : BaseCsb("AR_scene_02.csb") {}
    bool init() override;

    std::function<void()> onTapBack;
    std::function<void(const ARImageDTO&)> onSelect;  // a character, whose clothes the player will choose next

private:
    void setTab(Tab tab);
    void showCharas(const std::vector<ARImageDTO>& charas);

    std::optional<Tab> _tab;  // empty only until init() opens the first tab
};
