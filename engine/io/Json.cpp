#include "engine/io/Json.h"

namespace {

// Limits how deep objects are nested, as picojson does with arrays: a text with thousands of "{" would overflow the
// stack.
class Context : public picojson::default_parse_context {
public:
    using default_parse_context::default_parse_context;

    bool parse_object_start() { return default_parse_context::parse_object_start() && depths_-- > 0; }
    template <class Input> bool parse_object_item(Input& in, const std::string& key) {
        return parse(out_->get<picojson::object>()[key], in);
    }
    template <class Input> bool parse_array_item(Input& in, std::size_t) {
        return parse(out_->get<picojson::array>().emplace_back(), in);
    }

private:
    template <class Input> bool parse(picojson::value& part, Input& in) {
        Context context(&part, depths_);
        return picojson::_parse(context, in);
    }
};

}  // namespace

picojson::value engine::parseJson(const std::string& text) {
    try {
        picojson::value json;
        Context whole(&json);  // puts the result into `json`; refuses a text that is nested too deep
        std::string error;
        picojson::_parse(whole, text.begin(), text.end(), &error);
        return error.empty() ? json : picojson::value();
    } catch (const std::overflow_error&) { return {}; }  // a number too large for a double
}
