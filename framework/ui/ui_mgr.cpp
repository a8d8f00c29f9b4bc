#include "framework/ui/ui_mgr.h"

#include <algorithm>

#include "engine/base/guard.h"
#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "engine/scene/renderers.h"
#include "engine/scene/world.h"
#include "engine/time/time.h"
#include "engine/time/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "framework/core/app_obj_const.h"
#include "framework/core/dispatcher.h"
#include "framework/platform/profiler_sampler.h"
#include "framework/res/res_mgr.h"
#include "framework/ui/camera_mgr.h"

namespace velomir {
namespace {

constexpr const char* AllUILayer[] = {"Bottom",    "Normal", "Top",     "Highest", "Canvas",
                                      "Animation", "Tips",   "Loading", "System"};

void Erase(std::vector<Ref<BaseUI>>& list, const BaseUI& ui) {
  std::erase_if(list, [&](const Ref<BaseUI>& entry) { return !entry || entry == &ui; });
}

bool Contains(const std::vector<Ref<BaseUI>>& list, const BaseUI& ui) {
  return std::any_of(list.begin(), list.end(), [&](const Ref<BaseUI>& entry) { return entry == &ui; });
}

}  // namespace

void UIMgr::RegisterCommonPackage(const std::string& packageName) {
  if (std::find(commonPackages_.begin(), commonPackages_.end(), packageName) == commonPackages_.end()) {
    commonPackages_.push_back(packageName);
  }
}

void UIMgr::RegisterFont(const std::string& defaultFontName, const std::vector<std::string>& otherFontNames) {
  const auto add = [](const std::string& name, const std::string& fontName) {
    const auto font = ResMgr::Loader().GetCache<Ref<Font>>("DynamicFont/" + fontName);
    if (font) Font::Register(name, *font);
  };
  add("", defaultFontName);
  add(defaultFontName, defaultFontName);
  for (const std::string& name : otherFontNames) add(name, name);
}

void UIMgr::Init() {
  LogUtil::Log("[UIMgr]InitUIMgr");
  SceneObject* root = SceneObject::Create(AppObjConst::UIGoName);
  PersistUtil::SetDontDestroyOnLoad(*root);
  AppObjConst::Get().UIGo = root;
  stage_.reset(new UiStage);
  PointerSystem::Get().AddFrontPicker(stage_.get());
  auto& inWorld = root->Add<CustomRenderer>();
  inWorld.sortingOrder = kOrderInWorld;
  inWorld.draw = [this](Painter& painter, const Affine&, Color) {
    stage_->Draw(painter, 0, CountLayersInWorld());
  };
  Engine::Get().onDraw.Add({this, &UIMgr::Draw});
  Listen(AppMsg::KeyCode_Escape, &UIMgr::OnBackKey);
  for (int i = 0; i < static_cast<int>(std::size(AllUILayer)); ++i) {
    layers_.push_back(&stage_->AddLayer(AllUILayer[i], i));
  }
  for (const std::string& package : commonPackages_) UiItems::LoadPackage(package);
}

void UIMgr::Draw(Painter& painter) {
  stage_->Draw(painter, CountLayersInWorld());
}

// The lowest one, and all up to that of the top bar while nothing lies between, nor fades there.
int UIMgr::CountLayersInWorld() const {
  const bool isWorldOpen = closeWorldRaycastRefCount_ <= 0 && closingUIs_.empty() && GetLight() == 1;
  return 1 + static_cast<int>(isWorldOpen ? UILayerType::Top : UILayerType::Bottom);
}

void UIMgr::OnDestroyed() {
  if (auto& root = AppObjConst::Get().UIGo) root->Destroy();
}

void UIMgr::OnUpdate() {
  if (!stage_) return;  // made by a new start, which hasn't come to `Init` yet
  stage_->Fit();
  CloseWhatIsGone();
  const List open = existDynamicUIs_;
  const bool isSecond = Time::Get().realNow - refreshedAt_ >= 1;  // at once after a time in the background
  if (isSecond) refreshedAt_ = Time::Get().realNow;
  for (auto ui = open.rbegin(); ui != open.rend(); ++ui) {
    const auto isThere = [&] { return *ui && IsOpen(**ui) && (*ui)->baseUI; };
    if (isThere() && (*ui)->uiInfo.isTickUpdate) Guarded((*ui)->uiName, [&] { (*ui)->Update(); });
    if (!isSecond || !isThere()) continue;
    const LogUtil::Quiet quiet;  // it has said it when it opened
    Guarded((*ui)->uiName, [&] { (*ui)->Refresh(); });
  }
}

void UIMgr::OnLateUpdate() {
  ClearAway();
  LetGrow();
  darkness_.Share();
}

// Somebody may have taken a screen's component away. Its mask has to go all the same.
void UIMgr::CloseWhatIsGone() {
  for (const auto& ui : List(existDynamicUIs_)) {
    if (ui && !ui->baseUI) CloseUI(*ui, true);
  }
}

// What closes leaves at the end of the frame, or once the answer is there that the game waits for: so what
// comes of it is in sight as it goes. What follows may ask the server, too, and it stays dark until then.
void UIMgr::ClearAway() {
  const auto isSeen = [](const Ref<BaseUI>& ui) { return ui && ui->baseUI && ui->baseUI->IsVisible(); };
  if (std::ranges::none_of(closingUIs_, isSeen)) {
    for (const Callback<>& next : std::exchange(next_, {})) Guarded("UIMgr", next);
  }
  if (IsWaiting()) return;
  for (const auto& ui : List(closingUIs_)) {
    if (!ui || ui->leaving_) continue;
    refreshedAt_ = -1;  // what it has changed is to be seen beneath it
    isSeen(ui) && ui->uiInfo.isNeedUIAnimation ? PlayCloseAnimation(*ui) : DestroyUI(*ui);
  }
}

// A screen grows as it comes into sight. Some open behind another one.
void UIMgr::LetGrow() {
  for (const auto& ui : existDynamicUIs_) {
    if (!ui || !ui->baseUI || !ui->baseUI->IsVisible() || !std::exchange(ui->isNew_, false)) continue;
    const bool isPage = ui->uiInfo.IsPage();
    if (isPage || GetFrontDialog() == ui.Get()) darkness_.Receive(*ui->baseUI, isPage);
    if (ui->uiInfo.isNeedUIAnimation) PlayOpenAnimation(*ui);
  }
}

UiComponent& UIMgr::GetLayer(UILayerType layer) const {
  return *layers_.at(static_cast<std::size_t>(layer));
}

// --- Opening

void UIMgr::OpenUI(BaseUI& ui, const Payload& args) {
  if (ui.uiInfo.assetName.empty()) {
    LogUtil::LogError("[UIMgr]Create {} {}/{} UI Name Is Null", TypeName(typeid(ui)), ui.uiInfo.packageName,
                      ui.uiInfo.assetName);
    return;
  }
  // Opened twice, or while it is on its way out, it starts afresh.
  CloseUI(ui, true);
  DestroyUI(ui);
  if (IsOpen(ui)) return;  // whoever heard of its end has opened it again
  const ProfilerSampler sample("Open " + ui.uiName);
  CreateUI(ui);
  ui.isClose = false;
  ui.isNew_ = true;
  existDynamicUIs_.push_back(&ui);
  const BaseUI* now = GetNowBaseUI();
  const bool isAgain =
      now && now->uiInfo.packageName == ui.uiInfo.packageName && now->uiInfo.assetName == ui.uiInfo.assetName;
  if (ui.uiInfo.layerType == UILayerType::Normal && !isAgain) normalUIRecord_.push_back(&ui);
  ui.openedInFrame_ = Time::Get().frame;
  const Ref<BaseUI> opened = &ui;
  const Ref<UiComponent> component = ui.baseUI;
  // Each of them may close the screen, or open it anew.
  const bool isWell = Guarded(ui.uiName + ".Open", [&] {
    ui.OnBind();
    if (component) ui.OnOpenBefore(args);
    if (component) ui.AddListener();
    if (component) ui.OnOpen(args);
    if (component) ui.Refresh();
    if (component) ui.Ask();
  });
  if (!opened || !component || !IsOpen(ui)) return;
  if (!isWell) return CloseUI(ui, true);
  Raise(AppMsg::UIEvent_UIOpen, opened);
}

void UIMgr::CreateUI(BaseUI& ui) {
  const UIInfo& info = ui.uiInfo;
  Owned<UiComponent> component = UiItems::Create("ui://" + info.packageName + "/" + info.assetName);
  UiComponent& layer = GetLayer(info.layerType);
  if (info.isNeedUIMask) {
    ui.uiMask = &darkness_.Add(layer, info.uiMaskCustomColor);
    if (info.isNeedUIMaskCloseUIEvent) ui.uiMask->onClick.Add({&ui, &BaseUI::CtrlCloseUI});
    // A page that comes with a dialog over it is dark from the first: it would only flash.
    const auto isNewPage = [](const auto& ui) { return ui && ui->isNew_ && ui->uiInfo.IsPage(); };
    if (std::ranges::any_of(existDynamicUIs_, isNewPage)) ui.uiMask->Fade(1)->Complete();
  }
  ui.baseUI = &stage_->Show(std::move(component), layer);
  if (info.isDeafAtFirst) ui.baseUI->SetTouch(Touch::Deaf);
  if (!info.isClosetWorldRaycast) return;
  SetWorldRaycasterEnabled(false);
  UiInput::BlurAll();
}

void UIMgr::PlayOpenAnimation(BaseUI& ui) {
  UiComponent* component = ui.baseUI.Get();
  Tween::To(component, uiAnimEffectScale, 1.f, kAnimationTime,
            [component](float s) { component->SetScale(s); })
      ->SetEase(Ease::BackOut)
      ->SetRealTime()
      ->OnComplete({&ui, [&ui, component] {
                      if (ui.uiInfo.isDeafAtFirst) component->SetTouch(Touch::Normal);
                      ui.OnOpenUIAnimEnd();
                    }});
  component->SetScale(uiAnimEffectScale);
}

// --- Closing

void UIMgr::CloseUI(BaseUI& ui, bool isImmediatelyDispose) {
  if (!IsOpen(ui)) return;
  Erase(existDynamicUIs_, ui);
  if (GetNowBaseUI() == &ui) normalUIRecord_.pop_back();
  closingUIs_.push_back(&ui);
  if (ui.uiInfo.isClosetWorldRaycast) SetWorldRaycasterEnabled(true);
  Guarded(ui.uiName + ".Close", [&] {
    ui.RemoveListener();
    ui.OnClose();
  });
  if (!Contains(closingUIs_, ui)) return;
  if (ui.uiMask) ui.uiMask->SetTouch(Touch::None);  // who taps beside the screen means what lies beneath
  const bool wasSeen = ui.openedInFrame_ != Time::Get().frame;
  if (!ui.baseUI || !wasSeen || isImmediatelyDispose) return DestroyUI(ui);
  Tween::KillAll(ui.baseUI.Get());
  ui.baseUI->SetTouch(Touch::Deaf);
}

void UIMgr::PlayCloseAnimation(BaseUI& ui) {
  UiComponent* component = ui.baseUI.Get();
  ui.leaving_ = Tween::To(component, component->GetScale().x, uiAnimEffectScale, kAnimationTime,
                          [component](float s) { component->SetScale(s); })
                    ->SetEase(Ease::BackIn)
                    ->SetRealTime()
                    ->OnComplete({&ui, [&ui, component] {
                                    component->SetVisible(false);  // `ClearAway` ends it then
                                    Guarded(ui.uiName, [&] { ui.OnCloseUIAnimEnd(); });
                                  }});
}

void UIMgr::DestroyUI(BaseUI& ui) {
  if (!Contains(closingUIs_, ui)) return;  // it was opened again meanwhile
  Erase(closingUIs_, ui);
  ui.isClose = true;
  if (const auto mask = std::exchange(ui.uiMask, nullptr)) mask->Leave();
  if (ui.baseUI) ui.baseUI->Dispose();
  ui.baseUI = nullptr;
  DropHomeless();
  const Ref<BaseUI> closed = &ui;
  Guarded(ui.uiName, [&] { ui.OnDestroy(); });
  Raise(AppMsg::UIEvent_UIClose, closed);
}

void UIMgr::CloseAllUI(bool isImmediatelyDispose) {
  const List open = existDynamicUIs_;
  for (auto ui = open.rbegin(); ui != open.rend(); ++ui) {
    if (*ui) CloseUI(**ui, isImmediatelyDispose);
  }
}

void UIMgr::SwitchSceneCloseAllUI() {
  const List open = existDynamicUIs_;
  for (auto ui = open.rbegin(); ui != open.rend(); ++ui) {
    if (*ui && (*ui)->uiInfo.isSwitchSceneCloseUI) CloseUI(**ui);
  }
}

void UIMgr::DisposeAllUI() {
  next_.clear();
  CloseAllUI(true);
  for (const auto& ui : List(closingUIs_)) {
    if (ui) DestroyUI(*ui);
  }
  for (const auto& layer : layers_) layer->DisposeParts();  // masks that are still fading
  UiItems::UnloadPackages();
}

BaseUI* UIMgr::GetFrontDialog() const {
  BaseUI* front = nullptr;
  for (const auto& ui : existDynamicUIs_) {
    const bool isOver =
        ui && (ui->uiMask || (ui->uiInfo.isClosetWorldRaycast && ui->uiInfo.layerType > UILayerType::Normal));
    const bool isSeen = isOver && ui->baseUI && ui->baseUI->IsShown();
    if (isSeen && (!front || UiStage::IsOver(*ui->baseUI, *front->baseUI))) front = ui.Get();
  }
  return front;
}

bool UIMgr::IsWaiting() const {
  return std::ranges::any_of(existDynamicUIs_, [](const Ref<BaseUI>& ui) { return ui && ui->uiInfo.isWait; });
}

bool UIMgr::IsCovered(const BaseUI& ui) const {
  const auto isOver = [&](const Ref<BaseUI>& other) {
    return other && other->uiInfo.isClosetWorldRaycast && other->uiInfo.layerType <= UILayerType::Canvas &&
           other->baseUI && other->baseUI->IsShown() && UiStage::IsOver(*other->baseUI, *ui.baseUI);
  };
  return std::ranges::any_of(existDynamicUIs_, isOver) || std::ranges::any_of(closingUIs_, isOver);
}

bool UIMgr::IsCovered(UILayerType layer) const {
  const BaseUI* front = GetFrontDialog();
  return front && front->uiInfo.layerType > layer;
}

void UIMgr::OnBackKey() {
  const BaseUI* front = GetFrontDialog();
  UiObject* close = front ? front->GetCloseButton() : nullptr;
  const auto* button = dynamic_cast<UiButton*>(close);
  if (close && close->IsShown() && (!button || button->IsEnabled())) close->onClick(*close);
}

// --- Showing and layers

void UIMgr::DisplayUI(BaseUI& ui, const Payload& args) {
  SetDisplay(ui, true, AppMsg::UIEvent_UIDisplay, [&] { ui.OnDisplay(args); });
}

void UIMgr::HideUI(BaseUI& ui) {
  SetDisplay(ui, false, AppMsg::UIEvent_UIHide, [&] { ui.OnHide(); });
}

void UIMgr::SetDisplay(BaseUI& ui, bool isDisplay, AppMsg event, const std::function<void()>& tell) {
  if (!IsOpen(ui)) return;
  if (ui.baseUI) ui.baseUI->SetVisible(isDisplay);
  if (ui.uiMask) ui.uiMask->SetVisible(isDisplay);
  const Ref<BaseUI> changed = &ui;
  Guarded(ui.uiName, tell);
  Raise(event, changed);
}

bool UIMgr::IsOpen(const BaseUI& ui) const {
  return Contains(existDynamicUIs_, ui);
}

void UIMgr::AskAgain() {
  for (const Ref<BaseUI>& ui : List(existDynamicUIs_)) {
    if (ui) Guarded(ui->uiName + ".Ask", [&] { ui->Ask(); });
  }
}

BaseUI* UIMgr::GetDynamicUI(std::string_view uiName) const {
  for (const auto& ui : existDynamicUIs_) {
    if (ui && ui->uiName == uiName) return ui.Get();
  }
  return nullptr;
}

// The mask first, so that it stays beneath.
void UIMgr::MoveToLayer(BaseUI& ui, UILayerType layer, int index) {
  if (ui.uiMask) ui.uiMask->SetParent(GetLayer(layer), index);
  if (ui.baseUI) ui.baseUI->SetParent(GetLayer(layer), index == 0 && ui.uiMask ? 1 : index);
}

void UIMgr::SetGObjectLayer(UILayerType layer, const std::vector<UiObject*>& objs) {
  for (UiObject* object : objs) {
    // A second move keeps the first home.
    const bool isLifted = std::any_of(homes_.begin(), homes_.end(),
                                      [&](const UIParentInfo& home) { return home.object == object; });
    if (!isLifted) homes_.push_back({object, object->GetParent(), object->GetIndex()});
    object->SetParent(GetLayer(layer));
  }
}

void UIMgr::ResetGObjectLayer(const std::vector<UiObject*>& objs) {
  DropHomeless();
  // The last one first: its place was counted when the others were gone.
  for (int i = static_cast<int>(homes_.size()) - 1; i >= 0; --i) {
    const UIParentInfo home = homes_[i];
    if (std::find(objs.begin(), objs.end(), home.object.Get()) == objs.end()) continue;
    homes_.erase(homes_.begin() + i);
    home.object->SetParent(*home.parent, home.index);
  }
}

void UIMgr::DropHomeless() {
  for (const UIParentInfo& home : homes_) {
    if (home.object && !home.parent) home.object->Dispose();
  }
  std::erase_if(homes_, [](const UIParentInfo& home) { return !home.object; });
}

void UIMgr::SetWorldRaycasterEnabled(bool enabled) {
  closeWorldRaycastRefCount_ += enabled ? -1 : 1;
  CameraMgr::Instance()->SetWorldRaycasterEnabled(closeWorldRaycastRefCount_ <= 0);
}

// --- The way back

BaseUI* UIMgr::GetNowBaseUI() const {
  return normalUIRecord_.empty() ? nullptr : normalUIRecord_.back().Get();
}

BaseUI* UIMgr::GetBeforeBaseUI() const {
  return normalUIRecord_.size() < 2 ? nullptr : normalUIRecord_[normalUIRecord_.size() - 2].Get();
}

void UIMgr::CloseNowNormalUI() {
  BaseUI* now = GetNowBaseUI();
  if (now && now->uiInfo.closeMsg) UICtrlDispatcher::Instance()->Dispatch(now->uiInfo.closeMsg);
}

void UIMgr::OpenBeforeNormalUI() {
  const Ref<BaseUI> before = GetBeforeBaseUI();
  if (!before) return;
  CloseNowNormalUI();
  if (before && before->uiInfo.openMsg) UICtrlDispatcher::Instance()->Dispatch(before->uiInfo.openMsg);
}

}  // namespace velomir
