import { TRPCClientError } from "@trpc/client"
import { expect, it, vi } from "vitest"
import { startCoding } from "../../../stand-ins/cloud/coding/fixtures/startCoding.ts"
import { codeProjectIds } from "../../../stand-ins/cloud/coding/projects/firstProjects.ts"
import { keepInMemory } from "../../service/kept/index.ts"
import { queryClient } from "../../service/query/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import { CodeSessionActions, type MessageToSend } from "./CodeSessionActions.ts"
import { FollowedSession } from "./followedSessions.ts"
import type { MessageStore } from "./keptMessages.ts"
import { SentMessages } from "./SentMessages.ts"
import type { TurnCalls } from "./turnCalls.ts"
import { withPageMarks } from "./withPageMarks.ts"

type Coding = Awaited<ReturnType<typeof startCoding>>

const minuteMs = 60_000
/**
 * The text is its own idempotency key, so tests can look a message up by what it says. Two calls
 * with one text mean the same message.
 */
const says = (text: string): MessageToSend => ({
  idempotencyKey: text,
  content: [{ type: "text", text }]
})
/**
 * The code is the message as well, which is why the tests can match a refusal with
 * toThrow("FORBIDDEN").
 */
const refusal = (code: string) =>
  TRPCClientError.from({ error: { code: -1, message: code, data: { code } } } as never)

const refuse = () => Promise.reject(refusal("FORBIDDEN"))

/**
 * The prompt becomes the first user message and its key, so it leads the lists of keys below.
 */
const aSession = (coding: Coding, prompt = "Add a wish list") =>
  coding.client.sessions.create.mutate({
    projectId: codeProjectIds.webShop,
    hostKind: "cloud-sandbox",
    ...says(prompt),
    idempotencyKey: prompt,
    content: [{ type: "text", text: prompt }]
  })

/** A session as its page has it, with the service behind it. */
function aPage(
  { client }: Coding,
  sessionId: string,
  store: MessageStore = keepInMemory(),
  changed: Partial<TurnCalls> = {}
) {
  const { sessions } = client
  const followed = new FollowedSession(sessionId, queryClient)
  // Holding the session opens its event stream. The returned function lets go of it, and each test
  // calls that at its end.
  const leave = followed.hold((input, callbacks) => sessions.events.subscribe(input, callbacks))
  const state = () => followed.controller.getSnapshot().sessionState
  const actions = new CodeSessionActions({
    sessionId,
    calls: {
      sendMessage: (input) => sessions.sendMessage.mutate(input),
      steerMessage: (input) => sessions.steerMessage.mutate(input),
      enqueueMessage: (input) => sessions.enqueueMessage.mutate(input),
      replaceQueuedMessage: (input) => sessions.replaceQueuedMessage.mutate(input),
      saveQueuedMessageEdit: (input) => sessions.saveQueuedMessageEdit.mutate(input),
      cancelQueuedMessageEdit: (input) => sessions.cancelQueuedMessageEdit.mutate(input),
      steerQueuedMessage: (input) => sessions.steerQueuedMessage.mutate(input),
      removeQueuedMessage: (input) => sessions.removeQueuedMessage.mutate(input),
      resumeQueue: (input) => sessions.resumeQueue.mutate(input),
      interrupt: (input) => sessions.interrupt.mutate(input),
      respondToCallback: (input) => sessions.respondToCallback.mutate(input),
      ...changed
    },
    sentMessages: new SentMessages(sessionId),
    getMessages: () => state()?.messages ?? [],
    holdQueuedMessage: () => Promise.reject(new Error("Not in this test")),
    // There is no session cache in these tests, so there is nothing to bump or to roll back.
    onWork: () => () => {},
    onAnswered: () => {}
  })
  // The store is opened before the first state can be reconciled, so messages kept by an earlier
  // page are there to be compared with it.
  actions.open(store)
  // Before the first state has come, a missing one counts as no messages, an empty queue and one
  // that is not paused.
  followed.controller.subscribe(() => {
    const { activeTurn, messages = [], status = null, turnQueue } = state() ?? {}
    actions.reconcile({
      activeTurn,
      messages,
      status,
      authoritativeQueueItems: turnQueue?.items ?? [],
      turnQueuePaused: turnQueue?.paused ?? false
    })
  })
  // The session's own state with the page's unsent messages and answers laid over it, read anew at
  // each call.
  const shown = () =>
    withPageMarks(state(), actions.sentMessages.getSnapshot(), actions.answers.getSnapshot())
  const asked = () => shown()?.messages.filter(({ role }) => role === "user") ?? []
  const keys = () => asked().map(({ idempotencyKey }) => idempotencyKey)
  // Undefined stands for a message without a delivery mark, but also for one that is not shown at
  // all. Tests that rely on it check the keys too, or have seen the message in the session's
  // state.
  const status = (key: string): SessionMessage["deliveryStatus"] =>
    asked().find(({ idempotencyKey }) => idempotencyKey === key)?.deliveryStatus
  return { actions, asked, followed, keys, leave, shown, state, status, store }
}

it("shows a message at once and only once, and the answer after it", async () => {
  await using coding = await startCoding()
  const { id } = await aSession(coding)
  await coding.clock.pass(minuteMs)
  const page = aPage(coding, id)
  await vi.waitFor(() => expect(page.state()?.status).toBe("waiting"))

  const sending = page.actions.sendMessage(says("Now in Danish"))
  // A second send with the same key, while the first is on its way, gets the very same promise and
  // starts nothing new.
  expect(page.actions.sendMessage(says("Now in Danish"))).toBe(sending)
  // Read before anything is awaited: the message has to be there in the same tick.
  expect(page.status("Now in Danish")).toBe("pending")
  await sending
  await vi.waitFor(() => expect(page.status("Now in Danish")).toBeUndefined())
  await coding.clock.pass(minuteMs)
  await vi.waitFor(() => expect(page.shown()?.messages.at(-1)?.role).toBe("assistant"))
  // The key occurs once, so the page's own copy has given way to the service's.
  expect(page.keys()).toEqual(["Add a wish list", "Now in Danish"])
  expect(page.store.find()).toEqual([])
  page.leave()
})

it("lets a message wait when a turn has begun meanwhile, and one that steers too late begin the next", async () => {
  await using coding = await startCoding()
  const { id } = await aSession(coding)
  const page = aPage(coding, id)
  await vi.waitFor(() => expect(page.state()).toBeTruthy())
  // The first turn is still running, as the clock has not moved. The message therefore ends up in
  // the queue although it was sent directly.
  await page.actions.sendMessage(says("Then in Danish"))
  await vi.waitFor(() => expect(page.state()?.turnQueue?.items).toHaveLength(1))
  // A waiting message belongs to the queue, and is not shown in the transcript yet.
  expect(page.keys()).toEqual(["Add a wish list"])
  await coding.clock.pass(2 * minuteMs)
  await vi.waitFor(() => expect(page.keys()).toContain("Then in Danish"))
  await coding.clock.pass(2 * minuteMs)
  await vi.waitFor(() => expect(page.state()?.status).toBe("waiting"))
  // No running turn has this id and the session is idle, so the steer has nothing to join and must
  // become a message of its own.
  await page.actions.steerMessage(says("Not Danish"), "a turn that is over")
  await vi.waitFor(() => expect(page.status("Not Danish")).toBeUndefined())
  expect(page.keys()).toEqual(["Add a wish list", "Then in Danish", "Not Danish"])
  page.leave()
})

it("keeps what did not arrive, also for the next start of the app", async () => {
  await using coding = await startCoding()
  const { id } = await aSession(coding)
  await coding.clock.pass(minuteMs)
  const page = aPage(coding, id, keepInMemory(), {
    // One key is refused, and any other send hangs without reaching the service, as if the app had
    // ended meanwhile.
    sendMessage: ({ idempotencyKey }) =>
      idempotencyKey === "refused" ? refuse() : new Promise(() => {}),
    enqueueMessage: refuse
  })
  await vi.waitFor(() => expect(page.state()).toBeTruthy())
  // This promise never settles, so awaiting it would hang the test.
  void page.actions.sendMessage(says("on its way"))
  await expect(page.actions.sendMessage(says("refused"))).rejects.toThrow("FORBIDDEN")
  await expect(page.actions.enqueueMessage(says("queued"))).rejects.toThrow("FORBIDDEN")
  expect(["refused", "queued"].map(page.status)).toEqual(["error", "error"])
  // The id of a message that is shown by the page ends with its key. Its time is noted to compare
  // it after the restart.
  const refusedAt = page.asked().find(({ id }) => id.endsWith("refused"))?.createdAt
  page.leave()

  // The same store with the real calls again: this is the next start of the app.
  const next = aPage(coding, id, page.store)
  await vi.waitFor(() => expect(next.status("refused")).toBe("error"))
  // By that it keeps its place among the others.
  expect(next.asked().find(({ id }) => id.endsWith("refused"))?.createdAt).toBe(refusedAt)
  // The first page's call never got through, so it is the new page that has sent it. It stands
  // second to last because the answer has begun after it.
  await vi.waitFor(() => expect(next.state()?.messages.at(-2)?.idempotencyKey).toBe("on its way"))
  await coding.clock.pass(minuteMs)
  await vi.waitFor(() => expect(next.state()?.status).toBe("waiting"))
  // Sending again under the same key takes the place of the failed message, while the other failed
  // one is discarded. After both, the store has to be empty.
  await next.actions.sendMessage(says("refused"))
  next.actions.discardMessage("queued")
  await vi.waitFor(() => expect(next.status("refused")).toBeUndefined())
  expect(next.keys()).toEqual(["Add a wish list", "on its way", "refused"])
  expect(next.store.find()).toEqual([])
  next.leave()
})

it.each<{ when: string; atEnd: (coding: Coding) => Partial<TurnCalls> }>([
  {
    when: "it leaves the queue",
    // The removal never reaches the service, so the message is still in its queue when the next
    // page opens.
    atEnd: () => ({ removeQueuedMessage: () => new Promise(() => {}) })
  },
  {
    when: "it has left the queue",
    // The service has removed the message, but the page never hears of it. From here on just the
    // store knows the message.
    atEnd: ({ client: { sessions } }) => ({
      async removeQueuedMessage(input) {
        await sessions.removeQueuedMessage.mutate(input)
        await new Promise(() => {})
      }
    })
  },
  { when: "it is sent", atEnd: () => ({ sendMessage: () => new Promise(() => {}) }) }
])("sends a message of a stopped queue once, though the app ends when $when", async ({ atEnd }) => {
  await using coding = await startCoding()
  const { id } = await aSession(coding)
  const page = aPage(coding, id, keepInMemory(), atEnd(coding))
  await page.actions.enqueueMessage(says("Now in Danish"))
  // Stopping the turn pauses the queue, so the message would stay there until somebody sends it.
  await page.actions.interrupt()
  await vi.waitFor(() => expect(page.state()?.turnQueue?.paused).toBe(true))
  // In each case one of the calls hangs, so this is not awaited. The next line waits until the
  // message is kept, since the page may not be left before that.
  void page.actions.sendQueuedMessage(page.state()!.turnQueue!.items[0]!)
  await vi.waitFor(() => expect(page.store.find()).toHaveLength(1))
  page.leave()

  // This page has none of the hanging calls, and must finish the sending from what the store tells
  // it.
  const next = aPage(coding, id, page.store)
  await vi.waitFor(() => expect(next.store.find()).toEqual([]))
  await coding.clock.pass(minuteMs)
  await vi.waitFor(() => expect(next.state()?.status).toBe("waiting"))
  // Texts are compared instead of keys, so a second copy would be noticed even under another key.
  const texts = next.asked().map(({ contentChunks: [part] }) => part?.type === "text" && part.text)
  expect(texts).toEqual(["Add a wish list", "Now in Danish"])
  expect(next.state()?.turnQueue?.items ?? []).toEqual([])
  next.leave()
})

it("takes a message for sent that the session shows, whatever became of the answer", async () => {
  await using coding = await startCoding()
  const { id } = await aSession(coding)
  await coding.clock.pass(minuteMs)
  const lost = Promise.withResolvers<void>()
  const page = aPage(coding, id, keepInMemory(), {
    async sendMessage(input) {
      // The service takes the message first, and the answer is held back until the test rejects
      // it.
      await coding.client.sessions.sendMessage.mutate(input)
      await lost.promise
    }
  })
  await vi.waitFor(() => expect(page.state()).toBeTruthy())
  const sending = page.actions.sendMessage(says("once"))
  // The refusal may come after the session shows the message, not before. Otherwise it would be a
  // plain failure.
  await vi.waitFor(() => expect(page.state()?.messages.at(-2)?.idempotencyKey).toBe("once"))
  lost.reject(refusal("SERVICE_UNAVAILABLE"))
  // Resolves although the call was rejected, because the message is found in the session's own
  // transcript.
  await sending
  expect(page.status("once")).toBeUndefined()
  page.leave()
})

it("awaits no answer to what the agent had not read when it was stopped", async () => {
  await using coding = await startCoding()
  const { id } = await aSession(coding)
  const page = aPage(coding, id, keepInMemory(), {
    // Neither call reaches the service, so what is awaited changes through the page's own
    // bookkeeping alone.
    steerMessage: async () => {},
    interrupt: async () => {}
  })
  await page.actions.steerMessage(says("unread"), "its turn")
  const awaited = () => page.actions.sentMessages.getSnapshot().awaiting.map(({ key }) => key)
  expect(awaited()).toEqual(["unread"])
  await page.actions.interrupt()
  expect(awaited()).toEqual([])
  page.leave()
})

it("answers a question once, and shows the answer at once", async () => {
  await using coding = await startCoding()
  const { id } = await aSession(coding, "Decide which way is better")
  await coding.clock.pass(minuteMs)
  const sent = vi.fn()
  const page = aPage(coding, id, keepInMemory(), {
    async respondToCallback(input) {
      sent(input)
      await coding.client.sessions.respondToCallback.mutate(input)
    }
  })
  await vi.waitFor(() => expect(page.state()?.pendingCallbackIds).toHaveLength(1))
  const [callbackId = ""] = page.state()!.pendingCallbackIds!
  const result = { answers: [{ question: "How?", answer: "The small change" }], canceled: false }
  const answering = page.actions.respondToCallback(callbackId, result)
  // A second answer to the same question, given while the first is under way. It must not be sent,
  // and the first one stays: the part shown below is "submitted".
  void page.actions.respondToCallback(callbackId, { answers: [], canceled: true })
  const answer = () => page.shown()?.messages.at(-1)
  // Checked before the call is awaited, so this comes from the page's marks and not from the
  // service.
  expect(answer()).toMatchObject({
    status: "generating",
    awaitingAcknowledgementSince: expect.any(Number)
  })
  expect(answer()?.contentChunks.at(-1)).toMatchObject({ result: { status: "submitted" } })
  await answering
  expect(sent).toHaveBeenCalledOnce()
  await vi.waitFor(() => expect(page.actions.answers.getSnapshot()).toEqual([]))
  page.leave()
})
