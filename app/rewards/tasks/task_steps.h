#pragma once

#include <string>
#include <vector>

namespace velomir {

struct Entrance;
struct QMTaskVO;

// Each task has steps, claimed one after the other. Those of the day start anew with it.
enum class TaskGroup { daily = 1, achievements = 2 };

// What leads to a task that isn't done at the card table.
const Entrance* FindEntrance(const std::string& task);

// The tasks with a step that isn't claimed and that can be done, by their keys: first what can be claimed,
// all others in the order of the table.
std::vector<std::string> FindOpenTasks(TaskGroup group);
// The step that is next; none when all are claimed.
const QMTaskVO* FindStep(TaskGroup group, const std::string& task);
bool HasClaimableTask(TaskGroup group);

// 0 to 1.
float GetProgress(const QMTaskVO& step);
int GetRecord(const QMTaskVO& step);

}  // namespace velomir
