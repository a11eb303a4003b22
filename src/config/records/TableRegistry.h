#pragma once

#include "config/records/TableBinding.h"

namespace game {

struct RecordClass;

// A table of the file, and the class that is made from it.
struct TableName {
    std::string_view table;
    std::string_view className;
};

// All tables that the game knows, in the order of their post steps.
std::span<const TableName> KnownTables();

// The tables that a load builds. A class finds its table and its place in KnownTables by its own name.
class TableRegistry {
public:
    enum class PostOrder { First, InPlace };

    struct Entry {
        std::string table;  // the class's name when it has no table
        std::string className;
        std::shared_ptr<TableBinding> binding;
        PostOrder postOrder = PostOrder::InPlace;
    };

    // That of the game: every src/config/tables/…/FooTables.cpp adds to it in its `BindFooTables`. Any thread.
    static const TableRegistry& Game();

    // Binds the record classes among these, and lists all of them for scripts. Defined in BindTables.h.
    template <class... T>
    void Add();
    void Add(const RecordClass& recordClass);

    // For a class that handles its rows itself. A class that is there throws std::logic_error.
    void Add(std::string_view className, std::shared_ptr<TableBinding> binding, PostOrder = PostOrder::InPlace);

    // In the order of KnownTables, which may lack some; and the classes that no table feeds.
    const std::vector<Entry>& Tables() const { return _tables; }
    const std::vector<Entry>& WithoutTable() const { return _withoutTable; }

private:
    std::vector<Entry> _tables;
    std::vector<Entry> _withoutTable;
};

}  // namespace game
