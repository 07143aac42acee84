/*
 * Checks how the hub hands events to its readers and how changes are reported to a pool's
 * processes. The hub runs for real, while the connections are plain objects that write down what
 * they are asked.
 */
import { expect, it } from "vitest"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { reportConnectorsChanged, reportHostSettingChanged } from "./changeReports.ts"
import { NotificationHub } from "./NotificationHub.ts"

const aChange = { type: "session_states_changed", data: {} } as const

it("gives everybody each notification once, in its order, until they have had enough", async () => {
  const hub = new NotificationHub()
  const start = new AbortController()
  const initial = { ...aChange, id: "first", timestamp: 0 }
  const events = hub.subscribe(start.signal, () => initial)
  const early = events[Symbol.asyncIterator]()
  const waiting = hub.subscribe(start.signal)[Symbol.asyncIterator]()
  // Asked for before anything is published, so the first event settles this promise directly and
  // never enters the queue.
  const next = waiting.next()
  expect(hub.publish(aChange)).toMatchObject({ ...aChange, id: "local:0" })
  hub.publish(aChange)
  expect(await next).toMatchObject({ value: { id: "local:0" } })
  const ids = []
  // Nobody has read from this one so far: its initial event and both published ones were queued.
  for (let index = 0; index < 3; index++) ids.push((await early.next()).value?.id)
  expect(ids).toEqual(["first", "local:0", "local:1"])

  // The queue is empty now, so this read stays open until the abort ends it.
  const last = early.next()
  start.abort()
  expect(await last).toEqual({ done: true, value: undefined })
  hub.publish(aChange)
  // "local:1" was still queued for this reader. Closing drops what is unread, so the end comes at
  // once.
  expect(await waiting.next()).toEqual({ done: true, value: undefined })
  // A signal that has already aborted fires no further event, so the hub must look at its state
  // when it opens a reader.
  expect(await events[Symbol.asyncIterator]().next()).toMatchObject({ done: true })
  const closed = hub.subscribe(new AbortController().signal)[Symbol.asyncIterator]()
  hub.close()
  expect(await closed.next()).toMatchObject({ done: true })
})

it("tells each other process of a change, and logs who did not take it", async () => {
  const asked: unknown[] = []
  const aProcess = (id: number, refuse?: () => never) =>
    ({
      processId: () => id,
      request: async (...call: readonly unknown[]) => {
        // Written down before the refusal, so the busy process appears among those asked.
        asked.push([id, ...call])
        refuse?.()
      },
      requestParsed: async (method: string) => void asked.push([id, method])
    }) as unknown as RpcAppServerConnection
  // Another object than the pool's first process but with the same id: the sender is left out by
  // id, not by identity.
  const saved = aProcess(1)
  const busy = aProcess(3, () => {
    throw new Error("Busy")
  })
  const pool = { liveProcessConnections: () => [aProcess(1), aProcess(2), busy] }
  const warnings: string[] = []
  const warn = (message: string) => void warnings.push(message)
  const logger = { debug: warn, info: warn, warn, error: warn }
  await reportHostSettingChanged(pool, saved, "config/telemetry/update", { enabled: true }, logger)
  await reportConnectorsChanged(pool, logger)
  expect(asked).toEqual([
    [2, "config/telemetry/update", { enabled: true }],
    [3, "config/telemetry/update", { enabled: true }],
    [1, "connector_catalog/refresh"],
    [2, "connector_catalog/refresh"],
    [3, "connector_catalog/refresh"]
  ])
  expect(warnings).toEqual(["config/telemetry/update failed: Busy"])
})
