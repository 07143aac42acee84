import type { Goal } from "#shared/service/code/sessions.ts"

/** In characters. The service refuses longer ones. */
export const SESSION_GOAL_OBJECTIVE_MAX_LENGTH = 4000

export type GoalAction = "pause" | "resume" | "edit" | "clear"

/** Whether the agent still has something to reach, also while it rests. */
export const isUnfinishedGoal = (goal: Pick<Goal, "status"> | undefined): boolean =>
  goal !== undefined && goal.status !== "complete"

/** What can be done with a goal, in the order of the menu. */
export function goalActions(status: Goal["status"]): readonly GoalAction[] {
  if (status === "complete") return ["clear"]
  return [status === "active" ? "pause" : "resume", "edit", "clear"]
}

interface GoalControls {
  readonly pause: () => void
  readonly resume: () => void
  readonly openEdit: () => void
  readonly confirmClear: () => void
}

export interface GoalActionItem {
  readonly action: GoalAction
  readonly label: string
  readonly run: () => void
}

/** The menu of a goal. `t` translates the texts of "Code". */
export function goalActionItems(
  t: (key: `session.goal.actions.${GoalAction}`) => string,
  status: Goal["status"],
  { pause, resume, openEdit, confirmClear }: GoalControls
): readonly GoalActionItem[] {
  const run = { pause, resume, edit: openEdit, clear: confirmClear }
  return goalActions(status).map((action) => ({
    action,
    label: t(`session.goal.actions.${action}`),
    run: run[action]
  }))
}
