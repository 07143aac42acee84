export { loadTaskExecutionsPage } from "./loadTaskExecutionsPage.ts"
export {
  cronToHumanReadable,
  type FormatDate,
  type TranslateSchedule
} from "./schedule/cronToHumanReadable.ts"
export { useDateFormat } from "./schedule/useDateFormat.ts"
export { taskExecutionsRead, taskRead } from "./reads.ts"
export {
  TaskDetailsSkeleton,
  TaskInstructionsSkeleton,
  TaskRunsSkeleton,
  TasksListSkeleton
} from "./taskSkeletons.tsx"
