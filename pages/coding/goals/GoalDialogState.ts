import type { Goal } from "#shared/service/code/sessions.ts"
import type { EnteredGoal } from "./keptGoals.ts"

export interface GoalValues {
  readonly objective: string
  readonly tokenBudget: number | null
  readonly costBudgetUsd: number | null
}

export interface GoalStart {
  readonly values: GoalValues
  /** The goal was not set: the values go back to where they came from. */
  readonly restore: () => void
  readonly onStarted?: (() => void) | undefined
  /** What was entered the last time. */
  readonly entered?: EnteredGoal | undefined
}

export interface GoalDialogState {
  readonly mode:
    | { readonly kind: "new" }
    | { readonly kind: "edit" }
    | { readonly kind: "replace"; readonly currentObjective: string }
  readonly initialValues: GoalValues
  /** The goal that the dialog was opened against. */
  readonly expected: Goal | undefined
  readonly onCanceled?: (() => void) | undefined
  readonly onStarted?: (() => void) | undefined
  readonly entered?: EnteredGoal | undefined
}
