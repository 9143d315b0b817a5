#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Module/UI/BaseCsb.h"
#include <optional>

// Everybody whom the AR camera can show: on one tab tall, as in the stories, on the other small, as on the board.
class CSARSelectScene : public BaseCsb {
public:
    enum class Tab { Real, SD };

    CSARSelectScene() : BaseCsb("AR_scene_02.csb") {}
    bool init() override;

    std::function<void()> onTapBack;
    std::function<void(const ARImageDTO&)> onSelect;  // somebody, still in the usual clothes

private:
    void setTab(Tab tab);

    std::optional<Tab> _tab;
};
