import type { ServerContext } from "@modelcontextprotocol/server"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { isJsonRpcMessage } from "../calls/jsonRpc.ts"
import { limitConcurrency } from "../limits/limitConcurrency.ts"
import { answerForStoppedFilesLayer } from "./answerForStoppedFilesLayer.ts"
import { withProgress } from "./withProgress.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  { value: null, isMessage: false },
  { value: { jsonrpc: "1.0", method: "ping" }, isMessage: false },
  { value: { jsonrpc: "2.0", method: 5, id: 1, result: {} }, isMessage: false },
  { value: { jsonrpc: "2.0", id: 1 }, isMessage: false },
  { value: { jsonrpc: "2.0", result: 1 }, isMessage: false },
  { value: { jsonrpc: "2.0", id: 1, error: {} }, isMessage: true },
  { value: { jsonrpc: "2.0", method: "notifications/cancelled" }, isMessage: true }
])("tells whether $value is a message", ({ value, isMessage }) => {
  expect(isJsonRpcMessage(value)).toBe(isMessage)
})

const operation = () => new Promise((resolve) => setTimeout(() => resolve("done"), 2500))

it.each([
  { asked: "a client that wants it", meta: { progressToken: "a" }, told: [1000, 2000] },
  { asked: "a client that doesn't", meta: {}, told: [] }
])("tells $asked how long a call takes", async ({ meta, told }) => {
  const progress: unknown[] = []
  const notify = (notification: { params: { progress: number } }) => {
    progress.push(notification.params.progress)
    return Promise.reject(new Error("Nobody listens"))
  }
  const context = { mcpReq: { _meta: meta, notify } } as unknown as ServerContext
  const result = withProgress({ context, intervalMs: 1000, operation })
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await result).toBe("done")
  expect(progress).toEqual(told)
})

it("runs so many at once, and the others as they came, also after a failure", async () => {
  const limited = limitConcurrency(1)
  const started: number[] = []
  const run = (id: number) =>
    limited(async () => {
      started.push(id)
      await Promise.resolve()
      if (id === 1) throw new Error("broken")
      return id
    })
  const results = await Promise.allSettled([run(1), run(2), run(3), run(4)])
  expect(started).toEqual([1, 2, 3, 4])
  expect(results.map(({ status }) => status)).toEqual([
    "rejected",
    "fulfilled",
    "fulfilled",
    "fulfilled"
  ])
  // All places are free again.
  expect(await run(5)).toBe(5)
})

it("answers for a process that has stopped: a tool's call with a result, all else with an error", () => {
  const request = { jsonrpc: "2.0", id: 1 }
  const params = { name: "file_system.edit" }
  expect(
    answerForStoppedFilesLayer({ ...request, method: "tools/call", params }, "ended")
  ).toMatchObject({ id: 1, result: { isError: true } })
  expect(
    answerForStoppedFilesLayer({ ...request, method: "tools/list" }, "unresponsive")
  ).toMatchObject({ id: 1, error: { code: -32603 } })
})
