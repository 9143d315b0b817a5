#pragma once
#include "Csb/Common/Game/CSPopupAlert.h"
#include "Utils/WebPage.h"

inline void offerWebPage(engine::Node* opener, const std::string& text, const std::string& link) {
    auto* question = engine::make<CSPopupAlert>(CSPopupAlert::BtnType::DecideClose, text);
    question->onTapOkBtn = [link] { openWebPage(link); };
    openPopup(opener, question);
}
