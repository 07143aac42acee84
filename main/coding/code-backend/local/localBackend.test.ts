/*
 * Drives whole backends from the `aBackend` fixture through their session routes, from the first
 * message to archiving and deletion. The tests look at three sides of a session: what the routes
 * answer, what notifications tell, and what is attached inside the backend. Restarts are made by
 * closing a backend and starting another from the same `host`, and crashes by killing the
 * runtime's process. Most of the work goes on after a call has returned, so the tests poll for a
 * state before they take the next step. The text of a message and the scripts in `package.json`
 * set the scene for a turn.
 */
import { mkdirSync } from "node:fs"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import { aBackend, aRequest, hearNotifications } from "./fixtures/aBackend.ts"
import type { RunningAppServerCodeBackend } from "./RunningAppServerCodeBackend.ts"

/**
 * Turns and restarts involve other processes, so these waits get 20 seconds in place of the short
 * default of `vi.waitFor`.
 */
const LONG = { timeout: 20_000 }

/**
 * A session at rest has both values at once, "idle" and "blocked". They are compared as one
 * object, so a failure shows the two together.
 */
const waitUntilAtRest = (backend: RunningAppServerCodeBackend, id: string) =>
  vi.waitFor(async () => {
    const { waitKind, status } = await backend.sessionRoutes.byId({ id })
    expect({ waitKind, status }).toEqual({ waitKind: "idle", status: "blocked" })
  }, LONG)

/**
 * Gives each message as one line such as "user: What is in here?". Chunks without text add an
 * empty string, so they leave no trace in it.
 */
const textsOf = async (backend: RunningAppServerCodeBackend, sessionId: string) => {
  const { messages } = await backend.sessionRoutes.messages({ sessionId })
  return messages.map(({ role, contentChunks }) => {
    const chunks = contentChunks as readonly { type: string; text?: string }[]
    return `${role}: ${chunks.map((chunk) => chunk.text ?? "").join("")}`
  })
}

it("makes a session once, shows it when it works, and keeps it over a restart", async () => {
  const host = aBackend()
  const backend = await host.start()
  const heard = hearNotifications(backend)
  const project = await backend.localProjects.create(host.folder, "Notes")
  const request = aRequest(project.id, "What is in here?")
  // The two calls start before either has an answer, so the second can't rely on a finished
  // session. Both must end up with the same id.
  const [session, again] = await Promise.all([
    backend.sessionRoutes.create(request),
    backend.sessionRoutes.create(request)
  ])
  expect(again.id).toBe(session.id)
  expect(session).toMatchObject({ projectId: project.id, idempotencyKey: request.idempotencyKey })
  await waitUntilAtRest(backend, session.id)
  expect((await textsOf(backend, session.id)).at(-1)).toBe("user: What is in here?")
  // Two calls were made, but lists may hear of a new session only once.
  expect(heard.filter(({ type }) => type === "session_created")).toHaveLength(1)

  const listed = await backend.sessionRoutes.list({ projectId: project.id })
  expect(listed.items.map(({ id }) => id)).toEqual([session.id])
  expect(await backend.sessionRoutes.count({ projectId: project.id })).toEqual({ count: 1 })
  await backend.close()

  const next = await host.start()
  expect((await next.sessionRoutes.list({ projectId: project.id })).items).toHaveLength(1)
  // Read through a new backend, so the text must come from what was stored and not from the memory
  // of the first.
  expect((await textsOf(next, session.id)).at(-1)).toBe("user: What is in here?")
})

it("goes on with a turn that the app's end has cut off", async () => {
  const host = aBackend({ "package.json": "{}" })
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Cut")
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "A long day"))
  // Closing earlier could come before the turn has begun, and then there would be nothing to go on
  // with.
  await vi.waitFor(() => expect(backend.hasActiveTurn()).toBe(true), LONG)
  expect((await backend.readTurnsInFlight())?.sessions).toHaveLength(1)
  await backend.close()

  const next = await host.start()
  // No request is sent to the new backend before this. It has to take up the turn by itself.
  await vi.waitFor(() => expect(next.hasActiveTurn()).toBe(true), LONG)
  expect(next.attachedSessions.get(id)?.hasActiveTurn()).toBe(true)
  await next.sessionRoutes.interrupt({ sessionId: id })
  // Checked without polling: once `interrupt` has resolved, the turn must already be over.
  expect(next.hasActiveTurn()).toBe(false)
})

it("goes on with a turn that nobody looks at when the runtime has ended by itself", async () => {
  const host = aBackend({ "package.json": "{}" })
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Cut")
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "Which database?"))
  const waiting = () => backend.pendingAsks.list({}).then(({ asks }) => asks)
  // The turn now waits for an answer, which gives a steady point at which to end the runtime. No
  // page has subscribed to the session.
  await vi.waitFor(async () => expect(await waiting()).toHaveLength(1), LONG)
  // Kept from before the kill, since the process id is read from its connection.
  const before = backend.attachedSessions.get(id)!
  process.kill(before.connection.processId()!, "SIGKILL")
  // The old attachment has to be seen going away first. Otherwise the next wait could be met by
  // the session that was there before the kill.
  await vi.waitFor(() => expect(backend.attachedSessions.get(id)).toBeUndefined(), LONG)
  await vi.waitFor(() => expect(backend.attachedSessions.get(id)).toBeDefined(), LONG)
  // Being attached again isn't enough: the question must also be open again, under the same
  // session id.
  await vi.waitFor(async () => expect(await waiting()).toMatchObject([{ sessionId: id }]), LONG)
})

it("has a turn that ends the runtime again and again wait for its user", async () => {
  // The runtime has begun the group in which a command runs.
  const clean = "kill -9 $(ps -o ppid= -p $(ps -o pgid= -p $$))"
  // From the shell's own id `$$` the script finds its process group, then the parent of the
  // group's leader, and kills that. Each run of the command therefore ends the runtime.
  const host = aBackend({ "package.json": JSON.stringify({ scripts: { clean } }) })
  mkdirSync(join(host.folder, "build"))
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Cut")
  // Counts the ends of runtime processes, which shows how often the turn was tried.
  let ends = 0
  backend.connectionPool.onProcessExit(() => ends++)
  const config = { approvalPolicy: "full" }
  const { id } = await backend.sessionRoutes.create(
    aRequest(projectId, "Clean the build folder", { config })
  )
  const hasFailed = () =>
    vi.waitFor(async () => {
      const { items } = await backend.sessionRoutes.list({ projectId })
      expect(items).toMatchObject([{ id, status: "failed" }])
    }, LONG)
  await hasFailed()
  // The turn is given up after the third end. Without such a limit, each new runtime would run the
  // same command and end again.
  expect(ends).toBe(3)
  // The first value of a new subscription must already carry the failure, so a page that opens
  // late learns the reason, too.
  const { value: patches } = await backend.publishing.subscribe(id).next()
  expect(patches).toMatchObject([{ value: { status: "failed", failureCode: "runtime_ended" } }])

  const { messages } = await backend.sessionRoutes.messages({ sessionId: id })
  // A retry names its turn, and the id is taken from the first message that has one.
  await backend.sessionRoutes.retryTurn({
    sessionId: id,
    turnId: messages.find(({ turnId }) => turnId)!.turnId!,
    idempotencyKey: "once more"
  })
  await hasFailed()
  // A retry by the user gets three tries of its own: 3 ends before and 3 more make 6.
  expect(ends).toBe(6)
  // Another message in place of the failing one must get the session working again.
  await backend.sessionRoutes.enqueueMessage({
    sessionId: id,
    content: [{ type: "text", text: "What is in here?" }],
    idempotencyKey: "instead"
  })
  await waitUntilAtRest(backend, id)
  // Still 6, so the turn that ended the runtime wasn't run again along with the new message.
  expect(ends).toBe(6)
})

it("goes on with what waits behind a stopped turn, when somebody wants it", async () => {
  const host = aBackend({ "package.json": "{}" })
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Queue")
  const { id: sessionId } = await backend.sessionRoutes.create(aRequest(projectId, "A long day"))
  // The message below has to meet a turn at work. With a session at rest there would be nothing to
  // wait behind.
  await vi.waitFor(() => expect(backend.hasActiveTurn()).toBe(true), LONG)
  await backend.sessionRoutes.enqueueMessage({
    sessionId,
    content: [{ type: "text", text: "And then?" }],
    idempotencyKey: "next"
  })
  await backend.sessionRoutes.interrupt({ sessionId })
  // Stopping the turn must not send what is queued. It stays out of the messages until
  // `resumeQueue` is called.
  expect(await textsOf(backend, sessionId)).not.toContain("user: And then?")
  await backend.sessionRoutes.resumeQueue({ sessionId })
  await vi.waitFor(
    async () => expect(await textsOf(backend, sessionId)).toContain("user: And then?"),
    LONG
  )
})

it("changes, copies and deletes sessions, and tells of all of it", async () => {
  const host = aBackend()
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Notes")
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "Look around"))
  await waitUntilAtRest(backend, id)
  // Listening starts only now, so the notifications of making the session and of its first turn
  // are left out.
  const heard = hearNotifications(backend)

  await backend.sessionRoutes.update({ id, projectId, title: "Notes of today" })
  await backend.sessionRoutes.setPinned({ id, pinned: true })
  const pinned = await backend.sessionRoutes.listPinned({})
  expect(pinned.items).toMatchObject([{ id, title: "Notes of today", projectId }])

  const fork = await backend.sessionRoutes.fork({ sessionId: id, idempotencyKey: "copy" })
  expect(fork).toMatchObject({ projectId, forkedFrom: { sessionId: id } })
  // A copy has the same messages in the same order, read under its own id.
  expect(await textsOf(backend, fork.id)).toEqual(await textsOf(backend, id))

  await backend.sessionRoutes.compact({ sessionId: id })
  expect(await backend.sessionRoutes.byId({ id })).toMatchObject({ id, title: "Notes of today" })
  // Compaction gives the session another id in the runtime, while the routes keep answering to the
  // first one, as the line above shows.
  expect(backend.appServerSessionId(id)).not.toBe(id)

  // The project in a request is checked against the one the session belongs to, so a wrong one
  // changes nothing.
  await expect(
    backend.sessionRoutes.update({ id, projectId: "another", title: "No" })
  ).rejects.toThrow(`Session ${id} is not in project another`)
  expect(await backend.sessionRoutes.setArchived({ id, projectId, archived: true })).toMatchObject({
    isArchived: true
  })
  // Archiving also closes the session, though possibly only after the call has returned. The
  // deletion then meets one that isn't attached.
  await vi.waitFor(() => expect(backend.attachedSessions.get(id)).toBeUndefined(), LONG)
  await backend.sessionRoutes.delete({ id, projectId })
  await expect(backend.sessionRoutes.byId({ id })).rejects.toThrow()
  const { items } = await backend.sessionRoutes.list({ projectId, includeArchived: true })
  // The copy outlives the session it was made from. Archived ones are included, so the deleted
  // session can't merely be hidden.
  expect(items.map((session) => session.id)).toEqual([fork.id])
  const ofThisOne = heard.filter(({ data }) => (data as { readonly id?: string }).id === id)
  // The deletion must be the last thing told of this id. A late update after it would bring the
  // session back into lists.
  expect(ofThisOne.at(-1)).toMatchObject({ type: "session_deleted" })
})

it("tells of a pull request by the id that pages know, also after a compaction", async () => {
  // The script prints the address of a pull request, and the output of the command is where it can
  // be found.
  const scripts = { test: "echo Opened https://github.com/oska/app/pull/12" }
  const host = aBackend({ "package.json": JSON.stringify({ scripts }) })
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Notes")
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "Look around"))
  await waitUntilAtRest(backend, id)
  // From here the runtime knows the session by another id, so a notification that passed on the
  // runtime's id would fail the check below.
  await backend.sessionRoutes.compact({ sessionId: id })
  const heard = hearNotifications(backend)
  await backend.sessionRoutes.sendMessage({
    sessionId: id,
    content: [{ type: "text", text: "Fix the failing test" }],
    idempotencyKey: "fix"
  })
  await vi.waitFor(() => {
    const found = heard.find(({ type }) => type === "sessionArtifact_updated")
    expect(found?.data).toMatchObject({ sessionId: id })
  }, LONG)
})

it("knows a compacted session by its first id also after a restart", async () => {
  const host = aBackend({ "package.json": "{}" })
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Notes")
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "Look around"))
  await waitUntilAtRest(backend, id)
  await backend.sessionRoutes.compact({ sessionId: id })
  const content = [{ type: "text" as const, text: "Which database?" }]
  await backend.sessionRoutes.sendMessage({ sessionId: id, content, idempotencyKey: "ask" })
  // Takes the backend as an argument because the question is awaited twice, before the restart and
  // after it.
  const waiting = (one: RunningAppServerCodeBackend) =>
    vi.waitFor(async () => expect((await one.pendingAsks.list({})).asks).toHaveLength(1), LONG)
  await waiting(backend)
  await backend.close()

  const next = await host.start()
  await waiting(next)
  // The runtime goes by the newer id, so the link to the first one must have been kept over the
  // restart.
  expect((await next.pendingAsks.list({})).asks).toMatchObject([{ sessionId: id }])
  await next.sessionRoutes.interrupt({ sessionId: id })
  await next.close()

  // Two backends run side by side on the same host, started one after the other.
  const [last, other] = [await host.start(), await host.start()]
  await last.sessionRoutes.list({ projectId })
  const heard = hearNotifications(last)
  // The change is made through one backend and must be heard in the other, again under the first
  // id.
  await other.sessionRoutes.setArchived({ id, projectId, archived: true })
  const archived = { type: "session_updated", data: { id, isArchived: true } }
  await vi.waitFor(() => expect(heard.at(-1)).toMatchObject(archived), LONG)
})

it("follows a session that rests only as long as a page does", async () => {
  const host = aBackend()
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Notes")
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "Look around"))
  await waitUntilAtRest(backend, id)
  // Stands for an open page: aborting its signal is the same as leaving it.
  const page = new AbortController()
  const events = backend.sessionRoutes.subscribe({ sessionId: id }, page.signal)
  const follow = async () => {
    // An event without changes would be noise for a page, so each one must carry something.
    for await (const event of events) expect(event.data).not.toEqual([])
  }
  const following = follow()
  await vi.waitFor(() => expect(backend.publishing.isViewed(id)).toBe(true))
  page.abort()
  // Waiting for the loop shows that the abort ends the subscription quietly. If it threw, the test
  // would fail here.
  await following
  expect(backend.publishing.isViewed(id)).toBe(false)
})

it("shows a spare session nowhere, and gives it to whoever begins the next one", async () => {
  const host = aBackend()
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Notes")
  // Asking for the models of a project is enough to have a spare session opened for it. No session
  // has been requested yet.
  await backend.config.listModels({ hostKind: "local", projectId })
  await vi.waitFor(() => expect(backend.attachedSessions.list()).toHaveLength(1), LONG)
  const [spare] = backend.attachedSessions.list()
  // The spare is attached, but neither the list nor the count may show it before somebody has
  // begun it.
  expect(await backend.sessionRoutes.list({ projectId })).toEqual({ items: [], nextCursor: null })
  expect(await backend.sessionRoutes.count({ projectId })).toEqual({ count: 0 })

  const session = await backend.sessionRoutes.create(aRequest(projectId, "Look around"))
  // The same id shows that the waiting session was handed over and no second one was opened.
  expect(session.id).toBe(spare?.codeSessionId)
  expect(await backend.sessionRoutes.count({ projectId })).toEqual({ count: 1 })
})

it("archives open sessions while the runtime tells of the same change", async () => {
  const host = aBackend()
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Notes")
  // The answer to the call and the runtime's own message can arrive in either order, so the same
  // steps are run three times.
  for (const name of ["One", "Two", "Three"]) {
    const { id } = await backend.sessionRoutes.create(aRequest(projectId, name))
    await waitUntilAtRest(backend, id)
    const archived = backend.sessionRoutes.setArchived({ id, projectId, archived: true })
    // The answer must be right even if the session is closed in the meantime, which the next line
    // waits for.
    expect(await archived).toMatchObject({ id, isArchived: true })
    await vi.waitFor(() => expect(backend.attachedSessions.get(id)).toBeUndefined(), LONG)
  }
})

it("tells of a session also when nobody can say which project has it", async () => {
  const host = aBackend()
  const backend = await host.start()
  const { id: projectId } = await backend.localProjects.create(host.folder, "Notes")
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "Look around"))
  await waitUntilAtRest(backend, id)
  // From here on each lookup of the project fails, as it might for a session that the catalogue
  // can't find.
  vi.spyOn(backend.catalogue, "listedProjectIdOf").mockRejectedValue(new Error("Gone"))
  const heard = hearNotifications(backend)
  const session = backend.attachedSessions.get(id)!
  // Drops what publishing remembers of the session, so that the following call can't lean on an
  // earlier result.
  backend.publishing.forget(id)
  await backend.publishing.publishAttachedSession(session, { projectChanged: true })
  // The project id must then come from the attached session. The array has one element, so exactly
  // one notification is expected.
  await vi.waitFor(() => expect(heard).toMatchObject([{ data: { id, projectId } }]))
})
