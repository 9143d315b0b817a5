#include "Element/Ad/CSAdBuilding.h"
#include "Csb/Common/Game/CSPopupAlert.h"
#include "Utils/WebPage.h"
#include "engine/ui/Widget.h"

using namespace engine;

bool CSAdBuilding::init() {
    BaseCsb::init();
    playAnimation("wait", true);
    if (auto* collision = dynamic_cast<Widget*>(getCsb()->child("collision")))
        collision->onTouch([this](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Ended) offerPage();
        });
    return true;
}

float CSAdBuilding::getHeight() const { return need(getCsb(), "img")->size().height; }

void CSAdBuilding::offerPage() {
    auto* question = make<CSPopupAlert>(CSPopupAlert::BtnType::DecideClose, _ad.description);
    question->onTapOkBtn = [link = _ad.link] { openWebPage(link); };
    openPopup(this, question);
}
