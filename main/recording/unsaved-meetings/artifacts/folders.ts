import { execFile } from "node:child_process"
import { lstatSync, readdirSync } from "node:fs"
import { chmod, mkdir } from "node:fs/promises"
import { join } from "node:path"
import { promisify } from "node:util"
import type { Logger } from "../../../base/telemetry/index.ts"

/** What people say is theirs alone. */
const UNSAVED_MEETINGS_FOLDER_MODE = 0o700
const SESSIONS_FOLDER_NAME = "recordings"

export async function prepareUnsavedMeetingsFolder({
  folder,
  log,
  platform = process.platform
}: {
  readonly folder: string
  readonly log: Logger
  readonly platform?: NodeJS.Platform
}): Promise<void> {
  await mkdir(folder, { recursive: true })
  await chmod(folder, UNSAVED_MEETINGS_FOLDER_MODE)
  if (platform !== "darwin") return
  try {
    await promisify(execFile)("tmutil", ["addexclusion", folder])
  } catch (error) {
    log.warn("Unsaved meetings folder could not be excluded from Time Machine", { error })
  }
}

/** Holds a folder for each recording. */
export const getSessionsFolder = (meetingsFolder: string): string =>
  join(meetingsFolder, SESSIONS_FOLDER_NAME)

/** Where the sound of one recording lies. Whoever writes it makes the folder. */
export const getSessionFolder = (meetingsFolder: string, recordingSessionId: string): string =>
  join(getSessionsFolder(meetingsFolder), recordingSessionId)

/** One for each recording whose sound is still here. */
export function listRecordingArtifactSessionFolders(meetingsFolder: string): readonly string[] {
  const root = getSessionsFolder(meetingsFolder)
  if (![meetingsFolder, root].every(isPlainFolder)) return []
  return readdirSync(root).map((name) => join(root, name))
}

/** Whoever puts a link there doesn't get the files behind it deleted. */
const isPlainFolder = (path: string): boolean =>
  lstatSync(path, { throwIfNoEntry: false })?.isDirectory() === true
