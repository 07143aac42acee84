export { GoalDialog } from "./GoalDialog.tsx"
export { SessionGoalBar } from "./SessionGoalBar.tsx"
export {
  useSessionGoalControls,
  type GoalDialogState,
  type GoalValues,
  SessionGoalProvider
} from "./SessionGoalProvider.tsx"
export { keptGoals, type EnteredGoal } from "./keptGoals.ts"
