#pragma once
#include "Module/UI/PopupCsb.h"

// The preview of a picture before it is posted to a social network, with a message that the player can edit. It stays
// open for more posts until it is closed.
class CSCommonShareAlert : public PopupCsb {
public:
    enum class kShareType { Twitter, Facebook, Line };

    CSCommonShareAlert(kShareType network, std::string imagePath, std::string message);
    bool init() override;
    void show();

    std::function<void()> onPost;  // before the network's app opens
    std::function<void()> onClosed;

private:
    void post();
    void hide();

    kShareType _network;
    std::string _imagePath, _message;
};
