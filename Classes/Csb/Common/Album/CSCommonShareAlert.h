#pragma once
#include "Module/UI/PopupCsb.h"

// A picture before it is posted to a social network, with a message that the player can edit. Stays open after a post,
// so that the player can post again.
class CSCommonShareAlert : public PopupCsb {
public:
    enum class kShareType { Twitter, Facebook, Line };

    CSCommonShareAlert(kShareType network, std::string imagePath, std::string message);
    bool init() override;
    void show();

    std::function<void()> onPost;  // before the network's app opens
    std::function<void()> onClosed;

private:
    void openSocialMediaApp();
    void hide();

    kShareType _network;
    std::string _imagePath, _message;
};
