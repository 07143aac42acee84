export { loadTaskExecutionsPage } from "./loadTaskExecutionsPage.ts"

export { taskExecutionsRead, taskRead } from "./reads.ts"
export {
  TaskDetailsSkeleton,
  TaskInstructionsSkeleton,
  TaskRunsSkeleton,
  TasksListSkeleton
} from "./taskSkeletons.tsx"
