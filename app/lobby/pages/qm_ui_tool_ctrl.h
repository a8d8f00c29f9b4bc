#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/lobby/pages/base_page.h"

namespace velomir {

// Opens the pages and dialogs of the canvas by their paths, as many as one likes. What lies beneath can be
// touched again as soon as they are gone, however they go.
class QmUIToolCtrl : public BaseCtrl {
 public:
  static Ref<QmUIToolCtrl> Instance();

  template<class Page>
  void Register() {
    makers_[Page::kPath] = [](const Take& take) {
      Make<Page>([&](Owned<Page> made) { take(std::move(made)); });
    };
  }

  bool HasPage(const std::string& path) const { return makers_.contains(path); }
  std::vector<std::string> GetPaths() const;

  // None, with a word in the log, when there is no such page. `args` reach its `OnOpen`.
  Ref<BasePage> OpenPage(const std::string& path, Callback<> onClose = {}, const Payload& args = {});
  // Where the player's cash leads: to the cards, or to what is missing before there has been enough for one.
  Ref<BasePage> OpenRedeem();
  Ref<BasePage> OpenPpCardRedeem();
  Ref<BasePage> OpenGiftCardRedeem();
  // Offers cash, to which `source` has led: the statistics name it. An amount below 0 is drawn.
  void OpenGiftCardReward(const std::string& source, double amount = -1);
  void OpenTestInterstitialAd(Callback<> onClose);

  void AddListener() override;
  void OnDispose() override;

 private:
  using Take = std::function<void(Owned<BasePage>)>;
  struct Entry {
    Owned<BasePage> page;
    Callback<> onClose;
  };

  void OnCloseAllPages();
  void OnUIClose(const Ref<BaseUI>& closed);
  void RefreshBannerAd();

  std::map<std::string, std::function<void(const Take&)>> makers_;
  std::vector<Entry> open_;  // the one in front last
};

}  // namespace velomir
