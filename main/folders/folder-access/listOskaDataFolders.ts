import { join } from "node:path"
import type { App } from "#desktop-shell"
import { realpathOfNearest } from "../folder-rules/index.ts"

const UPDATER_CACHE_FOLDER_NAME = "oska-updater"

export interface OskaDataFoldersOptions {
  readonly paths: Pick<App["paths"], "userData" | "sessionData" | "logs" | "crashDumps" | "home">
  /** By which the system knows the app. */
  readonly appId: string
  /** Where recordings are kept. */
  readonly recordingFolders?: readonly string[]
  readonly platform?: NodeJS.Platform
}

/**
 * The app's own data, which the assistant must not change: it could give itself rights there. Each folder
 * stands by its real path, too.
 */
export async function listOskaDataFolders(
  options: OskaDataFoldersOptions
): Promise<readonly string[]> {
  const { paths, recordingFolders = [], platform = process.platform } = options
  const folders = [
    paths.userData,
    paths.sessionData,
    paths.logs,
    paths.crashDumps,
    ...recordingFolders,
    ...listCacheFolders(options)
  ].filter((folder) => folder !== "")
  if (platform === "win32") return [...new Set(folders)]
  const real = await Promise.all(
    folders.map((folder) => realpathOfNearest(folder).catch(() => folder))
  )
  return [...new Set([...real, ...folders])]
}

/** On macOS alone. */
export function listCacheFolders({
  paths,
  appId,
  platform = process.platform
}: OskaDataFoldersOptions): readonly string[] {
  if (platform !== "darwin") return []
  return [UPDATER_CACHE_FOLDER_NAME, appId, `${appId}.ShipIt`].map((name) =>
    join(paths.home, "Library/Caches", name)
  )
}
