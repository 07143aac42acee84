/*
 * Checks that the exit of a process makes owed sessions open again, and that exits during a run
 * share one further run. The faked list keeps naming the same single session, so the number of
 * openings is the number of runs.
 */
import { expect, it } from "vitest"
import { resumeAfterExits } from "./resumeOwedReplies.ts"

it("goes on once the runtime is back, however many processes have ended meanwhile", async () => {
  const opened: string[] = []
  const items = [{ id: "cut off", formerIds: [] }]
  const listeners: ((processId?: number) => void)[] = []
  resumeAfterExits({
    connectionPool: { onProcessExit: (listener: () => void) => listeners.push(listener) },
    catalogueConnection: async () => ({ requestParsed: async () => ({ items }) }),
    leases: { ready: Promise.resolve() },
    isClosed: () => false,
    attachedSessions: {
      require: async (id: string) => {
        opened.push(id)
        return { state: { session: {} } }
      }
    }
  } as unknown as Parameters<typeof resumeAfterExits>[0])
  const end = async (...processIds: readonly (number | undefined)[]): Promise<number> => {
    for (const processId of processIds) listeners[0]!(processId)
    // Promise callbacks run out before setImmediate fires, and nothing faked here needs longer.
    await new Promise(setImmediate)
    return opened.length
  }
  // One that never came up has cut nothing off.
  expect(await end(undefined)).toBe(0)
  expect(await end(1)).toBe(1)
  // One run for the first of them, and one for all others.
  expect(await end(2, 3, 4, 5)).toBe(3)
})
