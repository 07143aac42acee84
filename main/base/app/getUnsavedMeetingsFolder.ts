import { tmpdir } from "node:os"
import { basename, join } from "node:path"

const UNSAVED_MEETINGS_FOLDER_NAME = "unsaved-meetings"

/** Where recordings wait for the service. On Windows they stay on this machine, and don't travel with the user's profile. */
export function getUnsavedMeetingsFolder(
  userData: string,
  platform = process.platform,
  env = process.env
): string {
  if (platform !== "win32") return join(userData, UNSAVED_MEETINGS_FOLDER_NAME)
  const local = env["LOCALAPPDATA"] || tmpdir()
  return join(local, basename(userData), UNSAVED_MEETINGS_FOLDER_NAME)
}
