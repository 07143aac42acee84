/*
 * Begins sessions through `sessionRoutes.create` on backends from the `aBackend` fixture and
 * checks what is left after a restart, a refused try or a broken file store. A restart is played
 * by closing one backend and starting the next from the same `app`. Where a request must be
 * recognised again, both get a `CreatedSessions` over the same settings, since that is how the key
 * of a request outlives the first backend. Several tests open a spare session first, so that one
 * which is wrongly taken, listed or counted shows up in the result.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished, vi } from "vitest"
import { AttachmentStore } from "../../attachments/AttachmentStore.ts"
import { createAttachmentResolver } from "../../attachments/createAttachmentResolver.ts"
import { CreatedSessions } from "../../host/CreatedSessions.ts"
import { aBackend, aRequest } from "../fixtures/aBackend.ts"
import type { RunningAppServerCodeBackend } from "../RunningAppServerCodeBackend.ts"

const LONG = { timeout: 20_000 }

/** They outlive the app's runs. */
function keptSettings() {
  // The map belongs to the test and not to a backend, so a second `CreatedSessions` over the same
  // settings reads what the first has written.
  const kept = new Map<string, unknown>()
  return {
    getSetting: (key: string) => kept.get(key),
    // `set` gives back the map, which holds at least one entry after a write, so the result is
    // true.
    setSetting: (key: string, value: unknown) => kept.set(key, value).size > 0
  }
}

/**
 * Asks for a spare session and waits until one is attached. `warm` isn't awaited, so without the
 * polling a test could go on before there is a spare.
 */
const openSpare = async (backend: RunningAppServerCodeBackend, projectId: string) => {
  backend.spares.warm(projectId)
  const isOpen = () =>
    backend.attachedSessions.list().some((session) => backend.spares.isSpare(session.codeSessionId))
  await vi.waitFor(() => expect(isOpen()).toBe(true), LONG)
}

// The backend is closed after the create, and the same request is then sent to the next one, as a
// page would that never got its answer.
it("finds the session of a request whose answer was lost with the app, though a spare one waits", async () => {
  const app = aBackend({ "package.json": "{}" })
  const settings = keptSettings()
  const backend = await app.start({ createdSessions: new CreatedSessions(settings) })
  const { id: projectId } = await backend.localProjects.create(app.folder, "Notes")
  const request = aRequest(projectId, "A long day", { config: { reasoningEffort: "high" } })
  const { id } = await backend.sessionRoutes.create(request)
  await backend.close()

  const next = await app.start({ createdSessions: new CreatedSessions(settings) })
  // With a spare at hand, a request that isn't recognised could simply be given that one. The id
  // below would then differ.
  await openSpare(next, projectId)
  // At work it takes no settings.
  await vi.waitFor(() => expect(next.hasActiveTurn()).toBe(true), LONG)
  // The request carries the same idempotency key as before, so it must lead to the first session.
  expect((await next.sessionRoutes.create(request)).id).toBe(id)
  expect(await next.sessionRoutes.count({ projectId })).toEqual({ count: 1 })
  const { messages } = await next.sessionRoutes.messages({ sessionId: id })
  // One user message shows that the repeated request hasn't sent its text a second time.
  expect(messages.filter(({ role }) => role === "user")).toHaveLength(1)
})

it("knows after a restart which request has made a session, and which one it is a copy of", async () => {
  const app = aBackend()
  const settings = keptSettings()
  const backend = await app.start({ createdSessions: new CreatedSessions(settings) })
  const { id: projectId } = await backend.localProjects.create(app.folder, "Notes")
  const request = aRequest(projectId, "Look around")
  const { id: sessionId } = await backend.sessionRoutes.create(request)
  // The entry id of a message can come later than the message itself. The copy is expected to name
  // this entry, so it is read before the fork.
  const entryId = await vi.waitFor(async () => {
    const { messages } = await backend.sessionRoutes.messages({ sessionId })
    expect(messages[0]?.forkEntryId).toBeDefined()
    return messages[0]?.forkEntryId
  }, LONG)
  // No entry is named here, yet `forkedFrom` must hold the one of the first message.
  const fork = await backend.sessionRoutes.fork({ sessionId, idempotencyKey: "copy" })
  const copied = { sessionId, entryId }
  expect(fork).toMatchObject({ idempotencyKey: "copy", forkedFrom: copied })
  // Its id in the runtime is another one then.
  await backend.sessionRoutes.compact({ sessionId })
  await backend.close()

  const next = await app.start({ createdSessions: new CreatedSessions(settings) })
  const { items } = await next.sessionRoutes.list({ projectId })
  const { idempotencyKey } = request
  const expected = [expect.objectContaining({ id: sessionId, idempotencyKey }), fork]
  // The comparison looks at its first argument only, which is enough for two items: the fork goes
  // last in whichever order the list has them.
  expect(items.toSorted((one) => (one.id === fork.id ? 1 : -1))).toEqual(expected)
  expect(await next.sessionRoutes.byId({ id: fork.id })).toMatchObject({ forkedFrom: copied })
})

it("keeps a session that begins without a message", async () => {
  const app = aBackend()
  const backend = await app.start()
  const { id: projectId } = await backend.localProjects.create(app.folder, "Notes")
  await openSpare(backend, projectId)
  // Neither text nor content is given, so no message could be what keeps this session.
  const { id } = await backend.sessionRoutes.create(aRequest(projectId, "", { content: [] }))
  await backend.close()
  // Exactly one id is expected, so the spare of the first run must not turn up as a session of its
  // own.
  const { items } = await (await app.start()).sessionRoutes.list({ projectId })
  expect(items.map((session) => session.id)).toEqual([id])
})

it("makes a session with its file after a first try was refused", async () => {
  const root = mkdtempSync(join(tmpdir(), "attachments-"))
  onTestFinished(() => rmSync(root, { recursive: true, force: true }))
  const store = new AttachmentStore(root)
  const app = aBackend()
  const backend = await app.start({ attachments: createAttachmentResolver(store, String) })
  const { id: projectId } = await backend.localProjects.create(app.folder, "Notes")
  // The upload comes before its session exists. Until then this key stands in for the session id,
  // and it is the key of the first message as well.
  const sessionIdempotencyKey = "with-a-file"
  const { uploads } = await store.requestUploads({
    target: { type: "new_session", projectId, sessionIdempotencyKey, hostKind: "local" },
    messageIdempotencyKey: sessionIdempotencyKey,
    files: [{ fileName: "today.txt", mimeType: "text/plain", sizeBytes: 0 }]
  })
  const { attachmentId } = uploads[0]!
  const place = { sessionId: sessionIdempotencyKey, messageIdempotencyKey: sessionIdempotencyKey }
  // The upload was announced with 0 bytes, so an empty body fits it. The type of `body` allows
  // null, hence the fallback.
  await store.store({ ...place, attachmentId }, new Response("").body ?? new ReadableStream())
  const request = aRequest(projectId, "Look at this", { idempotencyKey: sessionIdempotencyKey })
  const content = [
    ...request.content,
    { type: "resource_id" as const, subType: "attachment" as const, id: attachmentId }
  ]
  // The unknown model makes the create fail although the file is fine. The file must stay usable
  // for the next try.
  await expect(
    backend.sessionRoutes.create({ ...request, content, config: { model: "none such" } })
  ).rejects.toThrow()
  const { id } = await backend.sessionRoutes.create({ ...request, content })
  // The metadata now names the real session id in place of the key under which the file was
  // uploaded.
  expect((await store.readById(attachmentId))?.metadata).toMatchObject({
    sessionId: id,
    status: "attached"
  })
})

it("leaves no empty session behind when a message's file can't be read", async () => {
  const app = aBackend()
  const store = new AttachmentStore(join(app.folder, "..", "attachments"))
  const attachments = {
    ...createAttachmentResolver(store, String),
    // This has to follow the spread, because the later property wins. The other parts of the
    // resolver stay as they are.
    resolve: () => Promise.reject(new Error("The disk is broken"))
  }
  const backend = await app.start({ attachments })
  const { id: projectId } = await backend.localProjects.create(app.folder, "Notes")
  const content = [{ type: "resource_id" as const, subType: "attachment" as const, id: "one" }]
  const creating = backend.sessionRoutes.create(aRequest(projectId, "", { content }))
  await expect(creating).rejects.toThrow("The disk is broken")
  // The rejection alone wouldn't show whether a session had been made before the file was read.
  expect((await backend.sessionRoutes.list({ projectId })).items).toEqual([])
})
