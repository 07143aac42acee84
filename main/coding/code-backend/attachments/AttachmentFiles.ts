import { mkdir, readdir, readFile } from "node:fs/promises"
import { join } from "node:path"
import { z } from "zod"
import { writeWholeFile } from "../../../base/storage/index.ts"
import { AttachmentPlaces } from "./AttachmentPlaces.ts"
import { sanitizeUploadFileName } from "./uploadNames.ts"
import { isPathId, type AttachmentTarget } from "./uploadPaths.ts"

const ATTACHMENT_DIR_MODE = 0o700
const META_SUFFIX = ".json"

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
export type AttachmentMetadata = z.infer<typeof MetadataSchema>

/**
 * Attachments on the disk: a folder for each session, in it one for each message, and there each attachment's
 * bytes beside what is known of it.
 */
export class AttachmentFiles {
  readonly rootDir: string

  constructor(rootDir: string) {
    this.rootDir = rootDir
  }

  ofSession(sessionId: string): string {
    return join(this.rootDir, sessionId)
  }

  ofMessage({ sessionId, messageIdempotencyKey }: Omit<AttachmentTarget, "attachmentId">): string {
    return join(this.rootDir, sessionId, messageIdempotencyKey)
  }

  /** The record is the store's own, but somebody may have written into it. */
  bytesOf(place: AttachmentTarget, { safeFileName }: AttachmentMetadata): string {
    const name = `${place.attachmentId}-${sanitizeUploadFileName(safeFileName)}`
    return join(this.ofMessage(place), name)
  }

  /** Null when there is none, or none that can be read. */
  async readMetadata(place: AttachmentTarget): Promise<AttachmentMetadata | null> {
    if (![place.sessionId, place.messageIdempotencyKey, place.attachmentId].every(isPathId)) {
      return null
    }
    try {
      return MetadataSchema.parse(JSON.parse(await readFile(this.metadataOf(place), "utf8")))
    } catch {
      return null
    }
  }

  async writeMetadata(place: AttachmentTarget, metadata: AttachmentMetadata): Promise<void> {
    await this.makeFolder(this.ofMessage(place))
    await writeWholeFile(this.metadataOf(place), JSON.stringify(metadata))
  }

  metadataOf(place: AttachmentTarget): string {
    return join(this.ofMessage(place), place.attachmentId + META_SUFFIX)
  }

  async makeFolder(path: string): Promise<void> {
    await mkdir(path, { recursive: true, mode: ATTACHMENT_DIR_MODE })
  }

  async findAll(): Promise<AttachmentPlaces> {
    const places = new AttachmentPlaces()
    for (const sessionId of await listFolders(this.rootDir)) {
      for (const place of await this.findInSession(sessionId)) places.add(place)
    }
    return places
  }

  async findInSession(sessionId: string): Promise<readonly AttachmentTarget[]> {
    const places: AttachmentTarget[] = []
    for (const messageIdempotencyKey of await listFolders(this.ofSession(sessionId))) {
      const message = { sessionId, messageIdempotencyKey }
      const names = await readdir(this.ofMessage(message)).catch(() => [])
      for (const attachmentId of readAttachmentIds(names)) places.push({ ...message, attachmentId })
    }
    return places
  }
}

/** From the names in a message's folder. */
export const readAttachmentIds = (names: readonly string[]): readonly string[] =>
  names
    .filter((name) => name.endsWith(META_SUFFIX))
    .map((name) => name.slice(0, -META_SUFFIX.length))
    .filter(isPathId)

/** Also one that is being written. */
export const isFileOf = (attachmentId: string, name: string): boolean =>
  name.startsWith(attachmentId + META_SUFFIX) || name.startsWith(`${attachmentId}-`)

export async function listFolders(path: string): Promise<readonly string[]> {
  const entries = await readdir(path, { withFileTypes: true }).catch(() => [])
  return entries
    .filter((entry) => entry.isDirectory() && isPathId(entry.name))
    .map(({ name }) => name)
}
