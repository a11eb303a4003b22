#pragma once

#include <map>
#include <span>
#include <string>
#include <vector>

namespace engine::script {

// What only the text of the C++ headers knows of a method: the names of its parameters, and their default values.
// The reading is shallow, and a declaration that it doesn't understand is one without names.
class Declarations {
public:
    struct Parameter {
        std::vector<std::string_view> typeWords;
        std::string_view name;
        std::string fallback = "…";  // as scripts write it; empty where there is none, "…" where it can't be told
    };

    // The text must outlive this.
    explicit Declarations(std::string_view headers);

    // Of the overload, in the class or its bases, whose types are most like these, which are spelled as scripts do.
    // Always one for each type.
    std::vector<Parameter> Find(std::string_view simpleClassName, std::string_view method,
                                std::span<const std::string> types) const;

private:
    void Collect(std::string_view simpleClassName, std::string_view method, int depth,
                 std::vector<const std::vector<Parameter>*>& found) const;

    std::multimap<std::string_view, std::string_view> _bases;  // with all other words of the list of bases
    std::multimap<std::pair<std::string_view, std::string_view>, std::vector<Parameter>> _methods;  // by class and name
};

}  // namespace engine::script
