import { randomUUID } from "node:crypto"
import { copyFile, link, lstat, readlink, rename, rm, symlink } from "node:fs/promises"
import { basename, join } from "node:path"
import type { Transfer, UploadTarget } from "#shared/service/code/attachments.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { AttachmentFiles, listFolders, type AttachmentMetadata } from "./AttachmentFiles.ts"
import type { AttachmentPlaces } from "./AttachmentPlaces.ts"
import { streamToFile, type UploadOutcome } from "./streamToFile.ts"
import { sweepAttachments } from "./sweepAttachments.ts"
import {
  AttachmentPolicyError,
  checkAttachmentPolicy,
  sanitizeUploadFileName,
  truncatePreservingExtension,
  type AnnouncedFile
} from "./uploadNames.ts"
import { isPathId, uploadPathOf, type AttachmentTarget } from "./uploadPaths.ts"

export interface StoredAttachment {
  readonly file: {
    readonly mimeType: string
    readonly name: string
    readonly path: string
    /** In bytes. */
    readonly size: number
  }
  readonly folder: string
  readonly metadata: AttachmentMetadata
}

type UnconfirmedReason = "not_uploaded" | "confirmation_failed" | "check_failed"

const logger = getLogger("CodeAttachments")

/**
 * The files of messages to coding sessions on this machine, from their upload on. Files for a session that is still
 * to be made lie under the key of its request.
 */
export class AttachmentStore {
  readonly #files: AttachmentFiles
  /** By attachment, where its bytes are awaited or were taken. */
  readonly #reservations = new Map<string, AttachmentTarget>()
  /** Read from the disk once. */
  #places: Promise<AttachmentPlaces> | null = null

  constructor(rootDir: string) {
    this.#files = new AttachmentFiles(rootDir)
  }

  attachmentRoot(sessionId: string): string {
    return this.#files.ofSession(sessionId)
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
    const metadata = await this.#files.readMetadata(target)
    if (!metadata || metadata.status === "attached") return "unknown"
    const path = this.#files.bytesOf(target, metadata)
    // A page that has waited too long sends it again, beside the first.
    const partial = `${join(this.#files.ofMessage(target), target.attachmentId)}.${randomUUID()}.part`
    const outcome = await streamToFile(stream, partial, metadata.sizeBytes)
    if (outcome !== "stored") {
      await rm(partial, { force: true })
      return outcome
    }
    try {
      await rename(partial, path)
      await this.#files.writeMetadata(target, { ...metadata, status: "uploaded" })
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
    const metadata = await this.#files.readMetadata(target)
    if (!metadata || metadata.status === "pending_upload") return null
    const path = this.#files.bytesOf(target, metadata)
    const found = await lstat(path).catch(() => null)
    if (!found?.isFile()) return null
    const { fileName: name, mimeType } = metadata
    const file = { mimeType, name, path, size: found.size }
    return { file, folder: this.#files.ofMessage(target), metadata }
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
      const metadata = place && (await this.#files.readMetadata(place))
      if (!place || !metadata) throw new Error(`No attachment ${attachmentId} in this session`)
      await this.#files.writeMetadata(place, { ...metadata, status: "attached" })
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
      await this.#files.makeFolder(this.#files.ofMessage(copy))
      await linkOrCopy(stored.file.path, this.#files.bytesOf(copy, metadata))
      await this.#files.writeMetadata(copy, metadata)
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
    await sweepAttachments(this.#files, {
      sessionExists,
      isStaging: (sessionId) => this.#isStaging(sessionId)
    })
    this.#places = null
  }

  #isStaging(sessionId: string): boolean {
    return [...this.#reservations.values()].some((place) => place.sessionId === sessionId)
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
    await this.#files.writeMetadata(place, {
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
    this.#places ??= this.#files.findAll()
    return this.#places
  }

  async #rewriteSession(place: AttachmentTarget): Promise<void> {
    const { attachmentId, sessionId } = place
    try {
      const metadata = await this.#files.readMetadata(place)
      if (!metadata || metadata.sessionId === sessionId) return
      const { isForNewSession: _, ...rest } = metadata
      await this.#files.writeMetadata(place, { ...rest, sessionId })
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
    await this.#files.makeFolder(own)
    for (const message of await listFolders(folder)) {
      await rename(join(folder, message), join(own, message))
    }
    await rm(folder, { recursive: true, force: true })
  }
}

/** Not every disk can link. What a try before has left there may be cut off. */
async function linkOrCopy(from: string, to: string): Promise<void> {
  await rm(to, { force: true })
  await link(from, to).catch(() => copyFile(from, to))
}
