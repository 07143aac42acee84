export {
  ageStepOf,
  calendarDaysBack,
  formatAge,
  formatAgePhrase,
  formatWhen,
  type DatesCopy
} from "./ages/ages.ts"
export { formatsOf, type TimeStyle } from "./ages/formatsOf.ts"
export { useDatesCopy } from "./ages/useDatesCopy.ts"
export { parseScheduledTaskCron } from "./parseScheduledTaskCron.ts"
export {
  formatMoment,
  routineDescription,
  routineWhen,
  toRoutineFilter,
  toRoutines,
  triggerEventText,
  type Routine,
  type RoutineFilter,
  type RoutineWhen
} from "./routines/routineWords.ts"
export { scheduleText } from "./routines/scheduleText.ts"
export { useRoutinesCopy, type RoutinesCopy } from "./routines/useRoutinesCopy.ts"
export { getTaskPath, TASKS_PATH } from "./taskPaths.ts"
export { useScheduleLabel } from "./useScheduleLabel.ts"
