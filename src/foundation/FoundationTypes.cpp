#include "foundation/MacroDefinition.h"
