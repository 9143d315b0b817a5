#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/News/AnnounceService.h"
#include "engine/ui/ListView.h"

class CSMenuInfoScene : public BaseCsb {
public:
    CSMenuInfoScene() : BaseCsb("menu_info_scene.csb") {}
    bool init() override;
    std::function<void()> onTapBack, onTapGacha;
    std::function<void(int eventId)> onTapEvent;

private:
    engine::Node* makeRow(const AnnounceDTO& news, bool isTilted) const;
    void openNews(int index);

    std::vector<AnnounceDTO> _news;
    engine::ListView* _list = nullptr;
};
