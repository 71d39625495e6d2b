#pragma once
#include "game/ui/Window.h"

namespace Lanholm {
class GIFRecorderNode;
}

namespace game {

// Records up to ten seconds of the square in the middle of the screen as a GIF, uploads it and offers to
// tweet it.
class GifRecorderPopupMediator : public Window {
public:
    static constexpr Notice<> GIFRECORDPOPUP{"GIFRECORDPOPUP"}; // opens the recorder
    static constexpr const char* FILE_NAME = "tmp.gif";

    explicit GifRecorderPopupMediator(Game& game);

    // From the opening until the upload is over. The farm can be moved meanwhile, but takes no taps.
    bool isOn() const { return isOpen(); }

private:
    void startRecord();
    void frameUpdate(float seconds);
    void recordUpdate();
    void stopRecord();
    void onRecorderEvent(std::string_view event);
    void showEncodingProgress(float done) const;
    void onFinish();
    void onUploaded(const std::optional<std::string>& mediaId);
    void onClose() override;
    void removeCamera();

    float delayTime_ = 0, recodeTime_ = 0; // of the countdown and of the recording, in seconds
    Token frameStep_;                      // keeps frameUpdate running, from the start button until the stop
    bool isBlinkRed_ = false;
    std::weak_ptr<Lanholm::GIFRecorderNode> camera_;
};

}
