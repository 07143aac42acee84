export { GoalDialog } from "./GoalDialog.tsx"
export { SessionGoalBar } from "./SessionGoalBar.tsx"
export {
  useSessionGoalControls,
  type GoalDialogState,
  type GoalValues,
  SessionGoalProvider
} from "./SessionGoalProvider.tsx"
export { SESSION_GOAL_OBJECTIVE_MAX_LENGTH } from "./goalActions.ts"
export { isObjectiveRefused } from "./goalFailures.ts"
export { keptGoals, type EnteredGoal } from "./keptGoals.ts"
