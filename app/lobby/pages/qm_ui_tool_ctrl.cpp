#include "app/lobby/pages/qm_ui_tool_ctrl.h"

#include <algorithm>

#include "app/base/events/cash.h"
#include "app/base/events/pages.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/promises.h"
#include "engine/base/disposed.h"
#include "framework/core/module_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

Ref<QmUIToolCtrl> QmUIToolCtrl::Instance() {
  return Find<QmUIToolCtrl>();
}

void QmUIToolCtrl::AddListener() {
  Listen(UICtrlMsg::UpdateUI_CloseAllQmPage, &QmUIToolCtrl::OnCloseAllPages);
  Listen(AppMsg::UIEvent_UIClose, &QmUIToolCtrl::OnUIClose);
}

void QmUIToolCtrl::OnDispose() {
  for (const Entry& entry : open_) entry.page->CloseAtOnce();
  open_.clear();
}

std::vector<std::string> QmUIToolCtrl::GetPaths() const {
  std::vector<std::string> paths;
  for (const auto& [path, maker] : makers_) paths.push_back(path);
  return paths;
}

Ref<BasePage> QmUIToolCtrl::OpenPage(const std::string& path, Callback<> onClose, const Payload& args) {
  if (!UIMgr::HasInstance()) {
    LogUtil::LogError("qm Canvas not init, please init qm Canvas");
    return nullptr;
  }
  if (path.empty()) {
    LogUtil::LogError("prefabPath is empty");
    return nullptr;
  }
  const auto maker = makers_.find(path);
  if (maker == makers_.end()) {
    LogUtil::LogError("prefab load fail {}", path);
    return nullptr;
  }
  maker->second([&](Owned<BasePage> page) { open_.push_back({std::move(page), std::move(onClose)}); });
  const Ref<BasePage> page = open_.back().page;
  page->Open(args);
  Raise(UICtrlMsg::UpdateUI_ShowOneQmPage);
  RefreshBannerAd();
  return page;
}

Ref<BasePage> QmUIToolCtrl::OpenRedeem() {
  bool& isOpen = PreferencesMgr::Instance()->openRedeem;
  if (CreditService::Instance()->GetPP() >= CommonDataHelper::GetLeastCash()) isOpen = true;
  return isOpen ? OpenPpCardRedeem() : OpenGiftCardRedeem();
}

Ref<BasePage> QmUIToolCtrl::OpenPpCardRedeem() {
  return OpenPage(QmPrefabPathConst::QmPrefabPpCardPpCardRedeemPrefab);
}

Ref<BasePage> QmUIToolCtrl::OpenGiftCardRedeem() {
  return OpenPage(QmPrefabPathConst::QmPrefabGpCardGiftCardRedeemPrefab);
}

void QmUIToolCtrl::OpenGiftCardReward(const std::string& source, double amount) {
  const bool isFixed = amount >= 0;
  Raise(UICtrlMsg_Logic::PPCardUI_Open,
        Promises::Make(
            {.isCash = isFixed, .amount = isFixed ? amount : 0, .from = source, .source = RoundOffer::cash}));
}

void QmUIToolCtrl::OpenTestInterstitialAd(Callback<> onClose) {
  OpenPage(QmPrefabPathConst::QmPrefabAdsTestInterstitialAdPrefab, std::move(onClose));
}

void QmUIToolCtrl::OnUIClose(const Ref<BaseUI>& closed) {
  const auto entry = std::ranges::find_if(open_, [&](const Entry& one) { return closed == one.page.get(); });
  if (entry == open_.end()) return;
  const Callback<> onClose = std::move(entry->onClose);
  Disposed::Add(std::move(entry->page));
  open_.erase(entry);
  Raise(UICtrlMsg::UpdateUI_closeOneQmPage);
  onClose();
  RefreshBannerAd();
}

void QmUIToolCtrl::OnCloseAllPages() {
  std::vector<Ref<BasePage>> pages;
  for (const Entry& entry : open_) pages.push_back(entry.page);
  for (const Ref<BasePage>& page : pages) {
    if (page) page->CloseAtOnce();
  }
}

void QmUIToolCtrl::RefreshBannerAd() {
  if (open_.empty() || !open_.back().page->isShowBannerAd) ChannelMgr::Instance()->HideBannerAd();
}

}  // namespace velomir
