/*
 * Sets, pauses, resumes and clears a session's goal, keeps its loops, and stops its subagents. The
 * goal is part of the state that `turns` holds, while loops are stored with the session itself.
 * Goal requests run under an idempotency key and are refused when the goal is no longer the one
 * the caller knows. Loop requests use no such key and go by the loop's id.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { Goal, Loop, LoopSchedule } from "#shared/service/code/sessions.ts"
import type { Handlers } from "../codeRouter.ts"
import type { Coding } from "../Coding.ts"
import { conflict, refusal } from "../refuse.ts"
import { nextTimeOf } from "../turns/nextTimeOf.ts"

type SessionWork = Pick<
  Handlers<"sessions">,
  | "setGoal"
  | "clearGoal"
  | "pauseGoal"
  | "resumeGoal"
  | "createLoop"
  | "updateLoop"
  | "deleteLoop"
  | "stopSubagents"
>

export function sessionWork({ now, sessions, turns }: Coding): SessionWork {
  const findGoal = (sessionId: string, expectedGoalId: string): Goal => {
    const { goal } = turns.stateOf(sessionId)
    // Without a goal the left side is undefined, so that case ends in the conflict too.
    if (goal?.goalId === expectedGoalId) return goal
    throw conflict("The goal has changed meanwhile.")
  }

  const findLoop = (sessionId: string, loopId: string): Loop => {
    const loop = sessions.find(sessionId).loops.find(({ id }) => id === loopId)
    if (loop) return loop
    throw refusal("NOT_FOUND", "loop_not_found", "The session has no such loop.")
  }
  const keepLoop = (
    sessionId: string,
    id: string,
    { prompt, intervalSeconds, cron }: LoopSchedule & Pick<Loop, "prompt">
  ) => {
    const { loops } = turns.findToChange(sessionId)
    if (!prompt.trim()) {
      throw new TRPCError({ code: "BAD_REQUEST", message: "A loop needs something to say." })
    }
    // Worked out from the present moment at each update, even if only the prompt is new.
    const nextFireAt = nextTimeOf({ intervalSeconds, cron }, now())
    const loop: Loop = { id, prompt, intervalSeconds, cron, nextFireAt }
    // A known id keeps its place in the list: updating b in a, b, c gives a, b, c with a new b.
    // Another id goes to the end.
    const isKnown = loops.some((other) => other.id === id)
    sessions.change(sessionId, {
      loops: isKnown ? loops.map((other) => (other.id === id ? loop : other)) : [...loops, loop]
    })
    return { loop }
  }

  return {
    setGoal(wanted) {
      const { sessionId, objective, tokenBudget, replace, idempotencyKey } = wanted
      turns.findToChange(sessionId)
      return sessions.once(`${sessionId}/${idempotencyKey}`, () => {
        const { goal: before } = turns.stateOf(sessionId)
        // An expectation left out is compared with the present value itself and so holds. If "g1"
        // is expected and there is no goal, it fails.
        const isExpected =
          (wanted.expectedGoalId ?? before?.goalId) === before?.goalId &&
          (wanted.expectedRevision ?? before?.revision) === before?.revision
        if (!isExpected) throw conflict("The goal has changed meanwhile.")
        const kept = replace ? undefined : before
        // Left out, the budget stays: 5 remains 5, unless `replace` has dropped the former goal.
        // Any other value, null included, is taken as given.
        const costBudgetUsd =
          wanted.costBudgetUsd === undefined ? kept?.costBudgetUsd : wanted.costBudgetUsd
        return { goal: turns.pursue(sessionId, { objective, tokenBudget, costBudgetUsd }, kept) }
      })
    },
    clearGoal({ sessionId, expectedGoalId, idempotencyKey }) {
      // A repeated request gets its kept answer here. Otherwise it would find the goal gone and
      // end in a conflict.
      sessions.once(`${sessionId}/${idempotencyKey}`, () => {
        findGoal(sessionId, expectedGoalId)
        turns.changeState(sessionId, ({ goal: _goal, ...state }) => state)
      })
    },
    pauseGoal: ({ sessionId, expectedGoalId, idempotencyKey }) =>
      sessions.once(`${sessionId}/${idempotencyKey}`, () => {
        const found = findGoal(sessionId, expectedGoalId)
        // The new revision makes a later `setGoal` fail if it still expects the one from before
        // the pause.
        const goal: Goal = { ...found, status: "paused", revision: randomUUID() }
        turns.changeState(sessionId, (state) => ({ ...state, goal }))
        return { goal }
      }),
    resumeGoal: ({ sessionId, expectedGoalId, idempotencyKey }) =>
      sessions.once(`${sessionId}/${idempotencyKey}`, () => {
        const goal = findGoal(sessionId, expectedGoalId)
        return { goal: turns.pursue(sessionId, goal, goal) }
      }),
    createLoop: ({ sessionId, ...loop }) => keepLoop(sessionId, randomUUID(), loop),
    updateLoop({ sessionId, loopId, ...loop }) {
      // Refuses an unknown id, which `keepLoop` would otherwise add as a new loop.
      findLoop(sessionId, loopId)
      return keepLoop(sessionId, loopId, loop)
    },
    deleteLoop({ sessionId, loopId }) {
      const loop = findLoop(sessionId, loopId)
      const { loops } = sessions.find(sessionId)
      sessions.change(sessionId, { loops: loops.filter(({ id }) => id !== loopId) })
      return { loop }
    },
    stopSubagents: ({ sessionId }) => turns.stopHelpers(sessionId)
  }
}
