#pragma once

#include <set>

#include "document.h"

namespace velomir {

// What the code relies on: rows that it asks for by id, lists of the right length, names that exist.
void CheckShape(Document& document);
// What players rely on: whatever is advertised can be had, and prizes are what they look like.
void CheckPromises(Document& document);
// What is named has its picture.
void CheckPictures(Document& document, const std::set<std::string>& pictures);
// The texts that the code in this folder shows are there, with the gaps that it fills in.
void CheckWords(Document& document, const std::string& code);

}  // namespace velomir
