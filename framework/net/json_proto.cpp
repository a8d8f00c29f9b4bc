/*
 * Converts messages between their structs and the JSON that travels, leaving the payload to
 * WriteData and ReadData of the derived type.
 */
#include "framework/net/json_proto.h"

#include <nlohmann/json.hpp>

namespace velomir {

std::string BaseC2SJsonProto::ToJson() const {
  // The data key is there even before WriteData fills it; empty or zero extras below are left out.
  Json json = {{"type", type}, {"data", nullptr}};
  if (!op.empty()) json["op"] = op;
  if (time) json["time"] = time;
  if (!tables.empty()) json["tables"] = tables;
  if (!name.empty()) json["name"] = name;
  if (!terms.empty()) json["terms"] = terms;
  WriteData(json["data"]);
  return SerializeUtil::ToJson(json);
}

std::string BaseC2SJsonProto::DataToJson() const {
  Json data;
  WriteData(data);
  return SerializeUtil::ToJson(data);
}

bool BaseS2CJsonProto::FromJson(std::string_view text) {
  return FromJson(std::make_shared<const Json>(ParseJson(text)));
}

bool BaseS2CJsonProto::FromJson(std::shared_ptr<const Json> parsed) {
  if (!parsed->is_object()) return false;
  json = std::move(parsed);
  const auto read = [&](const char* key, std::string& value) {
    const auto member = json->find(key);
    // A missing key is fine and leaves the field as it was. Only a value of the wrong kind fails.
    return member == json->end() || velomir::FromJson(*member, value);
  };
  const auto data = json->find("data");
  // Reading stops at the first misfit, so after false some fields may already be filled.
  return read("type", type) && read("err", err) && read("op", op) && (data == json->end() || ReadData(*data));
}

bool BaseS2CJsonProto::HasData(std::string_view path) const {
  return json && json->contains(Json::json_pointer("/data/" + std::string(path)));
}

}  // namespace velomir
