#include "Csb/Title/CSTitleDownloading.h"
#include "Native/CommonNativeBridge.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Text.h"

using namespace engine;
namespace device = NativeExt::CommonNativeBridge;

CSTitleDownloading::CSTitleDownloading() : BaseCsb("TOP_downloading.csb") {}

CSTitleDownloading::~CSTitleDownloading() { device::hideDownloadingUI(); }

bool CSTitleDownloading::init() {
    BaseCsb::init();
    auto* node = need(getCsb(), "downloading_node");
    _bar = need<LoadingBar>(node, "LoadingBar");
    _text = need<Text>(node, "Text_01");
    showProgression(0);
    return true;
}

// The opening film would hide this progress bar, so the device then draws another one over the film.
void CSTitleDownloading::setFilmPlaying(bool isFilmPlaying) {
    _isFilmPlaying = isFilmPlaying;
    need(getCsb(), "downloading_node")->setVisible(!isFilmPlaying);
    if (isFilmPlaying) {
        device::showDownloadingUI();
        device::updateDownloadProgression(_bar->percent());
    } else {
        device::hideDownloadingUI();
    }
}

// Rounds down, so that 100 % is shown only when the download has finished.
void CSTitleDownloading::updateDownloadProgression(float percent) {
    showProgression(static_cast<int>(percent));
    if (_isFilmPlaying) device::updateDownloadProgression(_bar->percent());
}

void CSTitleDownloading::finishUnzipping() {
    showProgression(100);
    device::hideDownloadingUI();
}

void CSTitleDownloading::showProgression(int percent) {
    _bar->setPercent(static_cast<float>(percent));
    _text->setText(std::to_string(percent) + "%");
}
