#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/fields.h"

namespace velomir {

// The latest scores of one server address, the oldest first.
struct ConnectionData {
  std::string url;
  int idx = 0;  // how many older ones have been dropped
  std::vector<int> sort;
  FIELDS(ConnectionData, url, idx, sort)

  int GetWeight() const;
};

// What experience says about the server's addresses. It is stored, so a player's next start profits from it.
class ConnectionScores {
 public:
  static constexpr const char* PrefsKey = "WSNetProxyMgr_UrlsWeight";
  static constexpr std::size_t CacheDataCnt = 10;

  void Load();
  void Reset();

  // Adds a score and returns its position, which stays its own when older scores are dropped.
  int AddData(const std::string& url, int score);
  // Changes a score that is still there, or adds one when the position is below 0. Stores all.
  void SetWeight(int position, const std::string& url, int score);
  int GetWeight(const std::string& url) const;

  // The addresses with the best first. Equals keep their order but for those that had to make room.
  std::vector<std::string> Order(std::vector<std::string> urls) const;

  void LogDatas() const;

 private:
  std::map<std::string, ConnectionData> datas_;
};

}  // namespace velomir
