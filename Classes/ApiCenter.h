#pragma once
#include "engine/io/Http.h"

// Sends the game's HTTP requests. The response goes to `answer`, once and on the main thread. This also happens when
// the request fails, so the caller has to check the response.
namespace ApiCenter {

enum class ContentType { Form = 0, Json = 1 };
using Answer = std::function<void(engine::HttpRequest&, const engine::HttpResponse&)>;

// A `connectTimeout` above 0, in seconds, also applies to all later requests. The caller may replace the onAnswer of
// the returned request.
engine::HttpRequest* getData(const std::string& url, Answer answer, int connectTimeout = 0,
                             std::vector<std::string> headers = {});
// An empty body is sent without a content type.
engine::HttpRequest* postData(ContentType type, const std::string& url, const std::string& body, Answer answer,
                              int connectTimeout = 0);

}  // namespace ApiCenter
