#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/json.h"

// A message is one JSON object: {"type": name, "data": payload}, and from the server "err" too.

namespace velomir {

struct BaseJsonProto {
  explicit BaseJsonProto(std::string_view type) : type(type) {}
  virtual ~BaseJsonProto() = default;

  std::string type;
  // Names one change of value from its first try to its answer; other messages don't have it.
  std::string op;
};

struct BaseC2SJsonProto : BaseJsonProto {
  using BaseJsonProto::BaseJsonProto;
  std::string ToJson() const;
  std::string DataToJson() const;

  std::int64_t time = 0;  // when a change of value was made, on the server's clock
  std::string tables;     // the version of those whose rows it names
  std::string name;       // what the player calls it, if it takes something: "exchange of 1,000 diamonds"
  std::string terms;      // of an order, as the player has confirmed them

 private:
  virtual void WriteData(Json& data) const = 0;
};

struct BaseS2CJsonProto : BaseJsonProto {
  using BaseJsonProto::BaseJsonProto;
  // False when it is no JSON object, or holds a value that doesn't fit.
  bool FromJson(std::string_view text);
  bool FromJson(std::shared_ptr<const Json> parsed);
  // Whether the payload holds a key such as "basic/USD": a missing number is not a zero.
  bool HasData(std::string_view path) const;

  std::string err;
  std::size_t size = 0;  // bytes, as it came
  std::shared_ptr<const Json> json;

 private:
  virtual bool ReadData(const Json& data) = 0;
};

// How the game tells the network which messages there are.
struct C2SProtoType {
  const char* name;
  std::shared_ptr<BaseC2SJsonProto> (*make)();
};
struct S2CProtoType {
  const char* name;
  std::shared_ptr<BaseS2CJsonProto> (*make)();
};

template<class Data>
struct C2SJsonProto : BaseC2SJsonProto {
  using BaseC2SJsonProto::BaseC2SJsonProto;
  Data data;

 private:
  void WriteData(Json& json) const override { WriteValue(json, TypeOf<Data>(), &data); }
};

template<class Data>
struct S2CJsonProto : BaseS2CJsonProto {
  using BaseS2CJsonProto::BaseS2CJsonProto;
  std::optional<Data> data;

 private:
  bool ReadData(const Json& json) override { return velomir::FromJson(json, data); }
};

}  // namespace velomir
