import { expect, it, onTestFinished, vi } from "vitest"
import { resumeAfterExits } from "./resumeOwedReplies.ts"

it("goes on once the runtime is back, but not for ever when it keeps ending", async () => {
  vi.useFakeTimers({ toFake: ["Date"] })
  onTestFinished(() => void vi.useRealTimers())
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
  const end = async (processId?: number): Promise<number> => {
    listeners[0]!(processId)
    await new Promise(setImmediate)
    return opened.length
  }
  expect(await end()).toBe(0)
  expect([await end(1), await end(2), await end(3), await end(4)]).toEqual([1, 2, 3, 3])
  vi.setSystemTime(Date.now() + 3_600_000)
  expect(await end(5)).toBe(4)
})
