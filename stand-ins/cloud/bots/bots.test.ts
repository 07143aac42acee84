/*
 * Drives bots through the client, as a page or a desktop app would, against a cloud that each test
 * gets from its own call of `startBots`. `await using` disposes of it when the test's scope ends,
 * also after a failed expectation. Where time has to go by, a test moves the cloud's clock instead
 * of waiting, while what comes over a stream is still awaited. Several tests make the same call
 * twice on purpose, to show that a retry is taken once.
 */
import { expect, it, vi } from "vitest"
import { apply } from "#shared/helpers/state-patch/index.ts"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { readInbox, type InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import type { ThreadPatchBatch, ThreadReplay } from "#shared/service/bots/threads.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { firstPeople } from "../people/People.ts"
import { startBots } from "./fixtures/startBots.ts"

const minuteMs = 60_000
const hired = { role: "", idempotencyKey: "one" }

type Client = Awaited<ReturnType<typeof startBots>>["client"]

/**
 * The query answers for all bots at once, each item wrapped with its `botId`. So the items are
 * first narrowed to one bot and unwrapped, then read by `readInbox`, and only then filtered by
 * status.
 */
async function openItems(client: Client, botId: string) {
  const { items } = await client.inbox.all.query()
  const own = items.filter((item) => item.botId === botId).map(({ item }) => item)
  return readInbox(own).filter(({ status }) => status === "open")
}

it("begins with a chief, and with bots that have worked for two weeks", async () => {
  await using bots = await startBots()
  const { kivets } = await bots.client.kivets.list.query()
  // `toEqual` on the whole list also fixes the order of the bots, not just their names and counts.
  expect(kivets.map(({ name, waiting }) => [name, waiting])).toEqual([
    ["Oska", 2],
    ["Market watcher", 1],
    ["Code keeper", 2],
    ["Post office", 1]
  ])
  await using others = await startBots(firstPeople[1].id)
  expect((await others.client.kivets.list.query()).kivets).toHaveLength(4)
})

it("asks three things in one card, sends what was allowed, and takes each answer once", async () => {
  await using bots = await startBots()
  const { client } = bots
  const hire = { ...hired, name: "Åse", assignment: "Write to the farmers about the market" }
  const { botId } = await client.kivets.hire.mutate(hire)
  // The retry gets the same id although the name is taken by then, so the key has to count before
  // the name does. With the key "two" the same name is refused.
  expect(await client.kivets.hire.mutate(hire)).toEqual({ botId })
  await expect(client.kivets.hire.mutate({ ...hire, idempotencyKey: "two" })).rejects.toMatchObject(
    { data: { reason: "name_taken" } }
  )

  // The cast is for the compiler only. It rests on the new bot having a question as its first open
  // item.
  const [card] = (await openItems(client, botId)) as [InboxItemOf<"question">]
  // An answer carries both `choice` and `text`, with null for the one not used. With several
  // questions in a card, the outer pair stays null and `answers` holds one entry for each.
  const none = { choice: null, text: null }
  const answer = {
    botId,
    inboxItemId: card.inboxItemId,
    ...none,
    answers: [
      { ...none, choice: "Saturday" },
      { ...none, choice: "12" },
      { ...none, text: "Bring tables" }
    ]
  }
  await client.inbox.answer.mutate(answer)
  // Repeating the very same answer passes without an error. A different one for the settled card
  // is refused, so a late click can't change what the bot already works with.
  await client.inbox.answer.mutate(answer)
  await expect(client.inbox.answer.mutate({ ...answer, answers: [] })).rejects.toMatchObject({
    data: { code: "PRECONDITION_FAILED" }
  })

  // An array in `toMatchObject` has to match in length too: the approval is the one open item, and
  // the answered question is gone from the list.
  const open = await openItems(client, botId)
  expect(open).toMatchObject([{ kind: "approval", server: "gmail", tool: "send_message" }])
  const { inboxItemId } = open[0]!
  await client.inbox.answer.mutate({ botId, inboxItemId, choice: "allow", text: null })
  expect(await openItems(client, botId)).toMatchObject([
    { text: "The farmers have their invitation." }
  ])
})

it("works on a computer once that was allowed, and hears what came of it", async () => {
  await using bots = await startBots()
  const { client } = bots
  const computer = { botId: OSKA_BOT_ID, clientId: "desk", machine: "Nora's desk" }
  // This pass is what makes the computer known. The message below doesn't name it, yet the
  // approval that follows carries the client id "desk".
  await client.desktop.pass.mutate({ ...computer, reports: [] })
  const state = await client.threads.state.query({ botId: OSKA_BOT_ID })
  if (state.kind !== "ready") throw new Error(state.kind)
  await client.threads.send.mutate({
    botId: OSKA_BOT_ID,
    threadId: state.state.orchestrator.id,
    text: "Look into /home/nora/shop",
    idempotencyKey: "look"
  })
  // Looked up by kind, because this bot has other items open from the start.
  const ask = (await openItems(client, OSKA_BOT_ID)).find(({ kind }) => kind === "approval")
  expect(ask).toMatchObject({ source: "code_local", folder: "/home/nora/shop", clientId: "desk" })
  const { inboxItemId } = ask!
  await client.inbox.answer.mutate({ botId: OSKA_BOT_ID, inboxItemId, choice: "allow", text: null })

  // The computer gets its order as the answer to its own next pass, after the approval. A pass
  // from "laptop" gets nothing, since the order belongs to the client that was named in the
  // approval.
  const { orders } = await client.desktop.pass.mutate({ ...computer, reports: [] })
  expect(orders).toMatchObject([{ kind: "start", inboxItemId, folder: "/home/nora/shop" }])
  const { idempotencyKey, threadId } = orders[0]!
  const elsewhere = { ...computer, clientId: "laptop", reports: [] }
  expect((await client.desktop.pass.mutate(elsewhere)).orders).toEqual([])
  const done = { kind: "done", localSessionId: "s1" } as const
  const ended = {
    localSessionId: "s1",
    threadId,
    status: "idle",
    lastWords: "A web shop.",
    updatedAt: 1
  } as const
  // One pass brings two kinds of report: the result of the order, matched by its idempotency key,
  // and the state of the local session. The `lastWords` of the second become the text of the
  // newest inbox item.
  await client.desktop.pass.mutate({
    ...computer,
    reports: [{ idempotencyKey, result: done }, ended]
  })
  expect((await openItems(client, OSKA_BOT_ID)).at(-1)).toMatchObject({ text: "A web shop." })
})

it("follows a bot from the whole to each change, also after a cut", async () => {
  await using bots = await startBots()
  const { client, clock } = bots
  const botId = "market-watcher"
  // Opens a subscription of its own, collects `count` events and ends it. Calling it again with
  // the id of the last event is therefore a reconnect after a cut.
  const follow = (lastEventId: string | null, count: number) =>
    new Promise<{ readonly id: string; readonly data: object }[]>((resolve, reject) => {
      const events: { readonly id: string; readonly data: object }[] = []
      const following = client.stream.state.subscribe(
        { botId, lastEventId },
        {
          onData(event) {
            events.push(event)
            if (events.length < count) return
            following.unsubscribe()
            resolve(events)
          },
          onError: reject
        }
      )
    })
  const [whole] = await follow(null, 1)
  expect(whole?.data).toMatchObject({ view: { kind: "ready" } })
  // A day goes by while nobody is subscribed. The next event has to hold patches on top of the id
  // that was handed in, not the whole view again.
  await clock.pass(24 * 60 * minuteMs)
  const [change] = await follow(whole!.id, 1)
  expect(change?.data).toHaveProperty("patches")
})

it("tells what is said in a thread: the newest first, then each change, and older pages", async () => {
  await using bots = await startBots()
  const { client } = bots
  const state = await client.threads.state.query({ botId: OSKA_BOT_ID })
  if (state.kind !== "ready") throw new Error(state.kind)
  const ofThread = { botId: OSKA_BOT_ID, threadId: state.state.orchestrator.id }
  const events: (ThreadReplay | ThreadPatchBatch)[] = []
  // Builds the state from null with every patch received so far, so it works only if the first
  // event is kept and the order is that of arrival.
  const lastWords = (): string => {
    const patches = events.flatMap(({ patches }) => patches)
    const { messages } = apply<CodeSessionState>(null as never, patches)
    const [chunk] = messages.at(-1)!.contentChunks
    return chunk?.type === "text" ? chunk.text : ""
  }
  const subscription = client.stream.thread.subscribe(ofThread, {
    onData: ({ data }) => events.push(data)
  })
  // Waits for the replay before anything is sent. Otherwise the new message could already be part
  // of the first event.
  await vi.waitFor(() => expect(events).toHaveLength(1))
  expect(events[0]).toMatchObject({ firstIndex: 0, previousSessionId: null })

  const message = { ...ofThread, text: "Book the tables.", idempotencyKey: "tables" }
  expect(await client.threads.send.mutate(message)).toEqual({ kind: "sent_to_session" })
  await client.threads.send.mutate(message)
  await bots.clock.pass(minuteMs)
  await vi.waitFor(() => expect(lastWords()).toBe("Done. I keep an eye on it."))
  subscription.unsubscribe()

  // Without `beforeMessageId` the page ends at the newest message: the user's and the reply to it.
  // The next query asks for what lies before the first of these two, with a limit large enough to
  // reach index 0.
  const page = await client.sessions.olderMessages.query({ ...ofThread, limit: 2 })
  expect(page.messages.map(({ role, idempotencyKey }) => [role, idempotencyKey])).toEqual([
    ["user", "user-tables"],
    ["assistant", undefined]
  ])
  const before = { ...ofThread, beforeMessageId: page.messages[0]!.id, limit: 200 }
  expect((await client.sessions.olderMessages.query(before)).firstIndex).toBe(0)
})

it("leaves a browser with its bot when a window that has not heard of it yet holds on", async () => {
  await using bots = await startBots()
  const { computer, threads } = bots.client
  const ofBot = { botId: OSKA_BOT_ID }
  await computer.takeOver.mutate(ofBot)
  // `isHeld` says that the window believes it still drives. That prolongs a hold which exists, but
  // can't begin one: after `giveBack` the same call is refused, and the driver stays "nobody".
  await computer.takeOver.mutate({ ...ofBot, isHeld: true })
  await computer.giveBack.mutate(ofBot)
  await expect(computer.takeOver.mutate({ ...ofBot, isHeld: true })).rejects.toMatchObject({
    data: { computerCode: "not_allowed" }
  })
  const answer = await threads.state.query(ofBot)
  expect(answer).toMatchObject({ state: { browser: { driver: { kind: "nobody" } } } })
})

it("tells every bot that its user is at the computer, until nobody drives any more", async () => {
  await using bots = await startBots()
  const { computer, kivets, threads } = bots.client
  const other = (await kivets.list.query()).kivets.find(({ botId }) => botId !== OSKA_BOT_ID)!
  // Gives the answer's kind when the bot isn't ready, so that a failed comparison shows why.
  const driverOf = async (botId: string) => {
    const answer = await threads.state.query({ botId })
    return answer.kind === "ready" ? answer.state.browser?.driver : answer.kind
  }
  const { until } = await computer.takeOver.mutate({ botId: other.botId })
  const elsewhere = { kind: "elsewhere", botId: other.botId, until }
  expect(await driverOf(OSKA_BOT_ID)).toEqual(elsewhere)
  // Now two browsers are held at once. Giving back the second must not report "nobody", because
  // the first is still driven, with its `until` unchanged.
  await computer.takeOver.mutate({ botId: OSKA_BOT_ID })
  await computer.giveBack.mutate({ botId: OSKA_BOT_ID })
  expect(await driverOf(OSKA_BOT_ID)).toEqual(elsewhere)
  await computer.giveBack.mutate({ botId: other.botId })
  expect(await driverOf(OSKA_BOT_ID)).toEqual({ kind: "nobody" })
})
