/*
 * Plays the steps of a design on a component's parts. One linear tween runs over the whole
 * duration and hands its time to ShowTime, which begins, shows and ends each step that is due,
 * with the step's own easing. Ending a step can play a sound, start another transition and call a
 * hook, which may stop or restart this one in the middle of the loop.
 */
#include "engine/ui/transition.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/ui/component.h"
#include "engine/ui/services.h"

namespace velomir {

PropertyValue MixValues(const PropertyValue& from, const PropertyValue& to, float progress) {
  // Values of different types have nothing in between, so the end is taken at once.
  if (from.index() != to.index()) return to;
  if (const auto* number = std::get_if<float>(&to))
    return Tween::Mix(std::get<float>(from), *number, progress);
  if (const auto* color = std::get_if<Color>(&to)) return Tween::Mix(std::get<Color>(from), *color, progress);
  return to;
}

// Keeps pointers into the design, which must outlive this and keep its steps in place. The
// duration is the latest end: 0.2 + 0.3 and 0.1 + 0.6 give 0.7.
UiTransition::UiTransition(UiComponent& component, const TransitionDesign& design)
    : component_(component), design_(design) {
  for (const TransitionStep& step : design.steps) {
    Step& added = steps_.emplace_back(Step{.design = &step, .part = component.FindPart(step.part)});
    if (step.part.empty()) added.part = &component;
    for (const auto& change : step.changes) added.to.push_back(change.to);
    duration_ = std::max(duration_, step.at + step.time);
  }
}

void UiTransition::Play(int times, Callback<> onDone) {
  Stop();
  Rewind();
  tween_ = Tween::Start(&component_, duration_, [this](float progress) { ShowTime(progress * duration_); })
               ->SetEase(Ease::Linear)
               ->SetLoops(design_.isLoop ? -1 : times)
               ->OnComplete(std::move(onDone));
  // What stands at the very beginning must be there in the first picture.
  ShowTime(0);
}

void UiTransition::Stop() {
  if (tween_) tween_->Kill();
  tween_ = nullptr;
}

void UiTransition::Rewind() {
  // Ends and hooks stay, so what SetValue and SetHook have changed holds for later plays too.
  for (Step& step : steps_) step.hasBegun = step.isDone = false;
  shown_ = 0;
}

void UiTransition::ShowTime(float time) {
  // Time running backwards means that the tween has begun another loop.
  if (time < shown_) Rewind();
  shown_ = time;
  const Ref<Tween> playing = tween_;
  for (Step& step : steps_) {
    if (step.design->at > time || step.isDone) continue;
    if (!step.hasBegun) Begin(step);
    const float length = step.design->time, past = time - step.design->at;
    // Its own sum of steps may fall a hair short of its length.
    const bool isOver = past >= length - 0.0001f;
    ShowStep(step, isOver ? 1 : Eased(step.design->ease, past / length));
    if (isOver) End(step);
    // A hook may have stopped it or started it anew.
    if (tween_ != playing) return;
  }
}

void UiTransition::Begin(Step& step) {
  step.hasBegun = true;
  step.from.clear();
  for (const auto& change : step.design->changes) {
    // Read when the step begins, not when Play is called, so it starts from what earlier steps
    // have left. Without a part the end stands in, which keeps from as long as to.
    step.from.push_back(change.from ? *change.from : step.part ? step.part->Get(change.property) : change.to);
  }
}

void UiTransition::ShowStep(Step& step, float progress) {
  if (!step.part) return;
  for (std::size_t i = 0; i < step.to.size(); ++i) {
    step.part->Set(step.design->changes[i].property, MixValues(step.from[i], step.to[i], progress));
  }
}

void UiTransition::End(Step& step) {
  // Set before the hook, which may call Play: set afterwards, it would mark the step as done in
  // the new run.
  step.isDone = true;
  if (!step.design->sound.empty()) UiServices::Get().playSound(step.design->sound);
  if (!step.design->play.empty()) {
    if (UiTransition* other = component_.FindTransition(step.design->play)) other->Play();
  }
  // A copy, because the hook may replace itself through SetHook while it runs.
  const Callback<> hook = step.hook;
  hook();
}

UiTransition::Step* UiTransition::FindStep(std::string_view label) {
  const auto found = std::find_if(steps_.begin(), steps_.end(),
                                  [&](const Step& step) { return step.design->label == label; });
  if (found != steps_.end()) return &*found;
  LogUtil::LogError("{}: '{}' has no step labelled '{}'", component_.GetAddress(), GetName(), label);
  return nullptr;
}

void UiTransition::SetHook(std::string_view label, Callback<> hook) {
  if (Step* step = FindStep(label)) step->hook = std::move(hook);
}

void UiTransition::SetValue(std::string_view label, Vec2 position) {
  Step* const step = FindStep(label);
  if (!step || !step->part) return;
  // Designed values don't know what a taller display adds.
  const Vec2 designed = position - step->part->GetShift();
  for (std::size_t i = 0; i < step->to.size(); ++i) {
    if (step->design->changes[i].property == Property::X) step->to[i] = designed.x;
    if (step->design->changes[i].property == Property::Y) step->to[i] = designed.y;
  }
}

void UiTransition::SetValue(std::string_view label, float value) {
  // Gives the same number to every change of the step, whatever its property.
  if (Step* step = FindStep(label)) step->to.assign(step->to.size(), value);
}

}  // namespace velomir
