#include "engine/script/machine/library/Library.h"
#include "engine/text/Text.h"

#include <fmt/format.h>

#include <charconv>

namespace engine::script {
namespace {

using Text = const std::string&;

int Place(size_t found) {
    return found == std::string::npos ? -1 : static_cast<int>(found);
}

// 0 where the text doesn't begin with a number.
template <class Number>
Number Parse(Text text) {
    std::string_view digits = Trim(text);
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    Number number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

Ref<List> Split(Text text, Text separator) {
    if (separator.empty()) throw std::invalid_argument("the separator is empty");
    auto parts = MakeRef<List>();
    size_t start = 0;
    for (size_t end; (end = text.find(separator, start)) != text.npos; start = end + separator.size()) {
        parts->items.emplace_back(text.substr(start, end - start));
    }
    parts->items.emplace_back(text.substr(start));
    return parts;
}

std::string Join(HandleTo<const List> parts, Text separator) {
    std::string text;
    for (int i = 0; parts.object && i < parts->Count(); ++i) {
        if (i > 0) text += separator;
        text += TextOf(parts->At(i));
    }
    return text;
}

void RegisterOperators(Library& library) {
    library.Method("opEquals", [](Text a, Text b) { return a == b; });
    library.Method("opEquals", [](Text a, ValueIn b) { return b.value == a; });
    library.Method("opCmp", [](Text a, Text b) { return a.compare(b); });
    library.Method("opAdd", [](Text a, Text b) { return a + b; });
    library.Method("opAdd", [](Text a, const Value& b) { return std::string(a).append(TextOf(b)); });
    library.Method("opAdd_r", [](Text b, const Value& a) { return TextOf(a).append(b); });
    library.Method("opAddAssign", [](std::string& a, Text b) -> std::string& { return a += b; });
    library.Method("opAddAssign", [](std::string& a, const Value& b) -> std::string& { return a += TextOf(b); });
    library.Method("opIndex", [](Text text, int index) -> uint8_t { return text[Within(index, text.size())]; });
    library.Show(false);
    library.Method("opAdd", [](Text a, UnsignedIn b) { return a + std::to_string(b.number); });
    library.Method("opAdd_r", [](Text b, UnsignedIn a) { return std::to_string(a.number) + b; });
    library.Method("opAddAssign",
                   [](std::string& a, UnsignedIn b) -> std::string& { return a += std::to_string(b.number); });
    library.Show(true);
}

void RegisterBytes(Library& library) {
    library.Constructor([](Text text) { return ToBytes(text); }, "explicit");
    library.Method("ToText", [](const Bytes& self) { return std::string(AsText(self)); });
    library.Method("Count", [](const Bytes& self) { return static_cast<int>(self.size()); });
    library.Method("Add", [](Bytes& self, uint8_t byte) { self.push_back(std::byte(byte)); });
    library.Method("opEquals", [](const Bytes& a, const Bytes& b) { return a == b; });
    library.Method("get_opIndex",
                   [](const Bytes& self, int index) { return uint8_t(self[Within(index, self.size())]); });
    library.Method("set_opIndex",
                   [](Bytes& self, int index, uint8_t byte) { self[Within(index, self.size())] = std::byte(byte); });
}

}  // namespace

// Not the engine's own string type: its number formats overflow their buffers and follow the locale, and it lies at
// addresses that a std::string mustn't have.
void RegisterTexts(Library& library) {
    RegisterOperators(library);
    RegisterBytes(library);
    library.Method("length", [](Text text) { return static_cast<int>(text.size()); });
    library.Method("isEmpty", [](Text text) { return text.empty(); });
    library.Method("substr", [](Text text, int start) { return text.substr(Within(start, text.size() + 1)); });
    library.Method("substr",
                   [](Text text, int start, int count) { return text.substr(Within(start, text.size() + 1), count); });
    library.Method("findFirst", [](Text text, Text part) { return Place(text.find(part)); });
    library.Method("findFirst", [](Text text, Text part, int start) { return Place(text.find(part, start)); });
    library.Method("findLast", [](Text text, Text part) { return Place(text.rfind(part)); });
    library.Method("split", Split);
    library.Method("Utf16Length", [](Text text) { return static_cast<int>(Utf16Length(text)); });
    library.Method("Trim", [](Text text) { return std::string(Trim(text)); });
    library.Method("ToLower", [](Text text) { return ToLower(text); });
    library.Method("ToUpper", [](Text text) { return ToUpper(text); });
    library.Function("join", Join);
    library.Function("parseInt", Parse<int64_t>);
    library.Function("parseFloat", Parse<double>);
    library.Function("formatFloat",
                     [](double number, int decimals) { return fmt::format("{:.{}f}", number, Within(decimals, 100)); });
}

}  // namespace engine::script
