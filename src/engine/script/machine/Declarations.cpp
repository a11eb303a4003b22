#include "engine/script/machine/Declarations.h"

#include <algorithm>
#include <cctype>
#include <utility>

namespace engine::script {
namespace {

using Tokens = std::span<const std::string_view>;

bool IsInWord(char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

bool IsNumber(std::string_view token) {
    return std::isdigit(static_cast<unsigned char>(token[0]));
}

size_t TokenLength(std::string_view text) {
    const auto past = [&](std::string_view end) {
        return std::min(text.find(end), text.size() - end.size()) + end.size();
    };
    if (text.starts_with("//") || text[0] == '#') return past("\n");
    if (text.starts_with("/*")) return past("*/");
    if (text.starts_with("[[")) return past("]]");
    if (text.starts_with("::")) return 2;

    size_t length = 1;
    if (text[0] == '"' || text[0] == '\'') {
        while (length < text.size() && text[length] != text[0]) length += text[length] == '\\' ? 2 : 1;
        return std::min(length + 1, text.size());
    }
    const auto goesOn = [&](char c) { return IsInWord(c) || (IsNumber(text) && (c == '.' || c == '\'')); };
    while (IsInWord(text[0]) && length < text.size() && goesOn(text[length])) ++length;
    return length;
}

std::vector<std::string_view> TokensOf(std::string_view text) {
    std::vector<std::string_view> tokens;
    while (!text.empty()) {
        std::string_view token = text.substr(0, TokenLength(text));
        text.remove_prefix(token.size());
        if (token.size() > 4 && token.starts_with("/*")) {
            const std::string_view inside = token.substr(2, token.size() - 4);
            if (std::ranges::all_of(inside, IsInWord)) token = inside;  // the name of an unused parameter
        }
        const bool isAside = token.starts_with("//") || token.starts_with("/*") || token.starts_with("[[");
        if (!isAside && token[0] != '#' && !std::isspace(static_cast<unsigned char>(token[0]))) tokens.push_back(token);
    }
    return tokens;
}

// A literal or an enumerator. Anything else is left open.
std::string ConstantOf(Tokens value) {
    std::string text;
    for (const std::string_view token : value) text += token;
    if (text == "nullptr") return "null";
    if (value.size() == 3 && value[1] == "::") return text;
    if (value.size() != (text.starts_with('-') ? 2 : 1)) return "…";
    if (IsNumber(value.back())) std::erase(text, '\'');
    return IsNumber(value.back()) || text[0] == '"' || text == "true" || text == "false" ? text : "…";
}

Declarations::Parameter ParameterOf(Tokens tokens) {
    const auto equals = std::ranges::find(tokens, "=");
    Declarations::Parameter parameter{{tokens.begin(), equals}};
    parameter.fallback = equals != tokens.end() ? ConstantOf({equals + 1, tokens.end()}) : "";

    auto& words = parameter.typeWords;
    std::erase(words, "const");
    if (words.size() < 2 || !IsInWord(words.back()[0]) || words.end()[-2] == "::") return parameter;
    parameter.name = words.back();
    words.pop_back();
    return parameter;
}

// Takes what follows the opening bracket.
std::vector<Declarations::Parameter> ParametersOf(Tokens tokens) {
    std::vector<Declarations::Parameter> parameters;
    int depth = 0;
    for (size_t start = 0, i = 0; i < tokens.size() && depth >= 0; ++i) {
        const char sign = tokens[i][0];
        depth += (sign == '(' || sign == '<' || sign == '{') - (sign == ')' || sign == '>' || sign == '}');
        if (depth > 0 || (depth == 0 && sign != ',')) continue;
        if (i > start) parameters.push_back(ParameterOf(tokens.subspan(start, i - start)));
        start = i + 1;
    }
    return parameters;
}

// How many words of the script's type stand in the C++ type, where `int` passes for `int32_t`.
int Likeness(const Declarations::Parameter& parameter, std::string_view type) {
    static constexpr std::pair<std::string_view, std::string_view> alike[] = {
        {"int", "int32_t"}, {"int64", "int64_t"}, {"string", "string_view"}, {"List", "vector"}, {"List", "span"}};
    int likeness = 0;
    for (const std::string_view word : TokensOf(type)) {
        likeness += IsInWord(word[0]) && std::ranges::any_of(parameter.typeWords, [&](std::string_view native) {
                        return native == word || std::ranges::count(alike, std::pair(word, native)) > 0;
                    });
    }
    return likeness;
}

}  // namespace

Declarations::Declarations(std::string_view headers) {
    const std::vector<std::string_view> all = TokensOf(headers);
    std::vector<std::string_view> scopes;  // for each open bracket the class whose body it is, or nothing
    std::string_view announced;
    for (size_t i = 1; i + 1 < all.size(); ++i) {
        const std::string_view before = all[i - 1], token = all[i];
        const bool isTemplateParameter = i > 1 && (all[i - 2] == "<" || all[i - 2] == ",");
        if ((before == "class" || before == "struct") && !isTemplateParameter) announced = token;
        if (token == ";") announced = {};
        if (!announced.empty() && token != announced && IsInWord(token[0])) _bases.emplace(announced, token);
        if (token == "(" && !scopes.empty() && !scopes.back().empty()) {
            const bool isCall = i > 1 && (all[i - 2] == "=" || all[i - 2] == "::" || all[i - 2] == ")");
            if (!isCall) _methods.emplace(std::pair(scopes.back(), before), ParametersOf(Tokens(all).subspan(i + 1)));
        }
        if (token == "{" || token == "(") scopes.push_back(token == "{" ? std::exchange(announced, {}) : "");
        if ((token == "}" || token == ")") && !scopes.empty()) scopes.pop_back();
    }
}

void Declarations::Collect(std::string_view simpleClassName, std::string_view method, int depth,
                           std::vector<const std::vector<Parameter>*>& found) const {
    for (auto [own, end] = _methods.equal_range({simpleClassName, method}); own != end; ++own) {
        found.push_back(&own->second);
    }
    for (auto [base, end] = _bases.equal_range(simpleClassName); base != end && depth > 0; ++base) {
        Collect(base->second, method, depth - 1, found);
    }
}

std::vector<Declarations::Parameter> Declarations::Find(std::string_view simpleClassName, std::string_view method,
                                                        std::span<const std::string> types) const {
    constexpr int deepestBase = 3;  // classes of different namespaces may seem to derive from each other
    std::vector<const std::vector<Parameter>*> candidates;
    Collect(simpleClassName, method, deepestBase, candidates);

    std::vector<Parameter> best(types.size());
    int bestLikeness = -1;
    for (const std::vector<Parameter>* candidate : candidates) {
        const std::vector<Parameter>& parameters = *candidate;
        if (parameters.size() != types.size()) continue;
        int likeness = 0;  // among equals, one that names its parameters
        for (size_t i = 0; i < types.size(); ++i) {
            likeness += 10 * Likeness(parameters[i], types[i]) + !parameters[i].name.empty();
        }
        if (likeness <= bestLikeness) continue;
        best = parameters;
        bestLikeness = likeness;
    }
    return best;
}

}  // namespace engine::script
