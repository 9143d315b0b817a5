#pragma once
#include "engine/io/Http.h"

// Builds and sends the game's HTTP requests. The caller gets the response once, on the main thread, and has to check
// and parse it.
namespace ApiCenter {

enum class ContentType { Form = 0, Json = 1 };
using Answer = std::function<void(engine::HttpRequest&, const engine::HttpResponse&)>;

// A connectTimeout above 0 also applies to all later requests. The caller may keep the returned request to replace its
// onAnswer.
engine::HttpRequest* getData(const std::string& url, Answer answer, int connectTimeout = 0,
                             std::vector<std::string> headers = {});
// An empty body is sent without a content type.
engine::HttpRequest* postData(ContentType type, const std::string& url, const std::string& body, Answer answer,
                              int connectTimeout = 0);

}  // namespace ApiCenter
