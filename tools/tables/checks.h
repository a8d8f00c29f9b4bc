#pragma once

#include "document.h"

namespace velomir {

// What the code relies on: rows that it asks for by id, lists of the right length, names that exist.
void CheckShape(Document& document);
// What players rely on: whatever is advertised can be had, and prizes are what they look like.
void CheckPromises(Document& document);

}  // namespace velomir
