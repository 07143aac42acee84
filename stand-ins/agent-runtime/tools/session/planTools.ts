/*
 * Lets an agent keep a plan, a goal and repeating loops. The goal and the loops belong to the turn
 * and are changed only in `run`, since a use can still be refused after `prepare`. The plan has no
 * store here.
 */
import type { Tool } from "../Tool.ts"

export interface Todo {
  readonly content: string
  readonly status: "pending" | "in_progress" | "completed" | "cancelled"
}

/** The plan as the user sees it. Each call brings all of it. */
export const writeTodos: Tool<{ readonly todos: readonly Todo[] }, void> = {
  name: "todo_write",
  kind: "todo",
  prepare: () => ({
    access: { kind: "none" },
    display: { summary: "Write the plan" },
    run: () => ({ value: undefined })
  })
}

export const createGoal: Tool<{ readonly objective: string }, void> = {
  name: "oska.create_goal",
  kind: "goal",
  prepare: ({ objective }, { turn }) => ({
    access: { kind: "none" },
    display: { summary: `Set the goal “${objective}”` },
    run: () => ({ value: turn.goal.set(objective) })
  })
}

export const completeGoal: Tool<{ readonly status: "completed" }, void> = {
  name: "oska.update_goal",
  kind: "goal",
  // The input is ignored, as its type leaves "completed" as the only status.
  prepare: (_, { turn }) => ({
    access: { kind: "none" },
    display: { summary: "Mark the goal as reached" },
    run: () => ({ value: turn.goal.complete() })
  })
}

/** Gives the id of the loop. */
export const scheduleLoop: Tool<
  { readonly prompt: string; readonly interval_seconds: number },
  string
> = {
  name: "cron.schedule",
  kind: "loop",
  prepare: ({ prompt, interval_seconds: intervalSeconds }, { turn }) => ({
    access: { kind: "none" },
    display: { summary: `Schedule “${prompt}”` },
    run() {
      const { id } = turn.loops.add({ prompt, intervalSeconds })
      // The id stands in the text too, where it can be picked up and handed to "cron.cancel" as
      // `loop_id`.
      return { value: id, outputText: `The loop ${id} runs every ${intervalSeconds} seconds.` }
    }
  })
}

export const cancelLoop: Tool<{ readonly loop_id: string }, void> = {
  name: "cron.cancel",
  kind: "loop",
  prepare: ({ loop_id: loopId }, { turn }) => ({
    access: { kind: "none" },
    display: { summary: "Cancel a loop" },
    run: () => ({ value: turn.loops.remove(loopId) })
  })
}
