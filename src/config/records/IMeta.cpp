#include "config/records/IMeta.h"

namespace game {

IMeta::~IMeta() = default;

void IMeta::UpdatePropertyFrom(const MetaRow&) {}

void IMeta::UpdatePropertyFromPost() {}

Value IMeta::ReadByKey(std::string_view column) const {
    if (!keyValueCollection) throw std::out_of_range("The record " + id + " has kept no row");
    return keyValueCollection->ReadByKey(column);
}

}  // namespace game
