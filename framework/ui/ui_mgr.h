#pragma once

#include <string>
#include <vector>

#include "engine/input/pointer_system.h"
#include "engine/ui/stage.h"
#include "framework/core/singleton.h"
#include "framework/ui/base_ui.h"

namespace velomir {

// Hosts every screen: its layer, its way in and out, and the way back. Screens may open and close others, and
// themselves, at any moment.
class UIMgr : public Listening<BaseMonoMgr<UIMgr>> {
 public:
  static constexpr float uiAnimEffectScale = 0.3f;
  static constexpr float kAnimationTime = 0.3f;
  // Screens that leave the world open lie in it: what has a higher sorting order there is drawn over them.
  static constexpr int kOrderInWorld = 1000;

  // Packages that are read before the first screen opens.
  void RegisterCommonPackage(const std::string& packageName);
  // Screens know fonts by these names. Texts that ask for none are written in the first.
  void RegisterFont(const std::string& defaultFontName, const std::vector<std::string>& otherFontNames = {});

  void Init() override;
  void DisposeBefore() override { DisposeAllUI(); }
  void OnDestroyed() override;
  void OnUpdate() override;
  void OnLateUpdate() override;

  void OpenUI(BaseUI& ui, const Payload& args);
  void CloseUI(BaseUI& ui, bool isImmediatelyDispose = false);
  void CloseAllUI(bool isImmediatelyDispose = false);
  void SwitchSceneCloseAllUI();
  void DisposeAllUI();
  // Answers may have been lost with the connection.
  void AskAgain();
  // An open screen can be hidden and shown again; what it keeps from being touched stays so.
  void DisplayUI(BaseUI& ui, const Payload& args);
  void HideUI(BaseUI& ui);

  bool IsOpen(const BaseUI& ui) const;
  BaseUI* GetDynamicUI(std::string_view uiName) const;
  bool IsExistUI(std::string_view uiName) const { return GetDynamicUI(uiName) != nullptr; }
  int GetExistDynamicUICount() const { return static_cast<int>(existDynamicUIs_.size()); }

  void SetUILayer(BaseUI& ui, UILayerType layer) { MoveToLayer(ui, layer, -1); }
  // Beneath everything else of that layer.
  void SetUILayerToTop(BaseUI& ui, UILayerType layer) { MoveToLayer(ui, layer, 0); }
  // Lifts parts of screens to a layer, where they stay in place on the display; and puts them back.
  // A screen that ends takes its lifted parts along.
  void SetGObjectLayer(UILayerType layer, const std::vector<UiObject*>& objs);
  void ResetGObjectLayer(const std::vector<UiObject*>& objs);

  // Counts who wants the world not to be touched.
  void SetWorldRaycasterEnabled(bool enabled);
  // Whether anything can be touched at all.
  void EnableEventSystem(bool enable) { PointerSystem::Get().isEnabled = enable; }

  // What lies over everything else and keeps it from being touched; none over the table or the main screen.
  // The phone's back key means its close button.
  BaseUI* GetFrontDialog() const;
  // A screen is on its way out, and what it does when it has gone is still to come.
  bool IsAnyLeaving() const { return !closingUIs_.empty(); }
  // For an answer of the server, which the player has asked for.
  bool IsWaiting() const;
  // Does something for the player once they see it: when no screen is on its way out any more.
  void WhenGone(Callback<> next) { next_.push_back(std::move(next)); }
  bool IsMoreToCome() const { return !next_.empty(); }
  // Another dialog or page lies over it, perhaps on its way out. Notices of the system and what flies to a
  // balance don't count.
  bool IsCovered(const BaseUI& ui) const;
  // A page, a question or a video lies over that whole layer.
  bool IsCovered(UILayerType layer) const;

  // How much of it reaches what lies beneath the dialogs.
  float GetLight() const { return darkness_.GetLight(); }

  // The way back through the screens of the Normal layer.
  BaseUI* GetNowBaseUI() const;
  BaseUI* GetBeforeBaseUI() const;
  void CloseNowNormalUI();
  void OpenBeforeNormalUI();

  UiStage& GetStage() { return *stage_; }
  UiComponent& GetLayer(UILayerType layer) const;

 private:
  // Where a lifted part came from.
  struct UIParentInfo {
    Ref<UiObject> object;
    Ref<UiGroup> parent;
    int index;
  };
  using List = std::vector<Ref<BaseUI>>;

  void Draw(Painter& painter);
  int CountLayersInWorld() const;
  void CloseWhatIsGone();
  void ClearAway();
  void LetGrow();
  void CreateUI(BaseUI& ui);
  void PlayOpenAnimation(BaseUI& ui);
  void PlayCloseAnimation(BaseUI& ui);
  // Ends a screen that is on its way out.
  void DestroyUI(BaseUI& ui);
  void SetDisplay(BaseUI& ui, bool isDisplay, AppMsg event, const std::function<void()>& tell);
  void MoveToLayer(BaseUI& ui, UILayerType layer, int index);
  void DropHomeless();
  void OnBackKey();

  Owned<UiStage> stage_;
  std::vector<Ref<UiComponent>> layers_;
  std::vector<std::string> commonPackages_;
  List existDynamicUIs_;
  List closingUIs_;
  std::vector<Callback<>> next_;  // that waits for them
  List normalUIRecord_;
  std::vector<UIParentInfo> homes_;
  Darkness darkness_;
  int closeWorldRaycastRefCount_ = 0;
  double refreshedAt_ = 0;
};

}  // namespace velomir
