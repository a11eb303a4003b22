#pragma once

#include "config/files/IMetaItemSet.h"

namespace game {

// What a load does with one table, in the order of the calls. All are made on the loading thread, and may throw.
class TableBinding {
public:
    virtual ~TableBinding() = default;

    // Also called when the file lacks the table.
    virtual void Init() = 0;

    virtual void AddRow(const MetaRow& row) = 0;

    // After the rows of all tables. The first and second generation still have the rows, and call the second form.
    virtual void Post() = 0;
    virtual void PostWithRows(IMetaItemSet&) { Post(); }

    // The load is complete: what it made may be shown to the other threads (see Staged). Not called for a load that
    // failed as a whole.
    virtual void Publish() noexcept = 0;
};

}  // namespace game
