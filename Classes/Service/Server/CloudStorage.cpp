#include "Service/Server/CloudStorage.h"
#include "Native/AWSNativeBridge.h"
#include "engine/base/Frame.h"
#include <deque>
#include <regex>

using namespace NativeExt;

namespace {

using Answer = std::function<void(std::int64_t)>;
struct Request {
    std::function<void(Answer)> send;  // called when all earlier requests have ended
    Answer done;
};
std::deque<Request> waiting;
bool isBusy = false;
unsigned currentNumber = 0;  // the number of the request that is under way, or will be sent next

void sendNext();

// Called when the phone has answered a request, and also when its time limit is over. Only the first call counts.
void endRequest(unsigned number, const Answer& done, std::int64_t result) {
    const bool hasEnded = number != currentNumber;  // then the current request is a later one
    if (hasEnded) return;
    ++currentNumber;
    isBusy = false;
    done(result);
    sendNext();
}

// Sends the next request, if none is under way. When it ends, endRequest() calls this again.
void sendNext() {
    if (isBusy || waiting.empty()) return;
    isBusy = true;
    const Request request = waiting.front();
    waiting.pop_front();
    auto answer = [number = currentNumber, done = request.done](std::int64_t result) {
        endRequest(number, done, result);
    };
    constexpr double timeLimit = 60;  // seconds
    constexpr std::int64_t failed = 0;
    engine::postAfter(timeLimit, [answer] { answer(failed); });
    request.send(answer);
}

void add(Request request) {
    waiting.push_back(std::move(request));
    sendNext();
}

}  // namespace

bool CloudStorage::isFileName(const std::string& name) {
    static const std::regex safe("[A-Za-z0-9_-]{1,64}");
    return std::regex_match(name, safe);
}

// The phone can only upload files, so the content is first written to this file.
static std::string uploadedFile() { return engine::writablePath() + "upload.db"; }

// Asks the phone to upload the content. `answer` gets 1 if it was uploaded, otherwise 0.
static void sendFile(const std::string& folder, const std::string& name, const engine::Bytes& content,
                     const Answer& answer) {
    AWSNativeBridge::setAwsCallBack([answer](int error) { answer(error == 0); });
    const bool canUpload = CloudStorage::isFileName(name) && !content.empty();
    const bool isWritten = canUpload && engine::writeFile(uploadedFile(), content);
    if (isWritten)
        AWSNativeBridge::uploadToS3(folder, name + ".db", uploadedFile());
    else
        engine::post([answer] { answer(false); });  // later, as the phone's answer would come
}

// Uploads `content` as a file, when all earlier requests have ended. `done` gets false if this has failed, also when
// the name is no plain file name.
void CloudStorage::upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
                          std::function<void(bool)> done) {
    auto send = [=](const Answer& answer) { sendFile(folder, name, content, answer); };
    auto ended = [done](std::int64_t isUploaded) {
        engine::removeFile(uploadedFile());
        done(isUploaded != 0);
    };
    add({send, ended});
}

// Asks for the time at which a file was uploaded. `done` gets 0 if the cloud storage does not have the file, or does
// not answer.
void CloudStorage::requestUploadTime(const std::string& folder, const std::string& name,
                                     std::function<void(std::int64_t)> done) {
    auto send = [=](Answer answer) {
        AWSNativeBridge::setAwsValidateCallBack([answer](bool found, std::int64_t time) { answer(found ? time : 0); });
        if (isFileName(name))
            AWSNativeBridge::validateS3(folder, name + ".db");
        else
            engine::post([answer] { answer(0); });  // later, as the phone's answer would come
    };
    add({send, std::move(done)});
}
