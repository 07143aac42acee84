/*
 * Checks the outbox in two layers: first the pure functions that work out a new list or status
 * from plain entries, then ThreadOutbox itself, driven through a faked page, a disk in memory and
 * a client written by hand. The pure tests pass `now` as a number counted from 0. The others have
 * to call standInPage before they build an outbox, and then move the faked time forward step by
 * step. In those, `taken` collects the keys that reached the client's `send`, so it shows both
 * what went and in which order.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it, onTestFinished, vi } from "vitest"
import type { SendReceipt } from "#shared/records/bots/userMessages.ts"
import { keepInMemory } from "../../../service/kept/index.ts"
import type { DadiVudClient } from "../../procedures/index.ts"
import {
  capped,
  enqueue,
  MAX_OUTBOX_MESSAGES,
  restored,
  RETRY_WINDOW_MS,
  statusAfter,
  triedAgain,
  withSaved
} from "./outbox.ts"
import type { OutboxMessage, OutboxStatus } from "./OutboxMessage.ts"
import { sendFailureOf } from "./sendOnce.ts"
import { ThreadOutbox } from "./ThreadOutbox.ts"

const sending = { kind: "sending", attempts: 0, cause: null } as const
const notSent = (reason: "not_delivered" | "thread_gone"): OutboxStatus => ({
  kind: "not_sent",
  reason
})

/**
 * Both times are 0, so the `now` that a test passes is also the age of the entry.
 */
const anEntry = (key: string, seq: number, status: OutboxStatus = sending): OutboxMessage => ({
  key,
  text: key,
  content: [],
  notes: [],
  sentAt: 0,
  firstTriedAt: 0,
  seq,
  shownBefore: 0,
  status
})

/**
 * TRPCClientError takes its `data` from `result.error.data`. What is passed here as `data`
 * therefore lies beside the code, where refusedSentence looks for `zodError`.
 */
const refused = (code: string, data: object = {}): Error =>
  new TRPCClientError("Refused", {
    result: { error: { code: -32_000, message: "", data: { code, ...data } } }
  })

// A known `reason` decides before the code does, as in the CONFLICT row. The last row names
// `notes` before `text` and still expects the sentence about the text, because refusedSentence
// goes by its own order of fields.
it.each([
  { error: new TypeError("Failed to fetch"), failure: { kind: "passing", cause: "offline" } },
  { error: refused("SERVICE_UNAVAILABLE"), failure: { kind: "passing", cause: "updating" } },
  { error: refused("TOO_MANY_REQUESTS"), failure: { kind: "passing", cause: "unavailable" } },
  {
    error: refused("CONFLICT", { reason: "threads_busy" }),
    failure: { kind: "passing", cause: "threads_busy" }
  },
  { error: refused("NOT_FOUND"), failure: { kind: "final", reason: "thread_gone" } },
  { error: refused("FORBIDDEN"), failure: { kind: "final", reason: "no_access" } },
  {
    error: refused("BAD_REQUEST", {
      zodError: { fieldErrors: { notes: ["Too long"], text: ["Not this"] }, formErrors: [] }
    }),
    failure: { kind: "content", sentence: "Not this" }
  }
])("reads a refusal as $failure", ({ error, failure }) => {
  expect(sendFailureOf(error)).toEqual(failure)
})

it("goes by itself for as long as it may, and then says why it stayed", () => {
  const offline = { kind: "failed", failure: { kind: "passing", cause: "offline" } } as const
  const entry = anEntry("a", 1)
  // The window ends exactly at its length: one millisecond before, the entry stays in sending and
  // its attempts go from 0 to 1. At the full length it becomes not_sent, with the last cause as
  // its reason.
  expect(statusAfter(offline, entry, RETRY_WINDOW_MS - 1)).toEqual({
    kind: "sending",
    attempts: 1,
    cause: "offline"
  })
  expect(statusAfter(offline, entry, RETRY_WINDOW_MS)).toEqual({
    kind: "not_sent",
    reason: "offline"
  })
  // This entry has never failed, so its cause is null and restored falls back to "unavailable".
  expect(restored([entry], RETRY_WINDOW_MS)[0]!.status).toEqual({
    kind: "not_sent",
    reason: "unavailable"
  })
})

it("puts what is tried again at the end, under a new key once the old one is spent", () => {
  const outbox = [
    anEntry("lost", 1, notSent("not_delivered")),
    anEntry("gone", 2, notSent("thread_gone")),
    anEntry("c", 3)
  ]
  const how = { now: 9, shownBefore: 4, newKey: "new" }
  // The highest seq is 3, so what is tried again gets 4. Only not_delivered spends a key; "gone"
  // keeps its own below.
  expect(triedAgain(outbox, "lost", how).at(-1)).toMatchObject({ key: "new", seq: 4, sentAt: 9 })
  expect(triedAgain(outbox, "gone", how).at(-1)).toMatchObject({ key: "gone", shownBefore: 4 })
  // What is still sending can't be tried again, and the very same array comes back, not a copy.
  expect(triedAgain(outbox, "c", how)).toBe(outbox)
})

it("sends what was left first, and drops nothing that is still to go", () => {
  const now = enqueue([], { ...anEntry("now", 0), sentAt: 5 })
  // The saved "now" is dropped because its key is already in the outbox. The rest is sorted by its
  // old seq, 3 before 9, put in front and numbered anew from 1.
  const joined = withSaved(now, [anEntry("b", 9), anEntry("a", 3), anEntry("now", 1)], 6)
  expect(joined.map(({ key, seq }) => [key, seq])).toEqual([
    ["a", 1],
    ["b", 2],
    ["now", 3]
  ])
  const many = Array.from({ length: MAX_OUTBOX_MESSAGES + 2 }, (_, at) => anEntry(`${at}`, at))
  // Two over the limit, but all of them are still sending, so none may be dropped and the list
  // comes back as it was.
  expect(capped(many)).toBe(many)
  const stuck = Array.from(many, (_, at) => anEntry(`${at}`, at, notSent("thread_gone")))
  // 502 that can't go are two too many: those with seq 0 and 1 make room, and "2" is the first
  // left.
  expect(capped(stuck)[0]!.key).toBe("2")
})

/** What a page has around it. Its time goes on by `vi`. */
function standInPage(): void {
  vi.useFakeTimers()
  vi.stubGlobal("addEventListener", () => {})
  vi.stubGlobal("removeEventListener", () => {})
  vi.stubGlobal("document", { hidden: false })
  // Grants each lock at once and keeps nobody waiting.
  const locks = { request: async (_: string, __: object, run: () => Promise<void>) => run() }
  vi.stubGlobal("navigator", { locks })
  // Runs after a failed test too, so faked time and globals don't leak into the next one.
  onTestFinished(() => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })
}

const place = { botId: "oska", threadId: "t" }

it("sends one after the other, each once, also after a lost answer and another start", async () => {
  standInPage()
  const taken: string[] = []
  const answers: (SendReceipt | Error)[] = [
    new TypeError("lost on its way back"),
    { kind: "sent_to_session" },
    { kind: "delivering" },
    { kind: "delivering" }
  ]
  const mutate = vi.fn(async ({ idempotencyKey }: { idempotencyKey: string }) => {
    // Noted before the answer is chosen, so an error thrown below stands for an answer lost after
    // the message had arrived. A key that comes again isn't noted twice, as with a service that
    // knows its keys.
    if (!taken.includes(idempotencyKey)) taken.push(idempotencyKey)
    const answer = answers.shift() ?? { kind: "sent_to_session" as const }
    if (answer instanceof Error) throw answer
    return answer
  })
  const client = { threads: { send: { mutate } } } as unknown as DadiVudClient
  const disk = keepInMemory<OutboxMessage>()
  const box = new ThreadOutbox(place, client, disk)
  await box.send({ ...anEntry("one", 0), sentAt: Date.now() })
  await box.send({ ...anEntry("two", 0), sentAt: Date.now() })
  await vi.advanceTimersByTimeAsync(0)
  // The lost answer counts as offline, which passes: "one" stays in sending, and "two" has to wait
  // behind it.
  expect(box.getSnapshot().map(({ status }) => status.kind)).toEqual(["sending", "sending"])
  await vi.advanceTimersByTimeAsync(5000)
  expect(taken).toEqual(["one", "two"])
  // The second is on its way: the app may be killed, and asks about it again.
  box.end()
  // One accepted as sent need not outlive the page, but one still in delivery must. Of the two,
  // only "two" is left on the disk.
  expect(disk.find()).toHaveLength(1)
  const next = new ThreadOutbox(place, client, disk)
  await vi.advanceTimersByTimeAsync(5000)
  expect([taken, disk.find()]).toEqual([["one", "two"], []])
  next.noteShown(new Set(["two"]))
  expect(next.getSnapshot()).toEqual([])
  next.end()
})

it("sends the next one at once when the one before it is taken back", async () => {
  standInPage()
  const taken: string[] = []
  const mutate = async ({ idempotencyKey }: { idempotencyKey: string }): Promise<SendReceipt> => {
    // This has to be read as a failure that passes. "stuck" then keeps its turn, and "next" isn't
    // sent for the whole minute below.
    if (idempotencyKey === "stuck") throw refused("CONFLICT", { reason: "thread_offline" })
    taken.push(idempotencyKey)
    return { kind: "sent_to_session" }
  }
  const client = { threads: { send: { mutate } } } as unknown as DadiVudClient
  const box = new ThreadOutbox(place, client, keepInMemory<OutboxMessage>())
  await box.send({ ...anEntry("stuck", 0), sentAt: Date.now() })
  await box.send({ ...anEntry("next", 0), sentAt: Date.now() })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(taken).toEqual([])
  box.discard("stuck")
  // No time goes by here: "next" must not wait for a retry that was planned for "stuck".
  await vi.advanceTimersByTimeAsync(0)
  expect(taken).toEqual(["next"])
  box.end()
})

it("sends nothing that is taken back while its files are on their way", async () => {
  standInPage()
  const taken: string[] = []
  const mutate = async ({ idempotencyKey }: { idempotencyKey: string }): Promise<SendReceipt> => {
    taken.push(idempotencyKey)
    return { kind: "sent_to_session" }
  }
  const uploads = Promise.withResolvers<{ readonly uploads: readonly [] }>()
  const requestUploads = {
    async mutate(_: unknown, { signal }: { readonly signal: AbortSignal }) {
      // The only way this promise settles. If discarding didn't abort the signal, the upload would
      // hang and "next" would never go.
      signal.addEventListener("abort", () => uploads.reject(signal.reason))
      return uploads.promise
    }
  }
  const client = { threads: { send: { mutate } }, files: { requestUploads } }
  const disk = keepInMemory<OutboxMessage>()
  const box = new ThreadOutbox(place, client as unknown as DadiVudClient, disk)
  // Without a `uri` but with `data`: that is what makes uploadFiles ask for an upload.
  const file = { name: "a.csv", mimeType: "text/csv", size: 1, uri: null, data: new Blob(["a"]) }
  await box.send({ ...anEntry("with a file", 0), content: [file], sentAt: Date.now() })
  await box.send({ ...anEntry("next", 0), sentAt: Date.now() })
  await vi.advanceTimersByTimeAsync(0)
  box.discard("with a file")
  await vi.advanceTimersByTimeAsync(0)
  expect([taken, disk.find()]).toEqual([["next"], []])
  box.end()
})
