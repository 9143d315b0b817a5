#include "ApiCenter.h"
#include "engine/base/Frame.h"

using namespace engine;

namespace ApiCenter {

static HttpRequest* dispatch(HttpRequest* request, Answer answer, int connectTimeout) {
    request->onAnswer = std::move(answer);
    auto sendIt = [request = RefPtr(request), connectTimeout] {
        if (connectTimeout > 0) setConnectTimeout(connectTimeout);
        send(request.get());
    };
    // After the frame's changes are stored. Else a server could know of a change that a killed game has lost.
    if (!runAtFrameEnd(sendIt)) sendIt();
    return request;
}

HttpRequest* getData(const std::string& url, Answer answer, int connectTimeout, std::vector<std::string> headers) {
    auto* request = make<HttpRequest>(url);
    request->headers = std::move(headers);
    return dispatch(request, std::move(answer), connectTimeout);
}

HttpRequest* postData(ContentType type, const std::string& url, const std::string& body, Answer answer,
                      int connectTimeout) {
    auto* request = make<HttpRequest>(url, HttpRequest::Method::Post);
    if (!body.empty()) {
        request->headers = {type == ContentType::Json ? "Content-Type: application/json"
                                                      : "Content-Type: application/x-www-form-urlencoded"};
        request->body.assign(body.begin(), body.end());
    }
    return dispatch(request, std::move(answer), connectTimeout);
}

}  // namespace ApiCenter
