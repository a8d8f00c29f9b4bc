#include "engine/files/stored_values.h"

#include <SDL_stdinc.h>
#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/main_queue.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

std::filesystem::path CopyOf(const std::filesystem::path& file) {
  return file.string() + ".copy";
}

// The last line tells whether the text above it is as it was written. Files of the first versions have none.
std::string Sealed(const std::string& text) {
  return fmt::format("{}\n{:08x}\n", text, SDL_crc32(0, text.data(), text.size()));
}

Json ReadSealed(const std::string& content) {
  const std::string text = content.substr(0, content.find('\n'));
  return text == content || Sealed(text) == content ? ParseJson(text) : Json();
}

// One of them survives whatever happens to the other.
bool WriteBoth(const std::filesystem::path& file, const std::string& text) {
  const std::string content = Sealed(text);
  if (!WriteFile(file, content)) return false;
  WriteFile(CopyOf(file), content);
  return true;
}

}  // namespace

StoredValues::StoredValues() : StoredValues(DataFolder() / "preferences.json") {}

StoredValues::StoredValues(std::filesystem::path file) : file_(std::move(file)) {
  // What only the copy knows is soon in both again.
  if (!Load(file_) && Load(CopyOf(file_))) OnChanged();
}

StoredValues::~StoredValues() {
  Save();
}

const StoredValues::Value* StoredValues::Find(const std::string& key) const {
  const auto found = values_.find(key);
  return found == values_.end() ? nullptr : &found->second;
}

void StoredValues::Set(const std::string& key, Value value) {
  const auto [entry, isNew] = values_.try_emplace(key);
  if (!isNew && entry->second == value) return;
  entry->second = std::move(value);
  OnChanged();
}

void StoredValues::Remove(const std::string& key) {
  if (values_.erase(key)) OnChanged();
}

bool StoredValues::Load(const std::filesystem::path& file) {
  const auto content = ReadFile(file);
  if (!content) return false;
  const Json json = ReadSealed(*content);
  if (!json.is_object()) {
    LogUtil::LogError("[StoredValues]{} is damaged; it is kept beside", file.string());
    std::error_code error;
    std::filesystem::rename(file, file.string() + ".damaged", error);
    return false;
  }
  for (const auto& [key, value] : json.items()) {
    if (value.is_number_integer()) values_[key] = value.get<int>();
    if (value.is_string()) values_[key] = value.get<std::string>();
  }
  return true;
}

void StoredValues::OnChanged() {
  ++lastChange_;
  SaveSoon();
}

void StoredValues::SaveSoon() {
  isChanged_ = true;
  if (std::exchange(isQueued_, true)) return;
  // First, or it would store the half of what an answer of the phone or the server changes.
  MainQueue::PostFirst([self = Ref<StoredValues>(this)] {
    if (self) self->SaveInBackground();
  });
}

bool StoredValues::IsWriting() const {
  return writing_.valid() && writing_.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

void StoredValues::SaveInBackground() {
  isQueued_ = false;
  if (!std::exchange(isChanged_, false)) return;
  if (IsWriting()) return SaveSoon();
  lastSaved_ = std::exchange(lastWritten_, lastChange_);
  writing_ =
      std::async(std::launch::async, [file = file_, text = ToText()] { return WriteBoth(file, text); });
}

void StoredValues::Save() {
  if (writing_.valid() && !writing_.get()) isChanged_ = true;
  if (std::exchange(isChanged_, false) && !WriteBoth(file_, ToText())) SaveSoon();
  lastSaved_ = lastWritten_ = lastChange_;
}

bool StoredValues::IsSaved(int change) const {
  return change <= (IsWriting() ? lastSaved_ : lastWritten_);
}

std::string StoredValues::ToText() const {
  Json json = Json::object();
  for (const auto& [key, value] : values_) {
    std::visit([&, &key = key](const auto& plain) { json[key] = plain; }, value);
  }
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace velomir
