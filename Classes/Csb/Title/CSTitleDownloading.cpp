#include "Csb/Title/CSTitleDownloading.h"
#include "Native/CommonNativeBridge.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Text.h"

using namespace engine;
namespace device = NativeExt::CommonNativeBridge;

CSTitleDownloading::CSTitleDownloading(bool isBehindFilm)
    : BaseCsb("TOP_downloading.csb"), _usesDevice(isBehindFilm && device::hasDownloadingUI()) {}

CSTitleDownloading::~CSTitleDownloading() { device::hideDownloadingUI(); }

bool CSTitleDownloading::init() {
    BaseCsb::init();
    auto* node = need(getCsb(), "downloading_node");
    node->setVisible(!_usesDevice);
    _bar = need<LoadingBar>(node, "LoadingBar");
    _text = need<Text>(node, "Text_01");
    showProgression(0);
    return true;
}

// Rounds down, so that 100 % is shown only when the download has finished.
void CSTitleDownloading::updateDownloadProgression(float percent) {
    int whole = static_cast<int>(percent);
    if (_usesDevice)
        device::updateDownloadProgression(static_cast<float>(whole));
    else
        showProgression(whole);
}

void CSTitleDownloading::finishUnzipping() {
    if (_usesDevice)
        device::hideDownloadingUI();
    else
        showProgression(100);
}

void CSTitleDownloading::showProgression(int percent) {
    _bar->setPercent(static_cast<float>(percent));
    _text->setText(std::to_string(percent) + "%");
}
