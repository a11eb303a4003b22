#pragma once

#include <as_module.h>
#include <as_objecttype.h>
#include <as_property.h>
#include <as_scriptfunction.h>
#include <as_scriptobject.h>
#include <as_string.h>
#include <as_typeinfo.h>

// All that uses the script engine beyond its interface includes this. With another version it may still build, and then
// do something else. So before changing the number, look at what third_party/angelscript changes: MendsTest tells what
// would come back without it.
static_assert(ANGELSCRIPT_VERSION == 23501);
