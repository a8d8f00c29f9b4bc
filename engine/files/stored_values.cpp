#include "engine/files/stored_values.h"

#include <nlohmann/json.hpp>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/main_queue.h"
#include "engine/files/files.h"

namespace velomir {

StoredValues::StoredValues() : StoredValues(DataFolder() / "preferences.json") {}

StoredValues::StoredValues(std::filesystem::path file) : file_(std::move(file)) {
  Load();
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

void StoredValues::Load() {
  const auto text = ReadFile(file_);
  if (!text) return;
  const Json json = ParseJson(*text);
  if (!json.is_object()) {
    Log::Error("[StoredValues]{} is damaged; it is kept beside", file_.string());
    std::error_code error;
    std::filesystem::rename(file_, file_.string() + ".damaged", error);
    return;
  }
  for (const auto& [key, value] : json.items()) {
    if (value.is_number_integer()) values_[key] = value.get<int>();
    if (value.is_string()) values_[key] = value.get<std::string>();
  }
}

void StoredValues::OnChanged() {
  ++lastChange_;
  SaveSoon();
}

void StoredValues::SaveSoon() {
  if (std::exchange(isChanged_, true)) return;
  MainQueue::Post([self = Ref<StoredValues>(this)] {
    if (self) self->SaveInBackground();
  });
}

bool StoredValues::IsWriting() const {
  return writing_.valid() && writing_.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

void StoredValues::SaveInBackground() {
  if (!std::exchange(isChanged_, false)) return;
  if (IsWriting()) return SaveSoon();
  lastSaved_ = std::exchange(lastWritten_, lastChange_);
  writing_ =
      std::async(std::launch::async, [file = file_, text = ToText()] { return WriteFile(file, text); });
}

void StoredValues::Save() {
  if (writing_.valid() && !writing_.get()) isChanged_ = true;
  if (isChanged_) isChanged_ = !WriteFile(file_, ToText());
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
