/*
 * Drives the coding routes through a real client, from creating a session to queueing, steering,
 * retrying and uploading. Most tests start a service with a clock that they move by hand, then
 * poll with vi.waitFor, because events reach a follower in their own time. A FollowedSession
 * gathers the events of one session into a state, which is compared with what the plain queries
 * answer. The upload test builds its own server instead and moves no clock.
 */
import { createTRPCClient, httpLink } from "@trpc/client"
import { once } from "node:events"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { expect, it, vi } from "vitest"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import type { NewSession } from "#shared/service/code/sessions.ts"
import { transformer } from "#shared/service/transformer.ts"
import { CloudData } from "../base/CloudData.ts"
import { CloudService } from "../CloudService.ts"
import { firstPeople } from "../people/People.ts"
import { FollowedSession } from "./fixtures/FollowedSession.ts"
import { startCoding } from "./fixtures/startCoding.ts"
import { codeProjectIds } from "./projects/firstProjects.ts"

const minuteMs = 60_000
const text = (text: string) => [{ type: "text" as const, text }]

/**
 * The prompt doubles as the idempotency key, so two orders with the same prompt count as one
 * unless fields brings another key.
 */
const anOrder = (prompt: string, fields: Partial<NewSession> = {}): NewSession => ({
  projectId: codeProjectIds.webShop,
  hostKind: "cloud-sandbox",
  idempotencyKey: prompt,
  content: text(prompt),
  ...fields
})

/**
 * Compares only the named fields of the error's data, so a test can check a code, a reason or
 * both.
 */
const refusedWith = (data: object) =>
  expect.objectContaining({ data: expect.objectContaining(data) })

it("has two weeks of work: three sessions run, and one waits for an answer", async () => {
  await using coding = await startCoding()
  const { client } = coding
  const everything = { includeArchived: true, includePinned: true, limit: 25 }
  const found = []
  let cursor: string | null = null
  // The first page is asked for with a null cursor, hence the check at the end. At 25 a page, 60
  // sessions take three requests.
  do {
    const page: Awaited<ReturnType<typeof client.sessions.list.query>> =
      await client.sessions.list.query({ ...everything, cursor })
    found.push(...page.items)
    cursor = page.nextCursor
  } while (cursor)
  // Counted by id, so a session that came on two pages would not make up for one that is missing.
  expect(new Set(found.map(({ id }) => id)).size).toBe(60)
  expect(found.filter(({ status }) => status === "active")).toHaveLength(3)
  const [waiting, ...others] = found.filter(({ waitKind }) => waitKind === "question")
  expect(others).toEqual([])

  const { id: sessionId } = waiting!
  const followed = new FollowedSession(client, sessionId)
  // The first event brings the state, and the id of the pending question is read from it.
  await vi.waitFor(() => expect(followed.events).toHaveLength(1))
  const [callbackId = ""] = followed.state.pendingCallbackIds ?? []
  const answers = [{ question: "Who counts the drawer?", answer: "One person" }]
  const answer = { sessionId, callbackId, result: { answers, canceled: false } }
  await client.sessions.respondToCallback.mutate(answer)
  await coding.clock.pass(minuteMs)
  await vi.waitFor(() => expect(followed.said).toContain("waiting for your review"))
  // A second answer to the same question is a conflict, while an id that was never asked about has
  // a reason of its own.
  await expect(client.sessions.respondToCallback.mutate(answer)).rejects.toEqual(
    refusedWith({ code: "CONFLICT" })
  )
  await expect(
    client.sessions.respondToCallback.mutate({ ...answer, callbackId: "another" })
  ).rejects.toEqual(refusedWith({ reason: "unknown_callback" }))
  followed.leave()
})

it("works while somebody follows, and tells the lists", async () => {
  await using coding = await startCoding()
  const { client, clock } = coding
  const heard: string[] = []
  const isListening = vi.fn()
  const news = client.notifications.events.subscribe(
    {},
    { onStarted: isListening, onData: ({ data }) => heard.push(data.type) }
  )
  // The session may only be created once the subscription has begun, or its session_created could
  // be missed.
  await vi.waitFor(() => expect(isListening).toHaveBeenCalled(), { timeout: 20_000 })

  const order = anOrder("Fix the failing test")
  const session = await client.sessions.create.mutate(order)
  // Sending the same order again gives the session that is there and makes no second one.
  expect(await client.sessions.create.mutate(order)).toMatchObject({ id: session.id })
  expect(session).toMatchObject({ status: "created", projectId: codeProjectIds.webShop })
  const followed = new FollowedSession(client, session.id)
  await vi.waitFor(() => expect(followed.events).toHaveLength(1))
  // One event is enough for the user's message and the place of the answer, before any work is
  // done.
  expect(followed.state).toMatchObject({ status: "starting", messages: [{ role: "user" }, {}] })

  // Far enough for the turn to be at work, but not to its end. The minute after that finishes it.
  await clock.pass(2500)
  await vi.waitFor(() => expect(followed.events.length).toBeGreaterThan(5))
  expect(followed.state.status).toBe("running")
  await clock.pass(minuteMs)
  await vi.waitFor(() => expect(followed.state.status).toBe("waiting"))
  expect(followed.said).toContain("all tests pass again")
  expect(followed.state.activeTurn).toBeUndefined()

  const ended = await client.sessions.byId.query({ id: session.id })
  // The same moment has two names: a follower sees "waiting", and the session's record says
  // "blocked". It also counts as unseen although somebody followed it.
  expect(ended).toMatchObject({ title: "Fix the failing test", status: "blocked", isUnseen: true })
  const { artifacts } = await client.sessions.listArtifacts.query({ sessionId: session.id })
  expect(artifacts).toMatchObject([{ provider: "github", details: { state: "open" } }])
  await vi.waitFor(() => expect(heard[0]).toBe("session_created"))
  expect(heard.slice(1)).toContain("session_updated")
  followed.leave()
  news.unsubscribe()
})

// Two followers watch the same session. One leaves halfway and continues after a restart, and must
// then hold the same state as the one that stayed.
it("goes on after the last event, also when the service was away", async () => {
  await using coding = await startCoding()
  const { id } = await coding.client.sessions.create.mutate(anOrder("Add a wish list"))
  const whole = new FollowedSession(coding.client, id)
  const cut = new FollowedSession(coding.client, id)
  // Both need their first event before time moves, so that they start from the same point.
  await vi.waitFor(() => expect([whole, cut].every(({ events }) => events.length > 0)).toBe(true))
  await coding.clock.pass(4000)
  await vi.waitFor(() => expect(cut.events.length).toBeGreaterThan(3))
  cut.leave()
  await coding.clock.pass(minuteMs)
  await vi.waitFor(() => expect(whole.state.status).toBe("waiting"))
  whole.leave()

  // The restarted service has to know the session and its events from what was stored.
  await using again = await coding.restart()
  // Given cut, it goes on from the last event that cut received.
  const resumed = new FollowedSession(again.client, id, cut)
  await vi.waitFor(() => expect(resumed.events).toHaveLength(1))
  // A change at the path "/" would replace the whole state. Without one, the event builds on what
  // cut already had.
  expect(resumed.events[0]?.data).not.toContainEqual(expect.objectContaining({ path: "/" }))
  expect(resumed.state).toEqual(whole.state)
  resumed.leave()

  // Only the events are filled in, hence the cast. Their id is one that the service can't continue
  // from, and the follower is told so.
  const lost = new FollowedSession(again.client, id, {
    events: [{ id: "999999", data: [] }]
  } as unknown as FollowedSession)
  await vi.waitFor(() => expect(lost.error).toEqual(refusedWith({ reason: "cursor_gone" })))
})

it("keeps messages for their turn, and the one that somebody changes a little longer", async () => {
  await using coding = await startCoding()
  const { client, clock } = coding
  const { id: sessionId } = await client.sessions.create.mutate(anOrder("Add a wish list"))
  const next = { sessionId, content: text("Now in Danish"), idempotencyKey: "next" }
  // While a turn runs a message can only be queued. The refusal does not use up the key "next",
  // which the queue accepts right after.
  await expect(client.sessions.sendMessage.mutate(next)).rejects.toEqual(
    refusedWith({ code: "BAD_REQUEST", reason: "turn_running" })
  )
  const { queueItemId } = await client.sessions.enqueueMessage.mutate(next)
  // Queueing it twice under one key gives the same item.
  expect(await client.sessions.enqueueMessage.mutate(next)).toEqual({ queueItemId })

  const edited = vi.fn()
  const edit = { sessionId, queueItemId, editId: "edit" }
  // The open edit holds the item back for as long as it lasts.
  client.sessions.startQueuedMessageEdit.subscribe(edit, { onData: edited })
  await vi.waitFor(() => expect(edited).toHaveBeenCalledOnce())
  await clock.pass(minuteMs)
  const followed = new FollowedSession(client, sessionId)
  await vi.waitFor(() => expect(followed.events).toHaveLength(1))
  // The first turn is over, and the item would have begun by now if nobody were changing it.
  expect(followed.state).toMatchObject({ status: "waiting", turnQueue: { items: [{}] } })

  await client.sessions.saveQueuedMessageEdit.mutate({
    ...edit,
    clientMessageId: "next",
    content: text("Now in Danish and Frisian"),
    idempotencyKey: "saved"
  })
  // Saving lets the item go, and its turn begins without the clock being moved.
  await vi.waitFor(() => expect(followed.state.activeTurn).toMatchObject({ queueItemId }))
  // The message keeps the key it was queued with; "saved" belongs to the save alone. The undefined
  // ones are the agent's answers.
  expect(followed.state.messages.map(({ idempotencyKey }) => idempotencyKey)).toEqual([
    "Add a wish list",
    undefined,
    "next",
    undefined
  ])
  // A steer names the turn it is meant for, so it can't land in a later one.
  const expectedTurnId = followed.state.activeTurn!.id
  const steer = { sessionId, content: text("No Frisian"), idempotencyKey: "steer", expectedTurnId }
  await client.sessions.steerMessage.mutate(steer)
  await clock.pass(minuteMs)
  await vi.waitFor(() => expect(followed.state.status).toBe("waiting"))
  // The steering message stands just before the last answer, hence the second from the end.
  expect(followed.state.messages.at(-2)).toMatchObject({ source: "turn_steer" })
  // The turn it names has ended. A new key is needed, as "steer" would be a repeat of the message
  // already taken.
  await expect(
    client.sessions.steerMessage.mutate({ ...steer, idempotencyKey: "late" })
  ).rejects.toEqual(refusedWith({ code: "CONFLICT" }))
  followed.leave()
})

it("stops, and does a turn again that broke off", async () => {
  await using coding = await startCoding()
  const { client, clock } = coding
  const order = anOrder("Look around while there is trouble")
  const { id: sessionId, projectId } = await client.sessions.create.mutate(order)
  await clock.pass(minuteMs)
  // This list has the answer first, unlike a follower's state, which begins with the user's
  // message.
  const [failed] = (await client.sessions.messages.query({ sessionId })).messages
  expect(failed).toMatchObject({ turnError: { code: "overloaded" } })
  expect(await client.sessions.byId.query({ id: sessionId })).toMatchObject({ status: "failed" })
  const retry = { sessionId, turnId: failed!.turnId!, idempotencyKey: "again" }
  await client.sessions.retryTurn.mutate(retry)
  // Long enough for the retry to be under way, and short enough that cancel still finds something
  // to stop.
  await clock.pass(800)
  const stopped = await client.sessions.cancel.mutate({ id: sessionId, projectId })
  expect(stopped).toMatchObject({ status: "blocked", waitKind: "idle" })
  await clock.pass(minuteMs)
  const { messages } = await client.sessions.messages.query({ sessionId })
  // Still one question and one answer: the retry took the place of the failed answer and added
  // none.
  expect(messages).toHaveLength(2)
  // A stopped answer counts as complete, and only its chunk tells that it was interrupted.
  expect(messages[0]).toMatchObject({
    status: "complete",
    contentChunks: [{ isInterrupted: true }]
  })
})

it("begins what waits behind a turn that broke off only when somebody wants it", async () => {
  await using coding = await startCoding()
  const { client, clock } = coding
  const order = anOrder("Look around while there is trouble")
  const { id: sessionId } = await client.sessions.create.mutate(order)
  const next = { sessionId, content: text("Now in Danish"), idempotencyKey: "next" }
  const { queueItemId } = await client.sessions.enqueueMessage.mutate(next)
  await clock.pass(minuteMs)
  const followed = new FollowedSession(client, sessionId)
  await vi.waitFor(() => expect(followed.events).toHaveLength(1))
  // After a turn that broke off the queue is paused. After one that ended well, the next item
  // begins by itself.
  expect(followed.state.turnQueue).toMatchObject({ paused: true, items: [{ queueItemId }] })
  await client.sessions.resumeQueue.mutate({ sessionId })
  await vi.waitFor(() => expect(followed.state.activeTurn).toMatchObject({ queueItemId }))
  followed.leave()
})

it("lets each person see their own projects", async () => {
  const data = CloudData.open(":memory:")
  // Both services work on the same data, so one person's change can be seen by the other.
  await using nora = await startCoding(firstPeople[0].id, data)
  await using idris = await startCoding(firstPeople[1].id, data)
  const { timetable, readingList, milkLedger } = codeProjectIds
  const read = (id: string) => nora.client.projects.byId.query({ id })
  // There are two degrees of access: a project that may be read refuses changes with FORBIDDEN,
  // and one that may not be read looks as if it did not exist.
  expect(await read(timetable)).toMatchObject({ isReadOnly: true })
  await expect(read(readingList)).rejects.toEqual(refusedWith({ code: "NOT_FOUND" }))
  await expect(nora.client.projects.update.mutate({ id: timetable, name: "Mine" })).rejects.toEqual(
    refusedWith({ code: "FORBIDDEN" })
  )
  await idris.client.projects.update.mutate({ id: timetable, name: "Evening timetable" })
  // The new name shows at once, so both read one project and not a copy each.
  expect(await read(timetable)).toMatchObject({ name: "Evening timetable" })
  expect((await idris.client.sessions.list.query({})).items).toEqual([])

  await expect(
    nora.client.sessions.create.mutate(anOrder("Read it", { projectId: milkLedger }))
  ).rejects.toEqual(refusedWith({ reason: "repository_selection_invalid" }))
  const created = await nora.client.projects.create.mutate({
    name: "Tide clock",
    repositories: [
      { repoUrl: "https://github.com/noralindqvist/tide-clock.git", defaultBranch: "main" }
    ]
  })
  // The provider and the name are worked out from the address: its last part without ".git" gives
  // "tide-clock".
  expect(created.repositories).toMatchObject([{ provider: "github", repoName: "tide-clock" }])
})

it("has only so many sessions at work", async () => {
  await using coding = await startCoding()
  const begin = (index: number) =>
    coding.client.sessions.create.mutate(
      anOrder("Add a wish list", { idempotencyKey: `order ${index}` })
    )
  // Each order has a key of its own, or all 20 would be the same session. Refusals are expected,
  // so the results are gathered with allSettled.
  const answers = await Promise.allSettled(Array.from({ length: 20 }, (_, index) => begin(index)))
  expect(answers[0]).toMatchObject({ status: "fulfilled" })
  // Some are at work from the beginning.
  const rateLimit = { reason: { kind: "user_concurrent_limit" }, quota: 20 }
  // Three sessions run from the start, so 20 more would make 23 against a quota of 20.
  expect(answers.at(-1)).toEqual({
    status: "rejected",
    reason: refusedWith({ code: "TOO_MANY_REQUESTS", rateLimit })
  })
})

it("takes files, and a message once though its answer was lost", async () => {
  const service = new CloudService(CloudData.open(":memory:"))
  service.welcomesStrangers = true
  // No clock is moved here, so the first turn has to be over at once, or sendMessage would be
  // refused because a turn is running.
  service.answersTimesLonger = 0
  const server = createServer((request, response) => void service.answer(request, response))
  // Port 0 lets the system choose a free one, which can be read only once the server listens.
  await once(server.listen(0, "127.0.0.1"), "listening")
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const client = createTRPCClient<CodeRouter>({
    links: [httpLink({ url: origin + CODE_TRPC_PATH, transformer })]
  })
  const { id: sessionId } = await client.sessions.create.mutate(anOrder("Look around"))

  const target = { type: "existing_session" as const, sessionId }
  // The size has to fit the body sent below: "PNG" and "!" make 4 bytes.
  const file = { fileName: "label.png", mimeType: "image/png", sizeBytes: 4 }
  const { uploads } = await client.attachments.requestUploads.mutate({
    target,
    messageIdempotencyKey: "label",
    files: [file, file]
  })
  // The same file is asked for twice and gets two ids. Only the first is uploaded, so the second
  // can show what confirming a missing one gives.
  const [{ transfer }, { attachmentId: missing }] = uploads as [
    (typeof uploads)[0],
    (typeof uploads)[0]
  ]
  // Only the path and the query of the given address are used, on the origin of this test's
  // server.
  const { pathname, search } = new URL(transfer.url)
  const { method, headers } = transfer
  await fetch(origin + pathname + search, { method, headers, body: "\u0089PNG".slice(1) + "!" })
  const attachmentIds = uploads.map(({ attachmentId }) => attachmentId)
  expect(await client.attachments.confirmUploads.mutate({ target, attachmentIds })).toEqual({
    confirmedAttachments: [attachmentIds[0]],
    unconfirmedAttachments: [{ attachmentId: missing, reason: "not_uploaded" }]
  })
  const resources = [{ id: attachmentIds[0]!, target: "attachment" as const }]
  const resolved = await client.sessions.resolveMessageResources.query({ sessionId, resources })
  expect(Object.values(resolved)).toMatchObject([{ display: { name: "label.png" } }])

  const message = { sessionId, content: text("Use this label"), idempotencyKey: "label" }
  // The message is taken but its answer never arrives, so to the client it looks like a failure.
  service.fault = { path: "sendMessage", isLost: true }
  await expect(client.sessions.sendMessage.mutate(message)).rejects.toThrow()
  service.fault = {}
  await client.sessions.sendMessage.mutate(message)
  const { messages } = await client.sessions.messages.query({ sessionId })
  // Two turns with a question and an answer each make 4. Had the repeated message counted twice,
  // there would be more.
  expect(messages).toHaveLength(4)
  // Connections that are kept alive could otherwise hold up the closing of the server.
  server.closeAllConnections()
  server.close()
})

it("refuses what only a machine with the app can answer", async () => {
  await using coding = await startCoding()
  const { client } = coding
  const { items } = await client.sessions.list.query({ limit: 1 })
  // A session that exists, so the refusals can't come from an unknown id.
  const sessionId = items[0]!.id
  const refused = [
    client.sessions.fork.mutate({ sessionId, idempotencyKey: "fork" }),
    client.sessions.compact.mutate({ sessionId }),
    client.sessions.backgroundProcessOutput.query({ sessionId, processId: "1" }),
    client.projectLinks.resolveRoot.query({ rootPath: "/home/nora", readOnly: true }),
    client.pendingAsks.list.query({})
  ]
  // With the status taken out, a refusal leaves only its reason, and a call that succeeded would
  // show its value instead.
  for (const { status, ...result } of await Promise.allSettled(refused)) {
    expect(status).toBe("rejected")
    expect(result).toEqual({
      reason: refusedWith({ code: "METHOD_NOT_SUPPORTED", reason: "not_served_here" })
    })
  }
})
