import { randomUUID } from "node:crypto"
import type { AppServerGoal } from "#shared/desktop/agent-runtime/sessions.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { LiveSession } from "./LiveSession.ts"
import type { RunningTurn } from "./turns/RunningTurn.ts"

/** Turns without a word from the user, after which the agent seems to get nowhere. */
const MAX_TURNS_ALONE = 5
const MAX_OBJECTIVE_LENGTH = 4000
/** What a thousand tokens cost, in dollars. */
const PRICE = 0.01

export interface GoalChange {
  readonly objective?: string | undefined
  readonly tokenBudget?: number | null | undefined
  readonly costBudgetUsd?: number | null | undefined
  readonly status?: "active" | "paused" | undefined
}

export function setGoal(session: LiveSession, change: GoalChange, isNew = true): AppServerGoal {
  const old = isNew ? undefined : session.record.goal
  const objective = change.objective?.trim() ?? old?.objective ?? ""
  if (objective === "" || objective.length > MAX_OBJECTIVE_LENGTH) {
    const message = `A goal has 1 to ${MAX_OBJECTIVE_LENGTH} characters`
    const issues = [{ path: ["objective"], message }]
    throw new RequestFailed("invalid_params", message, { issues, errorCount: 1 })
  }
  // What the turn has done before was for something else.
  if (!old) session.turn?.takeUncounted()
  const goal: AppServerGoal = {
    goalId: old?.goalId ?? randomUUID(),
    revision: randomUUID(),
    objective,
    tokenBudget: change.tokenBudget === undefined ? (old?.tokenBudget ?? null) : change.tokenBudget,
    costBudgetUsd:
      change.costBudgetUsd === undefined ? (old?.costBudgetUsd ?? null) : change.costBudgetUsd,
    status: change.status ?? "active",
    tokensUsed: old?.tokensUsed ?? 0,
    timeUsedSeconds: old?.timeUsedSeconds ?? 0,
    ...(old?.cost && { cost: old.cost }),
    endedByAgent: false
  }
  session.change({ goal })
  const event = old && change.status ? (change.status === "paused" ? "paused" : "resumed") : "set"
  tell(session, goal, event)
  return goal
}

/** The agent says that it is done. */
export function completeGoal(session: LiveSession): void {
  const { goal } = session.record
  if (goal?.status !== "active") return
  const counted = session.turn ? countWork(goal, session.turn) : goal
  const complete = {
    ...counted,
    // Who is just changing the goal must hear that it is reached.
    revision: randomUUID(),
    status: "complete" as const,
    endedByAgent: true
  }
  session.change({ goal: complete })
  tell(session, complete, "completed")
}

/** Begins another turn for a goal that is not met, as long as its budgets last. */
export function continueGoal(session: LiveSession): void {
  const { goal } = session.record
  if (goal?.status !== "active") return
  const isSpent = isBudgetSpent(goal)
  if (isSpent || session.turnsAlone >= MAX_TURNS_ALONE) {
    const paused = { ...goal, status: "paused" as const }
    session.change({ goal: paused })
    tell(session, paused, isSpent ? "budget_reached" : "paused")
    return
  }
  const { lastTurnId } = session
  session.beginTurn({
    type: "notice",
    message: eventTexts.continued,
    detail: { kind: "goal", goalId: goal.goalId, turnId: lastTurnId, event: "continued" }
  })
}

/** Whether the turn still works for what the session is to reach, and may. */
export function isGoalOpen({ session, prompt }: RunningTurn): boolean {
  const { goal } = session.record
  return goal?.status === "active" && goal.objective === prompt.text && !isBudgetSpent(goal)
}

const isBudgetSpent = ({ tokensUsed, tokenBudget, cost, costBudgetUsd }: AppServerGoal): boolean =>
  tokensUsed >= (tokenBudget ?? Infinity) || (cost?.amountUsd ?? 0) >= (costBudgetUsd ?? Infinity)

/** Tells what the goal costs while the agent is at it. Once a second is enough: each time is stored. */
export function tellWork(turn: RunningTurn): void {
  const { goal } = turn.session.record
  if (goal?.status !== "active" || !turn.hasUncountedTime) return
  turn.session.change({ goal: countWork(goal, turn) })
}

/** The goal with what the turn has cost since it was last counted. */
export function countWork(goal: AppServerGoal, turn: RunningTurn): AppServerGoal {
  const { tokens, seconds } = turn.takeUncounted()
  const tokensUsed = goal.tokensUsed + tokens
  const amountUsd = (tokensUsed / 1000) * PRICE
  const model = turn.session.describeRuntime().config.activeModel.alias
  return {
    ...goal,
    tokensUsed,
    timeUsedSeconds: goal.timeUsedSeconds + seconds,
    cost: { amountUsd, models: [{ model, amountUsd }] }
  }
}

const eventTexts = {
  set: "A goal was set",
  continued: "The agent goes on with the goal",
  paused: "The goal is paused",
  resumed: "The goal goes on",
  budget_reached: "The goal has used its budget",
  completed: "The goal is met"
}

function tell(session: LiveSession, goal: AppServerGoal, event: keyof typeof eventTexts): void {
  session.writer.add<"notice">({
    type: "notice",
    message: eventTexts[event],
    detail: { kind: "goal", goalId: goal.goalId, turnId: session.lastTurnId, event },
    ...(session.turn && { turnId: session.turn.id })
  })
}
