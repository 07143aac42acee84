/*
 * Starts helpers and waits for them. Starting gives a ChildSession back without waiting for its
 * end; its `result` is the promise that the other tool waits on, so a caller can start several and
 * then wait for all at once.
 */
import { ToolFailed, type Tool } from "../Tool.ts"
import type { ChildOrder, ChildResult, ChildSession } from "../TurnHost.ts"

export interface HelperInput {
  readonly agent: string
  readonly task: string
}

/** Gives the helper's session, in which it works on by itself. */
export const startHelper = (run: ChildOrder["run"]): Tool<HelperInput, ChildSession> => ({
  name: "subagent.spawn",
  kind: "subagent",
  prepare(input, { turn }) {
    // Thrown while preparing, so no child has been started yet.
    if (!turn.settings.enable_subagents) {
      throw new ToolFailed("The settings of this machine allow no helpers.")
    }
    return {
      access: { kind: "none" },
      display: { summary: `Start ${input.agent}`, content: input.task },
      run(effect) {
        // `run` is spread last, so an input can't bring its own.
        const child = turn.startChild({ ...input, run })
        effect.describe({ display: { message: input.agent }, childSessionId: child.sessionId })
        return { value: child, output: { response: `${input.agent} has begun.` } }
      }
    }
  }
})

/** Waits until all of them have ended, and gives what they found in the same order. */
export const waitForHelpers = (
  helpers: readonly ChildSession[]
): Tool<object, readonly ChildResult[]> => ({
  name: "oska.wait",
  kind: "wait",
  prepare: () => ({
    access: { kind: "none" },
    display: { summary: "Wait for the helpers" },
    async run() {
      // Promise.all keeps the order of `helpers`, whichever ends first. A single rejected result
      // fails the whole wait.
      const results = await Promise.all(helpers.map(({ result }) => result))
      return { value: results, output: { structured_content: { reason: "finished" } } }
    }
  })
})
