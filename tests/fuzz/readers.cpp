#include "fuzz/readers.h"

#include <cstdlib>
#include <fstream>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/json.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"
#include "framework/core/compression.h"
#include "framework/core/string_util.h"
#include "framework/net/json_proto.h"
#include "reserve/core/big_decimal.h"
#include "reserve/core/ini_data_parser.h"
#include "reserve/core/mask_worder.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

void Require(bool isTrue) {
  if (!isTrue) std::abort();
}

struct Everything {
  bool flag = false;
  std::int8_t small = 0;
  std::uint64_t large = 0;
  double real = 0;
  std::string text;
  std::vector<std::vector<int>> lists;
  std::map<std::string, Everything> map;
  std::map<int, float> numbers;
  std::optional<std::string> maybe;
  std::shared_ptr<Everything> next;
  FIELDS(Everything, flag, small, large, real, text, lists, map, numbers, maybe, next)
};

void ReadJson(std::string_view input) {
  Everything value, again;
  if (!SerializeUtil::ToObject(input, value)) return;
  const std::string text = SerializeUtil::ToJson(value);
  Require(SerializeUtil::ToObject(text, again) && SerializeUtil::ToJson(again) == text);
}

void ReadFrame(std::string_view input) {
  EncryptConst::Get() = {"0123456789abcdef", "fedcba9876543210"};
  S2CJsonProto<Everything> message("S2C_any");
  if (message.FromJson(JsonEncryptUtil::Decrypt(input))) message.HasData("next/map");
}

void ReadBase64(std::string_view input) {
  Require(Base64EncodeUtil::Base64Decode(Base64EncodeUtil::Base64Encode(input)) == input);
  const std::string bytes = Base64EncodeUtil::Base64Decode(input);
  Require(Base64EncodeUtil::Base64Decode(Base64EncodeUtil::Base64Encode(bytes)) == bytes);
}

void ReadZlib(std::string_view input) {
  ZlibHelper::DecompressString(Base64EncodeUtil::Base64Encode(input));
}

void ReadZip(std::string_view input) {
  const TemporaryFolder folder;
  std::ofstream(folder.path / "a.zip") << input;
  GZipHelper::UnZip(folder.path / "a.zip", folder.path / "out");
}

void ReadIni(std::string_view input) {
  // A comment stands for all values after it, also for those that were set before it; the second time they
  // agree.
  const std::string text = IniDataParser(IniDataParser(input).GetString()).GetString();
  Require(IniDataParser(text).GetString() == text);
}

void ReadText(std::string_view input) {
  StringExtend::ToInt(input);
  StringExtend::ToDouble(input);
  SplitUtil::SplitTwoArray(input);
  const std::size_t middle = input.size() / 2;
  const std::string left(input.substr(0, middle)), right(input.substr(middle));
  DFAMaskWorder({left}).Replace(right);
  BigDecimal::round(left, 3);
  Require(BigDecimal::CompareTo(left, right) == -BigDecimal::CompareTo(right, left));
  BigDecimal::Divide(left, right);
}

}  // namespace

std::span<const Reader> Readers() {
  static constexpr Reader kList[] = {{"json", ReadJson}, {"frame", ReadFrame}, {"base64", ReadBase64},
                                     {"zlib", ReadZlib}, {"zip", ReadZip},     {"ini", ReadIni},
                                     {"text", ReadText}};
  return kList;
}

}  // namespace velomir
