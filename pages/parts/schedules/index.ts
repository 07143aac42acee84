export { parseScheduledTaskCron } from "./parseScheduledTaskCron.ts"
export { getTaskPath, TASKS_PATH } from "./taskPaths.ts"
export { useScheduleLabel } from "./useScheduleLabel.ts"
