/*
 * Covers the notifications in two layers. A table checks `step` alone, one signal at a time, as a
 * function from status and signal to the next status and its outputs. The other tests read through
 * `streamCodeNotifications` with a relay over a fake cloud, whose listeners the test calls by hand
 * to play news, refusals and connections.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it, vi } from "vitest"
import { CodeNotificationRelay } from "./CodeNotificationRelay.ts"
import { step, type RelaySignal, type RelayStatus } from "./step.ts"
import { installCodeNotificationRelay, streamCodeNotifications } from "./streamCodeNotifications.ts"

// The installed relay outlives a test. Null takes it away, which the test without a relay depends
// on.
beforeEach(() => installCodeNotificationRelay(null))

const news = { type: "session_states_changed", id: "1", timestamp: 0, data: {} }
/**
 * In these signals "pending" is an open connection and "connecting" one that is being made, as the
 * cases below show.
 */
const state = (name: string, error: unknown = null): RelaySignal => ({
  type: "state",
  state: name,
  error
})

it.each<{
  when: string
  status: RelayStatus
  signal: RelaySignal
  next: RelayStatus
  outputs: object[]
}>([
  {
    when: "something has changed",
    status: "live",
    signal: { type: "data", data: news },
    next: "live",
    outputs: [{ type: "event", event: news }]
  },
  {
    when: "nobody can read it",
    status: "live",
    signal: { type: "data", data: { type: 1 } },
    next: "live",
    outputs: []
  },
  {
    when: "it connects at first",
    status: null,
    signal: state("connecting"),
    next: null,
    outputs: []
  },
  { when: "it is connected", status: null, signal: state("pending"), next: "live", outputs: [] },
  {
    when: "the connection drops",
    status: "live",
    signal: state("connecting"),
    next: "interrupted",
    outputs: []
  },
  {
    when: "it is back",
    status: "interrupted",
    signal: state("pending"),
    next: "live",
    outputs: [{ type: "end", error: { cause: { data: { reason: "stream_interrupted" } } } }]
  },
  { when: "it ends", status: "live", signal: state("idle"), next: "live", outputs: [] }
])("$when", ({ status, signal, next, outputs }) => {
  // Objects are compared only in the fields given, but arrays must have the same length. So
  // `outputs: []` does prove that nothing is put out.
  expect(step(status, signal)).toMatchObject({ status: next, outputs })
})

it("says that nobody follows the cloud yet", async () => {
  const stream = streamCodeNotifications(new AbortController().signal)
  // The call itself does not throw; the refusal comes with the first read.
  await expect(stream[Symbol.asyncIterator]().next()).rejects.toMatchObject({
    code: "SERVICE_UNAVAILABLE",
    message: "Code cloud notifications not running yet"
  })
})

it("follows the cloud once for all pages, and not longer than they read", async () => {
  type Listener = { onData(event: unknown): void }
  // Holds the subscriptions open right now, so its size shows both sharing and closing.
  const open = new Set<Listener>()
  const cloud = {
    subscribe(_: unknown, listener: Listener) {
      open.add(listener)
      return { unsubscribe: () => void open.delete(listener) }
    }
  }
  installCodeNotificationRelay(new CodeNotificationRelay(cloud as never))
  const pages = [new AbortController(), new AbortController()]
  const read = pages.map(({ signal }) => streamCodeNotifications(signal)[Symbol.asyncIterator]())
  // Both pages have to be reading before the news comes, since the relay keeps no past events for
  // later readers.
  const next = read.map((page) => page.next())
  await vi.waitFor(() => expect(open.size).toBe(1))
  // The cloud wraps each notification with an id, and readers get only what is in `data`.
  for (const listener of open) listener.onData({ id: "1", data: news })
  expect(await Promise.all(next)).toMatchObject([{ value: news }, { value: news }])
  pages[0]!.abort()
  // One page still reads, so the shared subscription must stay.
  expect(open.size).toBe(1)
  pages[1]!.abort()
  await vi.waitFor(() => expect(open.size).toBe(0))
})

it("tells readers who come back that the cloud is there again", async () => {
  type Listener = {
    onError(error: unknown): void
    onConnectionStateChange(state: { state: string; error: unknown }): void
  }
  // Only grows: a second entry means that the relay has subscribed again.
  const opened: Listener[] = []
  const cloud = {
    subscribe(_: unknown, listener: Listener) {
      opened.push(listener)
      return { unsubscribe: () => {} }
    }
  }
  installCodeNotificationRelay(new CodeNotificationRelay(cloud as never))
  const { signal } = new AbortController()
  const read = () => streamCodeNotifications(signal)[Symbol.asyncIterator]().next()
  const refused = read()
  await vi.waitFor(() => expect(opened).toHaveLength(1))
  const shape = { message: "No", code: -32_003, data: { code: "FORBIDDEN", httpStatus: 403 } }
  // The refusal ends the waiting reader with the cloud's code and also starts the timer for the
  // next attempt.
  opened[0]!.onError(TRPCClientError.from({ error: shape }))
  await expect(refused).rejects.toMatchObject({ code: "FORBIDDEN" })

  // Waits for the real delay of the first attempt. Nobody reads meanwhile, but the relay holds on
  // for a few seconds after it has ended its readers.
  await vi.waitFor(() => expect(opened).toHaveLength(2))
  // No reader is there to hear this, so the relay can only remember the status.
  opened[1]!.onConnectionStateChange({ state: "pending", error: null })
  const back = { type: "source_changed", data: { source: "cloud", isReachable: true } }
  // The new reader gets that status on joining, without any further signal from the cloud.
  expect(await read()).toMatchObject({ value: back })
})
