#include "Csb/EventScene/CSPopupRename.h"
#include "Csb/Common/Game/CSBtn.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Event/EventService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/TextField.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

bool CSPopupRename::init() {
    constexpr Color grey{198, 214, 219};
    BasePopup::init();
    _field = need<TextField>(getCsb(), "Goal_popup_BG/Text_01");
    _field->setPlaceholder(_name, grey);
    addAnswerButtons();
    _field->onEditingBegan = [this](TextField*) { updateConfirmButton(); };
    _field->onChanged = [this](TextField*) { updateConfirmButton(); };
    _field->onEditingEnded = [this](TextField*) { onTypingEnded(); };
    return true;
}

void CSPopupRename::addAnswerButtons() {
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* cancel = addPart<CSBtn>(this, need(window, "btn_L"), "images/btn_text_L02.png");
    cancel->onTap = [this] { hide(); };
    _confirm = addPart<CSBtn>(this, need(window, "btn_R"), "images/btn_text_R04.png");
    _confirm->onTap = [this] {
        notify(onTapModify, _field->text());
        hide();
    };
    _confirm->getButtonWick("//btn")->lock();  // until the player has typed an allowed name
}

void CSPopupRename::updateConfirmButton() { _confirm->getButtonWick("//btn")->setUnlocked(isNameAllowed()); }

void CSPopupRename::setMaxLength(int characters) { _field->setMaxLength(characters); }

void CSPopupRename::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}

bool CSPopupRename::isNameAllowed() const {
    constexpr const char *space = " ", *wideSpace = "　";
    const std::string visible = replaceWord(replaceWord(_field->text(), space, ""), wideSpace, "");
    return !visible.empty() && events()->validateEventUserName(_field->text());
}

void CSPopupRename::onTypingEnded() {
    if (_field->text().empty() || isNameAllowed()) return;
    _field->setText("");
    NativeExt::CommonNativeBridge::showMsgBox("この名前は設定できません。");
}
