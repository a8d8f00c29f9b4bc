/*
 * Keeps a short list of scores for each server address and ranks addresses by the sum of theirs.
 * AddData hands out a position, with which SetWeight later finds the same score, even if older
 * ones have been dropped in between. The data lives in memory and is written to the preferences as
 * one JSON text by SetWeight, not by AddData.
 */
#include "framework/net/connection_scores.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <numeric>

#include "engine/base/log.h"
#include "framework/core/prefs_util.h"

namespace velomir {

int ConnectionData::GetWeight() const {
  return std::accumulate(sort.begin(), sort.end(), 0);
}

void ConnectionScores::Load() {
  const std::string stored = PrefsUtil::ReadString(PrefsKey);
  if (!stored.empty() && !SerializeUtil::ToObject(stored, datas_))
    LogUtil::LogError("加载连接数据出错:no JSON");
}

void ConnectionScores::Reset() {
  PrefsUtil::DeleteKey(PrefsKey);
  datas_.clear();
}

int ConnectionScores::AddData(const std::string& url, int score) {
  ConnectionData& data = datas_[url];
  data.url = url;
  data.sort.push_back(score);
  // With ten scores and idx 0, the eleventh drops the oldest: idx becomes 1, ten remain and the
  // position is 11.
  if (data.sort.size() > CacheDataCnt) {
    ++data.idx;
    data.sort.erase(data.sort.begin());
  }
  return data.idx + static_cast<int>(data.sort.size());
}

void ConnectionScores::SetWeight(int position, const std::string& url, int score) {
  const auto found = datas_.find(url);
  // An address that AddData has not seen gets no score, even with a position below 0.
  if (found == datas_.end()) return;
  ConnectionData& data = found->second;
  if (position < 0) {
    LogUtil::Log("新增分值:{},{}", url, score);
    AddData(url, score);
  } else {
    // Undoes the sum in AddData. Position 11 with idx 1 is place 9, the last of ten; after two
    // more drops idx is 3 and the place is 7. Below 0 means that the score has been dropped.
    const int place = position - data.idx - 1;
    if (place < 0 || place >= static_cast<int>(data.sort.size())) {
      return LogUtil::Log("设置分值竟然不在范围内 idx:{}", place);
    }
    // An unchanged score returns before anything is written.
    if (data.sort[place] == score) return;
    LogUtil::Log("设置分值,url:{},weight:{},{}idx:{},count:{}", url, score, data.sort[place], place,
                 data.sort.size());
    data.sort[place] = score;
  }
  PrefsUtil::WriteObject(PrefsKey, datas_);
  LogUtil::Log("保存:{}", PrefsUtil::ReadString(PrefsKey));
}

int ConnectionScores::GetWeight(const std::string& url) const {
  const auto found = datas_.find(url);
  return found == datas_.end() ? 0 : found->second.GetWeight();
}

std::vector<std::string> ConnectionScores::Order(std::vector<std::string> urls) const {
  const auto isWorse = [this](const auto& a, const auto& b) { return GetWeight(a) < GetWeight(b); };
  for (auto place = urls.begin(); place != urls.end(); ++place) {
    // Of equals, max_element finds the first. Weights 0, 0 and 5 for a, b and c give c, b, a: a
    // changed places with c.
    std::iter_swap(place, std::max_element(place, urls.end(), isWorse));
  }
  return urls;
}

void ConnectionScores::LogDatas() const {
  if (datas_.empty()) LogUtil::Log("[WSNetProxyMgr]datas is null!");
  for (const auto& [url, data] : datas_) {
    LogUtil::Log("[WSNetProxyMgr]Url:{} StartIdx:{} Count:{}", url, data.idx, data.sort.size());
    LogUtil::Log("[WSNetProxyMgr]SortValue: {}", fmt::join(data.sort, " "));
  }
}

}  // namespace velomir
