import { readdir, rm, stat } from "node:fs/promises"
import { join } from "node:path"
import { isFileOf, readAttachmentIds, type AttachmentFiles } from "./AttachmentFiles.ts"
import { isPathId, type AttachmentTarget } from "./uploadPaths.ts"

/** A file whose message was never sent. */
const STALE_RESERVATION_MS = 24 * 60 * 60_000

interface Asked {
  readonly sessionExists: (sessionId: string) => Promise<boolean>
  /** Somebody has attached files there in this run, and their message is being written. */
  readonly isStaging: (sessionId: string) => boolean
}

/** Clears whatever no session and no message of the last day needs. */
export async function sweepAttachments(
  files: AttachmentFiles,
  { sessionExists, isStaging }: Asked
): Promise<void> {
  await files.makeFolder(files.rootDir)
  for (const session of await readdir(files.rootDir, { withFileTypes: true })) {
    const isFolder = session.isDirectory() && isPathId(session.name)
    if (isFolder && isStaging(session.name)) continue
    const isNeeded = async () =>
      (await sessionExists(session.name)) || (await isForNewSession(files, session.name))
    if (isFolder && (await isNeeded())) await sweepSession(files, session.name)
    // Asked again: looking has taken its time.
    else if (!isStaging(session.name)) await remove(files.ofSession(session.name))
  }
}

/** Its message may still be sent, also after a restart. */
async function isForNewSession(files: AttachmentFiles, sessionId: string): Promise<boolean> {
  const places = await files.findInSession(sessionId)
  const found = await Promise.all(
    places.map(async (place) => {
      const metadata = await files.readMetadata(place)
      return metadata ? metadata.isForNewSession === true : isRecent(files.metadataOf(place))
    })
  )
  return found.includes(true)
}

async function sweepSession(files: AttachmentFiles, sessionId: string): Promise<void> {
  const folder = files.ofSession(sessionId)
  for (const message of await readdir(folder, { withFileTypes: true })) {
    if (message.isDirectory() && isPathId(message.name)) {
      await sweepMessage(files, { sessionId, messageIdempotencyKey: message.name })
    } else await remove(join(folder, message.name))
  }
}

async function sweepMessage(
  files: AttachmentFiles,
  message: Omit<AttachmentTarget, "attachmentId">
): Promise<void> {
  const folder = files.ofMessage(message)
  const names = await readdir(folder)
  const kept: string[] = []
  for (const attachmentId of readAttachmentIds(names)) {
    const metadata = await files.readMetadata({ ...message, attachmentId })
    // What can't be read may belong to a message that was sent.
    const isNeeded =
      metadata === null || metadata.status === "attached" || !isStale(metadata.createdAt)
    if (isNeeded) kept.push(attachmentId)
  }
  for (const name of names) {
    if (!kept.some((id) => isFileOf(id, name))) await remove(join(folder, name))
  }
  if (kept.length === 0) await remove(folder)
}

const isRecent = async (path: string): Promise<boolean> =>
  stat(path).then(
    ({ mtimeMs }) => !isStale(mtimeMs),
    () => false
  )

const isStale = (since: number): boolean => Date.now() - since >= STALE_RESERVATION_MS

const remove = (path: string): Promise<void> => rm(path, { recursive: true, force: true })
