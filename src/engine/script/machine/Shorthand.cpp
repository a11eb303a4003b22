#include "engine/script/machine/Shorthand.h"

#include "engine/script/machine/Marshal.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

// One pass over the tokens of a text. A chain is an expression such as `A::B(c).d[0].e`.
class Rewriter {
public:
    Rewriter(const Shorthand& names, const asIScriptEngine& engine, std::string_view text)
        : _names(names), _text(text) {
        while (!text.empty()) {
            asUINT length = 0;
            const asETokenClass kind = engine.ParseToken(text.data(), text.size(), &length);
            const std::string_view token = text.substr(0, std::max(length, 1u));
            if (kind != asTC_WHITESPACE && kind != asTC_COMMENT) _tokens.push_back({token, kind == asTC_IDENTIFIER});
            text.remove_prefix(token.size());
        }
    }

    std::string Run() {
        for (size_t i = 0; i < _tokens.size(); ++i) i = Read(i);

        std::string result;
        const char* copied = _text.data();
        for (const auto& [index, edit] : _edits) {
            const std::string_view token = _tokens[index].text;
            result.append(copied, token.data()).append(edit.before).append(edit.instead.value_or(std::string(token)));
            copied = token.data() + token.size();
        }
        return result.append(copied, _text.data() + _text.size());
    }

private:
    struct Token {
        std::string_view text;
        bool isName;
    };
    struct Edit {
        std::string before;
        std::optional<std::string> instead;
    };
    struct Chain {
        size_t start;
        bool beginsStatement;
    };
    struct Bracket {
        std::optional<Chain> chain;  // that goes on behind it
        std::string_view keyword;    // "if", "for" and so on, when it is theirs
        std::string castTo;
    };

    std::string_view At(size_t i) const { return i < _tokens.size() ? _tokens[i].text : ""; }
    bool InFor() const { return !_brackets.empty() && _brackets.back().keyword == "for"; }
    bool EndsStatement(size_t i) const { return At(i) == ";" || (InFor() && (At(i) == "," || At(i) == ")")); }

    // Returns the last token that it has used.
    size_t Read(size_t i) {
        const std::string_view token = At(i);
        const Chain fresh{i, std::exchange(_atStatement, false)};
        if (_tokens[i].isName || token == "cast" || token == "::") {
            const bool goesOn = _chain && (At(i - 1) == "." || At(i - 1) == "::" || token == "::");
            if (!goesOn) _chain = fresh;
            return ReadName(i);
        }
        if (token == "(" || token == "[" || token == "{") {
            Open(i, fresh);
        } else if (token == ")" || token == "]" || token == "}") {
            Close(i);
        } else if (token != ".") {
            _chain.reset();
            _questions += token == "?";
            const bool endsLabel = token == ":" && _questions == 0;
            _questions -= token == ":" && !endsLabel;
            _atStatement = token == ";" || token == "else" || token == "do" || endsLabel || (token == "," && InFor());
        }
        return i;
    }

    void Open(size_t i, const Chain& fresh) {
        const std::string_view before = At(i - 1);
        const bool controls = before == "if" || before == "for" || before == "while";
        Bracket& bracket = _brackets.emplace_back();
        if (controls) bracket.keyword = before;
        if (!controls && At(i) != "{") bracket.chain = _chain.value_or(fresh);
        bracket.castTo = std::exchange(_castTo, {});
        _chain.reset();
        _atStatement = At(i) == "{" || before == "for";
    }

    void Close(size_t i) {
        if (_brackets.empty()) return;
        const Bracket bracket = std::move(_brackets.back());
        _brackets.pop_back();
        _chain = bracket.chain;
        _atStatement = !_chain;
        if (bracket.castTo.empty() || !_chain || (_chain->beginsStatement && EndsStatement(i + 1))) return;
        _edits[_chain->start].before.insert(0, fmt::format("cast<{}>(", bracket.castTo));
        _edits[i].instead = "))";
    }

    size_t ReadName(size_t i) {
        if (_names.baseWriters.contains(At(i))) WriteSpareParameters(i);
        if (!_names.hiddenStatics.empty() && At(i - 1) == "::") WriteHiddenStatic(i);
        const auto method = _names.typedMethods.find(At(i));
        if (At(i + 1) != "<" || (At(i) != "cast" && method == _names.typedMethods.end())) return i;

        std::string type;
        size_t end = i + 2;
        for (; end < _tokens.size() && (std::isalpha(static_cast<unsigned char>(At(end)[0])) || _tokens[end].isName ||
                                        At(end) == "::" || At(end) == "@");
             ++end) {
            if (At(end) != "@") type += At(end);
        }
        if (At(end) != ">" || At(end + 1) != "(") return i;
        if (At(i) == "cast") return end;

        for (size_t part = i + 1; part <= end; ++part) _edits[part].instead = "";
        _edits[end + 1].instead = fmt::format("(\"{}\"{}", WithPoints(type), At(end + 2) == ")" ? "" : ", ");
        if (method->second) _castTo = type;
        return end;
    }

    void WriteSpareParameters(size_t name) {
        if (At(name - 1) != "void" || At(name + 1) != "(") return;
        size_t close = name;
        while (close < _tokens.size() && At(close) != ")") ++close;
        if (At(close + 1) == "override") _edits[close].before = spareParameters;
    }

    // Inside a namespace the path may leave that out. One without a class is a function of the script's own.
    void WriteHiddenStatic(size_t name) {
        if (name - _chain->start < 2) return;
        std::string path = At(_chain->start) == "::" ? "" : "::";
        for (size_t part = _chain->start; part <= name; ++part) path += At(part);
        const auto isMeant = [&](std::string_view hidden) { return hidden.ends_with(path); };
        if (std::ranges::any_of(_names.hiddenStatics, isMeant)) _edits[name].instead = std::string(At(name)) + "_";
    }

    const Shorthand& _names;
    const std::string_view _text;
    std::vector<Token> _tokens;
    std::map<size_t, Edit> _edits;  // by token

    std::vector<Bracket> _brackets;
    std::optional<Chain> _chain;  // that the last token belongs to
    int _questions = 0;           // that wait for their colon

    // For the next token.
    bool _atStatement = true;
    std::string _castTo;
};

}  // namespace

std::string Shorthand::WrittenOut(const asIScriptEngine& engine, std::string_view text) const {
    return Rewriter(*this, engine, text).Run();
}

}  // namespace engine::script
