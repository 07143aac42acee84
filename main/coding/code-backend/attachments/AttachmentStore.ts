import { randomUUID } from "node:crypto"
import {
  copyFile,
  link,
  lstat,
  mkdir,
  readdir,
  readFile,
  readlink,
  rename,
  rm,
  symlink,
  writeFile
} from "node:fs/promises"
import { basename, join } from "node:path"
import { setTimeout as pause } from "node:timers/promises"
import { z } from "zod"
import type { Transfer, UploadTarget } from "#shared/service/code/attachments.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { AttachmentPlaces } from "./AttachmentPlaces.ts"
import { streamToFile, type UploadOutcome } from "./streamToFile.ts"
import {
  AttachmentPolicyError,
  checkAttachmentPolicy,
  sanitizeUploadFileName,
  truncatePreservingExtension,
  type AnnouncedFile
} from "./uploadNames.ts"
import { isPathId, uploadPathOf, type AttachmentTarget } from "./uploadPaths.ts"

const ATTACHMENT_DIR_MODE = 0o700
const META_SUFFIX = ".json"
/** A file whose message was never sent. */
const STALE_RESERVATION_MS = 24 * 60 * 60_000
const WRITE_ATTEMPTS = 3

const MetadataSchema = z.object({
  attachmentId: z.string(),
  fileName: z.string(),
  safeFileName: z.string(),
  mimeType: z.string(),
  sizeBytes: z.number(),
  status: z.enum(["pending_upload", "uploaded", "attached"]),
  createdAt: z.number(),
  sessionId: z.string(),
  /** The session was still to be made. */
  isForNewSession: z.boolean().optional()
})
type Metadata = z.infer<typeof MetadataSchema>

export interface StoredAttachment {
  readonly file: {
    readonly mimeType: string
    readonly name: string
    readonly path: string
    /** In bytes. */
    readonly size: number
  }
  readonly folder: string
  readonly metadata: Metadata
}

type UnconfirmedReason = "not_uploaded" | "confirmation_failed" | "check_failed"

const logger = getLogger("CodeAttachments")

/**
 * The files of messages to coding sessions on this machine, in a folder for each session and in it one for
 * each message. Files for a session that is still to be made lie under the key of its request.
 */
export class AttachmentStore {
  readonly #rootDir: string
  /** By attachment, where its bytes are awaited or were taken. */
  readonly #reservations = new Map<string, AttachmentTarget>()
  /** Read from the disk once. */
  #places: Promise<AttachmentPlaces> | null = null

  constructor(rootDir: string) {
    this.#rootDir = rootDir
  }

  attachmentRoot(sessionId: string): string {
    return join(this.#rootDir, sessionId)
  }

  /** Nothing is reserved when one of the files can't be taken. */
  async requestUploads({
    target,
    messageIdempotencyKey,
    files
  }: {
    readonly target: UploadTarget
    readonly messageIdempotencyKey: string
    readonly files: readonly AnnouncedFile[]
  }): Promise<{ uploads: { attachmentId: string; transfer: Transfer }[] }> {
    const sessionId =
      target.type === "new_session" ? target.sessionIdempotencyKey : target.sessionId
    for (const file of files) {
      const rejection = checkAttachmentPolicy(file)
      if (rejection) throw new AttachmentPolicyError(rejection, file.fileName)
    }
    const uploads = await Promise.all(
      files.map(async (file) => {
        const place = { sessionId, messageIdempotencyKey, attachmentId: randomUUID() }
        await this.#reserve(place, file, target.type === "new_session")
        const transfer = {
          url: uploadPathOf(place),
          method: "PUT",
          headers: {},
          credentials: "same-origin" as const
        }
        return { attachmentId: place.attachmentId, transfer }
      })
    )
    return { uploads }
  }

  async store(
    target: AttachmentTarget,
    stream: AsyncIterable<Uint8Array>
  ): Promise<UploadOutcome | "unknown"> {
    const metadata = await this.#readMetadata(target)
    if (!metadata || metadata.status === "attached") return "unknown"
    const path = this.#bytesPath(target, metadata)
    // A page that has waited too long sends it again, beside the first.
    const partial = `${join(this.#folderOf(target), target.attachmentId)}.${randomUUID()}.part`
    const outcome = await streamToFile(stream, partial, metadata.sizeBytes)
    if (outcome !== "stored") {
      await rm(partial, { force: true })
      return outcome
    }
    try {
      await rename(partial, path)
      await this.#writeMetadata(target, { ...metadata, status: "uploaded" })
    } catch (error) {
      logger.error("Failed to keep an attachment", { error })
      return "write_failed"
    }
    ;(await this.#knownPlaces()).add(target)
    return "stored"
  }

  async confirm(attachmentIds: readonly string[]): Promise<{
    confirmedAttachments: string[]
    unconfirmedAttachments: { attachmentId: string; reason: UnconfirmedReason }[]
  }> {
    const confirmedAttachments: string[] = []
    const unconfirmedAttachments: { attachmentId: string; reason: UnconfirmedReason }[] = []
    for (const attachmentId of attachmentIds) {
      const target = this.#reservations.get(attachmentId)
      const reason = target ? await this.#verify(target) : "not_uploaded"
      if (reason) unconfirmedAttachments.push({ attachmentId, reason })
      else confirmedAttachments.push(attachmentId)
    }
    return { confirmedAttachments, unconfirmedAttachments }
  }

  async read(target: AttachmentTarget): Promise<StoredAttachment | null> {
    const metadata = await this.#readMetadata(target)
    if (!metadata || metadata.status === "pending_upload") return null
    const path = this.#bytesPath(target, metadata)
    const found = await lstat(path).catch(() => null)
    if (!found?.isFile()) return null
    const { fileName: name, mimeType } = metadata
    const file = { mimeType, name, path, size: found.size }
    return { file, folder: this.#folderOf(target), metadata }
  }

  /** A message that is read back later carries only the id. */
  async readById(attachmentId: string): Promise<StoredAttachment | null> {
    const place = (await this.#knownPlaces()).find(attachmentId)
    return place ? this.read(place) : null
  }

  /** In the message that it was uploaded for, or in another one of the session that is edited now. */
  async resolve({
    attachmentId,
    messageIdempotencyKey,
    sessionId
  }: AttachmentTarget): Promise<StoredAttachment | null> {
    const place = (await this.#knownPlaces()).find(attachmentId, sessionId)
    if (!place) return null
    const stored = await this.read(place)
    const isSent = stored?.metadata.status === "attached"
    return isSent || place.messageIdempotencyKey === messageIdempotencyKey ? stored : null
  }

  async commit({
    attachmentIds,
    sessionId
  }: {
    readonly attachmentIds: readonly string[]
    readonly messageIdempotencyKey: string
    readonly sessionId: string
  }): Promise<void> {
    const places = await this.#knownPlaces()
    for (const attachmentId of attachmentIds) {
      const place = places.find(attachmentId, sessionId)
      const metadata = place && (await this.#readMetadata(place))
      if (!place || !metadata) throw new Error(`No attachment ${attachmentId} in this session`)
      await this.#writeMetadata(place, { ...metadata, status: "attached" })
      this.#reservations.delete(attachmentId)
    }
  }

  /** The folder of the key leads to the session's from then on: the runtime may know it by that name. */
  async adoptStagedAttachmentsForSession({
    sessionIdempotencyKey,
    sessionId
  }: {
    readonly sessionIdempotencyKey: string
    readonly sessionId: string
  }): Promise<void> {
    if (sessionIdempotencyKey === sessionId) return
    const holder = await this.#holderOf(sessionIdempotencyKey)
    const places = await this.#knownPlaces()
    if (holder !== sessionId) await this.#moveFiles(holder, sessionId)
    for (const former of new Set([sessionIdempotencyKey, holder])) {
      if (former === sessionId) continue
      for (const place of places.ofSession(former)) places.add({ ...place, sessionId })
      places.forgetSession(former)
      for (const [id, place] of this.#reservations) {
        if (place.sessionId === former) this.#reservations.set(id, { ...place, sessionId })
      }
    }
    const staged = this.attachmentRoot(sessionIdempotencyKey)
    if (holder !== sessionId) {
      await rm(staged, { force: true })
      await symlink(this.attachmentRoot(sessionId), staged, "junction")
    }
    for (const place of places.ofSession(sessionId)) await this.#rewriteSession(place)
  }

  /** A copy of a session keeps the files of its messages when the other one is deleted. */
  async copySentAttachments(from: string, to: string): Promise<void> {
    const places = await this.#knownPlaces()
    for (const place of places.ofSession(from)) {
      const stored = await this.read(place)
      if (stored?.metadata.status !== "attached") continue
      const copy = { ...place, sessionId: to }
      const metadata = { ...stored.metadata, sessionId: to }
      await mkdir(this.#folderOf(copy), { recursive: true, mode: ATTACHMENT_DIR_MODE })
      await linkOrCopy(stored.file.path, this.#bytesPath(copy, metadata))
      await this.#writeMetadata(copy, metadata)
      places.add(copy)
    }
  }

  async deleteSessionAttachments(sessionId: string): Promise<void> {
    if (!isPathId(sessionId)) return
    for (const [id, place] of this.#reservations) {
      if (place.sessionId === sessionId) this.#reservations.delete(id)
    }
    ;(await this.#knownPlaces()).forgetSession(sessionId)
    await rm(this.attachmentRoot(sessionId), { recursive: true, force: true })
  }

  /** Clears whatever no session and no message of the last day needs. */
  async sweep(sessionExists: (sessionId: string) => Promise<boolean>): Promise<void> {
    await mkdir(this.#rootDir, { recursive: true, mode: ATTACHMENT_DIR_MODE })
    for (const session of await readdir(this.#rootDir, { withFileTypes: true })) {
      const path = join(this.#rootDir, session.name)
      const isFolder = session.isDirectory() && isPathId(session.name)
      if (isFolder && this.#isStaging(session.name)) continue
      const isNeeded = async () =>
        (await sessionExists(session.name)) || (await this.#isForNewSession(session.name))
      if (isFolder && (await isNeeded())) await this.#sweepSession(session.name)
      // What somebody has attached in the meantime belongs to a message that is being written.
      else if (!this.#isStaging(session.name)) await rm(path, { recursive: true, force: true })
    }
    this.#places = null
  }

  #isStaging(sessionId: string): boolean {
    return [...this.#reservations.values()].some((place) => place.sessionId === sessionId)
  }

  /** Its message may still be sent, also after a restart. */
  async #isForNewSession(sessionId: string): Promise<boolean> {
    const places = (await this.#knownPlaces()).ofSession(sessionId)
    const found = await Promise.all(places.map((place) => this.#readMetadata(place)))
    return found.some((metadata) => metadata?.isForNewSession)
  }

  async #sweepSession(sessionId: string): Promise<void> {
    const folder = this.attachmentRoot(sessionId)
    for (const message of await readdir(folder, { withFileTypes: true })) {
      const path = join(folder, message.name)
      if (message.isDirectory() && isPathId(message.name)) {
        await this.#sweepMessage({ sessionId, messageIdempotencyKey: message.name })
      } else await rm(path, { recursive: true, force: true })
    }
  }

  async #sweepMessage(message: Omit<AttachmentTarget, "attachmentId">): Promise<void> {
    const folder = join(this.#rootDir, message.sessionId, message.messageIdempotencyKey)
    const kept = new Set<string>()
    const names = await readdir(folder)
    for (const name of names.filter((file) => file.endsWith(META_SUFFIX))) {
      const attachmentId = name.slice(0, -META_SUFFIX.length)
      if (!isPathId(attachmentId)) continue
      const metadata = await this.#readMetadata({ ...message, attachmentId })
      const isStale = metadata && Date.now() - metadata.createdAt >= STALE_RESERVATION_MS
      if (metadata && (metadata.status === "attached" || !isStale)) kept.add(attachmentId)
    }
    for (const name of names) {
      const isKept = [...kept].some((id) => name === id + META_SUFFIX || name.startsWith(`${id}-`))
      if (!isKept) await rm(join(folder, name), { recursive: true, force: true })
    }
    if (kept.size === 0) await rm(folder, { recursive: true, force: true })
  }

  async #reserve(
    place: AttachmentTarget,
    file: AnnouncedFile,
    isForNewSession: boolean
  ): Promise<void> {
    if (!Object.values(place).every(isPathId)) {
      throw new Error("Files can't be kept for such a message")
    }
    const { attachmentId, sessionId } = place
    const { fileName, mimeType, sizeBytes } = file
    await this.#writeMetadata(place, {
      attachmentId,
      fileName,
      safeFileName: truncatePreservingExtension(sanitizeUploadFileName(fileName)),
      mimeType,
      sizeBytes,
      status: "pending_upload",
      createdAt: Date.now(),
      sessionId,
      ...(isForNewSession && { isForNewSession })
    })
    this.#reservations.set(attachmentId, place)
  }

  async #verify(target: AttachmentTarget): Promise<UnconfirmedReason | null> {
    try {
      const stored = await this.read(target)
      if (!stored) return "not_uploaded"
      return stored.file.size === stored.metadata.sizeBytes ? null : "confirmation_failed"
    } catch (error) {
      const { attachmentId } = target
      logger.error("Failed to check stored attachment bytes", { attachmentId, error })
      return "check_failed"
    }
  }

  #knownPlaces(): Promise<AttachmentPlaces> {
    this.#places ??= this.#findAll()
    return this.#places
  }

  async #findAll(): Promise<AttachmentPlaces> {
    const places = new AttachmentPlaces()
    for (const sessionId of await listFolders(this.#rootDir)) {
      for (const messageIdempotencyKey of await listFolders(this.attachmentRoot(sessionId))) {
        const folder = join(this.#rootDir, sessionId, messageIdempotencyKey)
        for (const name of await readdir(folder).catch(() => [])) {
          const attachmentId = name.slice(0, -META_SUFFIX.length)
          if (!name.endsWith(META_SUFFIX) || !isPathId(attachmentId)) continue
          places.add({ sessionId, messageIdempotencyKey, attachmentId })
        }
      }
    }
    return places
  }

  async #rewriteSession(place: AttachmentTarget): Promise<void> {
    const { attachmentId, sessionId } = place
    try {
      const metadata = await this.#readMetadata(place)
      if (!metadata || metadata.sessionId === sessionId) return
      const { isForNewSession: _, ...rest } = metadata
      await this.#writeMetadata(place, { ...rest, sessionId })
    } catch (error) {
      logger.error("Failed to rewrite attachment session after binding", { attachmentId, error })
    }
  }

  /** Whose folder has the files of a request: the key's, or that of a session it had and lost. */
  async #holderOf(sessionIdempotencyKey: string): Promise<string> {
    const staged = this.attachmentRoot(sessionIdempotencyKey)
    return readlink(staged).then(basename, () => sessionIdempotencyKey)
  }

  async #moveFiles(from: string, to: string): Promise<void> {
    const [folder, own] = [this.attachmentRoot(from), this.attachmentRoot(to)]
    await mkdir(own, { recursive: true, mode: ATTACHMENT_DIR_MODE })
    for (const message of await listFolders(folder)) {
      await rename(join(folder, message), join(own, message))
    }
    await rm(folder, { recursive: true, force: true })
  }

  #folderOf({ sessionId, messageIdempotencyKey }: AttachmentTarget): string {
    return join(this.#rootDir, sessionId, messageIdempotencyKey)
  }

  #metadataPath(place: AttachmentTarget): string {
    return join(this.#folderOf(place), place.attachmentId + META_SUFFIX)
  }

  /** The record is the store's own, but somebody may have written into it. */
  #bytesPath(place: AttachmentTarget, { safeFileName }: Metadata): string {
    return join(
      this.#folderOf(place),
      `${place.attachmentId}-${sanitizeUploadFileName(safeFileName)}`
    )
  }

  async #readMetadata(place: AttachmentTarget): Promise<Metadata | null> {
    if (![place.sessionId, place.messageIdempotencyKey, place.attachmentId].every(isPathId)) {
      return null
    }
    try {
      return MetadataSchema.parse(JSON.parse(await readFile(this.#metadataPath(place), "utf8")))
    } catch {
      return null
    }
  }

  /** Whole or not at all. Virus scanners and backups hold files for a moment. */
  async #writeMetadata(place: AttachmentTarget, metadata: Metadata): Promise<void> {
    await mkdir(this.#folderOf(place), { recursive: true, mode: ATTACHMENT_DIR_MODE })
    const path = this.#metadataPath(place)
    const draft = join(this.#folderOf(place), `${place.attachmentId}-${randomUUID()}.draft`)
    await writeFile(draft, JSON.stringify(metadata), { mode: 0o600 })
    for (let attempt = 1; ; attempt++) {
      try {
        await rename(draft, path)
        return
      } catch (error) {
        if (attempt === WRITE_ATTEMPTS) {
          await rm(draft, { force: true })
          throw error
        }
        await pause(attempt * 50)
      }
    }
  }
}

/** Not every disk can link. What a try before has left there may be cut off. */
async function linkOrCopy(from: string, to: string): Promise<void> {
  await rm(to, { force: true })
  await link(from, to).catch(() => copyFile(from, to))
}

const listFolders = async (path: string): Promise<string[]> => {
  const entries = await readdir(path, { withFileTypes: true }).catch(() => [])
  return entries
    .filter((entry) => entry.isDirectory() && isPathId(entry.name))
    .map(({ name }) => name)
}
