/*
 * Builds the two requests that set a goal from the dialog's values and the goal the user saw. Both
 * share one mutation, so `isSaving` covers either.
 */
import type { Goal } from "#shared/service/code/sessions.ts"
import { costBudgetChange } from "./goalBudgets.ts"
import { useSetSessionGoal } from "./goalChanges.ts"
import type { GoalValues } from "./GoalDialogState.ts"

/** Gives a session another goal, or changes the one that it has. Both reject when it is not as expected. */
export function useSaveGoal(sessionId: string) {
  const { isPending, mutateAsync } = useSetSessionGoal()
  return {
    isSaving: isPending,
    // The cost budget is sent only when there is one, as a replacement starts from none.
    replace: (values: GoalValues, expected: Goal | undefined) =>
      mutateAsync({
        sessionId,
        replace: true,
        ...(expected && { expectedGoalId: expected.goalId }),
        objective: values.objective,
        tokenBudget: values.tokenBudget,
        ...costBudgetChange(values.costBudgetUsd, null)
      }),
    // Here the revision counts too. Emptying a cost budget of 5 sends null, while leaving it at 5
    // sends nothing of it.
    change: (values: GoalValues, expected: Goal) =>
      mutateAsync({
        sessionId,
        expectedGoalId: expected.goalId,
        expectedRevision: expected.revision,
        objective: values.objective,
        tokenBudget: values.tokenBudget,
        ...costBudgetChange(values.costBudgetUsd, expected.costBudgetUsd ?? null)
      })
  }
}
