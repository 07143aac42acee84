import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished, vi } from "vitest"
import { AttachmentStore } from "./AttachmentStore.ts"
import { createAttachmentResolver } from "./createAttachmentResolver.ts"
import { handleAttachmentUpload } from "./handleAttachmentUpload.ts"
import {
  checkAttachmentPolicy,
  sanitizeUploadFileName,
  truncatePreservingExtension
} from "./uploadNames.ts"
import { parseUploadTarget } from "./uploadPaths.ts"

const aRoot = () => {
  const root = mkdtempSync(join(tmpdir(), "attachments-"))
  onTestFinished(() => rmSync(root, { recursive: true, force: true }))
  return root
}

const upload = async (
  store: AttachmentStore,
  {
    sessionId = "s1",
    text = "Hello",
    sizeBytes = 5,
    message = "m1"
  }: { sessionId?: string; text?: string; sizeBytes?: number; message?: string } = {}
) => {
  const { uploads } = await store.requestUploads({
    target: { type: "existing_session", sessionId },
    messageIdempotencyKey: message,
    files: [{ fileName: "C:\\notes\\today.txt", mimeType: "text/plain", sizeBytes }]
  })
  const [{ attachmentId, transfer }] = uploads as [(typeof uploads)[number]]
  const { status } = await handleAttachmentUpload({
    body: new Response(text).body,
    pathname: transfer.url,
    store
  })
  return { attachmentId, status }
}

it.each([
  { name: "a\\b/../c\u0007.txt", safe: "c_.txt" },
  { name: "  ", safe: "file" },
  { name: "..", safe: "file" }
])("stores $name as $safe", ({ name, safe }) => {
  expect(sanitizeUploadFileName(name)).toBe(safe)
})

it("shortens a long name by whole letters and keeps its ending", () => {
  expect(truncatePreservingExtension("äöü.txt", 9)).toBe("äö.txt")
  expect(truncatePreservingExtension(`a.${"x".repeat(20)}`, 9)).toBe("a.xxxxxxx")
})

it.each([
  { fileName: "photo.png", mimeType: "image/png", megabytes: 20, rejection: null },
  { fileName: "photo.png", mimeType: "image/png", megabytes: 21, rejection: "too_large" },
  { fileName: "photo.png", mimeType: "", megabytes: 21, rejection: "too_large" },
  { fileName: "data.zip", mimeType: "application/zip", megabytes: 100, rejection: null },
  { fileName: "data.zip", mimeType: "application/zip", megabytes: 101, rejection: "too_large" }
])("answers $fileName of $megabytes MB with $rejection", ({ megabytes, rejection, ...file }) => {
  const sizeBytes = megabytes * 1024 * 1024
  expect(checkAttachmentPolicy({ ...file, sizeBytes })).toBe(rejection)
})

it("takes no address that leads elsewhere", () => {
  const path = "/api/code-attachments/"
  expect(parseUploadTarget(`${path}s/m/a`)).toMatchObject({ attachmentId: "a" })
  for (const bad of ["s/../a", "s/m", "s/m/a/b", "s/%2e%2e/a"]) {
    expect(parseUploadTarget(path + bad)).toBeNull()
  }
})

it.each([
  { text: "Hello", sizeBytes: 5, status: 204, reason: null },
  { text: "Hello", sizeBytes: 4, status: 413, reason: "not_uploaded" },
  { text: "Hello", sizeBytes: 6, status: 400, reason: "not_uploaded" }
])(
  "answers $status for $text with $sizeBytes bytes",
  async ({ text, sizeBytes, status, reason }) => {
    const store = new AttachmentStore(aRoot())
    const { attachmentId, ...uploaded } = await upload(store, { text, sizeBytes })
    expect(uploaded.status).toBe(status)
    expect(await store.confirm([attachmentId])).toEqual(
      reason
        ? { confirmedAttachments: [], unconfirmedAttachments: [{ attachmentId, reason }] }
        : { confirmedAttachments: [attachmentId], unconfirmedAttachments: [] }
    )
  }
)

it("gives a new session what was staged for it, over a restart too", async () => {
  const root = aRoot()
  const store = new AttachmentStore(root)
  const { attachmentId } = await upload(store, { sessionId: "request-1", message: "request-1" })
  const resolver = createAttachmentResolver(store, (path) => `file:${path}`)
  const staged = { sessionIdempotencyKey: "request-1", sessionId: "s9" }
  await resolver.adoptStagedAttachmentsForSession(staged)
  const sent = { messageIdempotencyKey: "request-1", sessionId: "s9" }
  const found = await resolver.resolve({ attachmentId, ...sent })
  expect(found).toMatchObject({ ok: true, value: { name: "C:\\notes\\today.txt", size: 5 } })
  expect(readdirSync(join(root, "request-1"))).toEqual(["request-1"])
  await resolver.commit({ attachmentIds: [attachmentId], ...sent })

  const next = new AttachmentStore(root)
  expect((await next.readById(attachmentId))?.metadata).toMatchObject({
    sessionId: "s9",
    status: "attached"
  })
  expect(await next.resolve({ attachmentId, ...sent, sessionId: "another" })).toBeNull()
})

it("gives the files of a request to its next session when the first one was taken back", async () => {
  const store = new AttachmentStore(aRoot())
  const { attachmentId } = await upload(store, { sessionId: "request-1", message: "request-1" })
  for (const sessionId of ["refused", "s9", "s9"]) {
    await store.adoptStagedAttachmentsForSession({ sessionIdempotencyKey: "request-1", sessionId })
  }
  const sent = { attachmentId, messageIdempotencyKey: "request-1" }
  expect(await store.resolve({ ...sent, sessionId: "s9" })).not.toBeNull()
  expect(await store.resolve({ ...sent, sessionId: "refused" })).toBeNull()
})

it("leaves a copied session its files when the other one is deleted", async () => {
  const store = new AttachmentStore(aRoot())
  const { attachmentId } = await upload(store)
  const sent = { messageIdempotencyKey: "m1", sessionId: "s1" }
  await store.commit({ attachmentIds: [attachmentId], ...sent })
  // Asked again, as its answer was lost.
  for (const copy of ["copy", "copy"]) await store.copySentAttachments("s1", copy)
  await store.deleteSessionAttachments("s1")
  expect((await store.readById(attachmentId))?.metadata.sessionId).toBe("copy")
  // Its messages can be edited, too.
  const edited = { attachmentId, messageIdempotencyKey: "m2", sessionId: "copy" }
  expect(readFileSync((await store.resolve(edited))!.file.path, "utf8")).toBe("Hello")
})

it("keeps files for a session that is still to be made for a day, over restarts", async () => {
  const root = aRoot()
  await new AttachmentStore(root).requestUploads({
    target: {
      type: "new_session",
      projectId: "p",
      sessionIdempotencyKey: "request-1",
      hostKind: "local"
    },
    messageIdempotencyKey: "request-1",
    files: [{ fileName: "today.txt", mimeType: "text/plain", sizeBytes: 5 }]
  })
  const sweep = () => new AttachmentStore(root).sweep(async () => false)
  await sweep()
  expect(readdirSync(join(root, "request-1"))).toEqual(["request-1"])
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 25 * 60 * 60_000 })
  onTestFinished(() => void vi.useRealTimers())
  await sweep()
  await sweep()
  expect(readdirSync(root)).toEqual([])
})

it("keeps a sent file for its session when what is known of it can't be read", async () => {
  const root = aRoot()
  const store = new AttachmentStore(root)
  const { attachmentId } = await upload(store)
  await store.commit({
    attachmentIds: [attachmentId],
    messageIdempotencyKey: "m1",
    sessionId: "s1"
  })
  // As a power cut leaves a file that was not on the disk yet.
  writeFileSync(join(root, "s1", "m1", `${attachmentId}.json`), "")
  await new AttachmentStore(root).sweep(async () => true)
  expect(readdirSync(join(root, "s1", "m1"))).toHaveLength(2)
})

it("clears what nobody needs, and in doubt nothing", async () => {
  const root = aRoot()
  const store = new AttachmentStore(root)
  const kept = await upload(store, { sessionId: "kept", message: "sent" })
  await store.commit({
    attachmentIds: [kept.attachmentId],
    messageIdempotencyKey: "sent",
    sessionId: "kept"
  })
  await upload(store, { sessionId: "kept", message: "unsent" })
  await upload(store, { sessionId: "gone" })
  writeFileSync(join(root, "kept", "stray"), "")
  writeFileSync(join(root, "kept", "sent", "stray"), "")
  mkdirSync(join(root, "no id"))

  // Another run of the app: nobody writes a message any more.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 25 * 60 * 60_000 })
  onTestFinished(() => void vi.useRealTimers())
  const next = new AttachmentStore(root)
  await next.sweep(async (id) => id !== "gone")
  expect(readdirSync(root)).toEqual(["kept"])
  expect(readdirSync(join(root, "kept"))).toEqual(["sent"])
  expect(readdirSync(join(root, "kept", "sent"))).toHaveLength(2)
  expect(await next.readById(kept.attachmentId)).not.toBeNull()

  await next.deleteSessionAttachments("kept")
  expect(existsSync(join(root, "kept"))).toBe(false)
})
