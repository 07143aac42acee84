import type { BigIntStats } from "node:fs"
import { stat } from "node:fs/promises"
import { join, sep } from "node:path"
import {
  hasSameIdentity,
  isCanonicalPathAtOrUnder,
  isWindowsDiskPath,
  rulesOf
} from "../../mount-paths/index.ts"

/** Where macOS shows all of the user's files a second time. */
const DATA_VOLUME_PATH = "/System/Volumes/Data"

/** Folders of which Windows starts programs, and those in which programs keep their data. */
export interface WindowsSystemLocations {
  readonly roamingAppData: string
  readonly localAppData: string
  readonly localLowAppData: string
  readonly startup: string
  readonly commonStartup: string
}

/** Nobody who shares a folder means the whole home, or what the system and its programs keep. */
export function isTooBroadByPath(folderPath: string, homePath: string): boolean {
  const rules = rulesOf(folderPath)
  const isWindows = isWindowsDiskPath(folderPath)
  const programData = rules.join(homePath, isWindows ? "AppData" : "Library")
  return (
    isCanonicalPathAtOrUnder(homePath, folderPath) ||
    isSamePath(folderPath, programData) ||
    (!isWindows &&
      (rules.dirname(folderPath) === folderPath ||
        isCanonicalPathAtOrUnder(DATA_VOLUME_PATH, folderPath)))
  )
}

/** Whether the folder leads to the home, also by another mount of its volume. */
export async function containsHomeFolder(folderPath: string, homePath: string): Promise<boolean> {
  const names = homePath.split(sep).filter((name) => name !== "")
  const candidates = [...names, ""].map((_, index) => join(folderPath, ...names.slice(index)))
  const home = await statOrNull(homePath)
  const found = await Promise.all(candidates.map(statOrNull))
  return found.some((entry) => entry !== null && home !== null && hasSameIdentity(entry, home))
}

/** What lies here could start programs, or read what other programs keep to themselves. */
export function isProtectedWindowsGrant(
  folderPath: string,
  locations: WindowsSystemLocations
): boolean {
  const folder = folderPath.toLowerCase()
  const { roamingAppData, localAppData, localLowAppData, startup, commonStartup } = locations
  const appData = [roamingAppData, localAppData, localLowAppData].map((path) =>
    rulesOf(path).dirname(path).toLowerCase()
  )
  const startups = [startup, commonStartup].map((path) => path.toLowerCase())
  const isDriveRoot = /^[a-z]:[\\/]?$/.test(folder)
  return (
    (!isDriveRoot && appData.some((path) => isCanonicalPathAtOrUnder(path, folder))) ||
    startups.some(
      (path) => isCanonicalPathAtOrUnder(path, folder) || isCanonicalPathAtOrUnder(folder, path)
    )
  )
}

function isSamePath(left: string, right: string): boolean {
  return isCanonicalPathAtOrUnder(left, right) && isCanonicalPathAtOrUnder(right, left)
}

function statOrNull(path: string): Promise<BigIntStats | null> {
  return stat(path, { bigint: true }).catch(() => null)
}
