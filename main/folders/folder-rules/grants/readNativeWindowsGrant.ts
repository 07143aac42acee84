import { win32 } from "node:path"
import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { isCanonicalPathAtOrUnder, isWindowsNativePath } from "../../mount-paths/index.ts"
import type { FolderGrant, GrantRequest } from "./FolderGrant.ts"
import { toDisplayPath } from "./toDisplayPath.ts"
import {
  isProtectedWindowsGrant,
  isTooBroadByPath,
  type WindowsSystemLocations
} from "./tooBroadFolders.ts"
import {
  parseWindowsFolderCapturePath,
  windowsFolderDescriptorPath,
  windowsFoldersUpwards
} from "./windowsFolders.ts"

/** What Windows knows of folders, and only its own programs can ask. */
export interface WindowsFolders {
  /** One for each path, in their order. Null for a folder that isn't there. */
  readonly captureFolders: (
    paths: readonly string[]
  ) => Promise<readonly (WindowsFolderDescriptor | null)[]>
  readonly readLocations: () => Promise<WindowsSystemLocations>
}

/**
 * A drive's letter may stand for any folder, so a folder is judged by its path and by what stands behind the
 * letter.
 */
export async function readNativeWindowsGrant({
  pickedPath,
  homePath,
  isMissingAllowed,
  windows
}: GrantRequest & {
  readonly isMissingAllowed: boolean
  readonly windows: WindowsFolders
}): Promise<FolderGrant> {
  const locations = await windows.readLocations()
  const ways = isMissingAllowed ? windowsFoldersUpwards(pickedPath) : [pickedPath]
  const known = [homePath, ...Object.values({ ...locations })]
  const captured = await windows.captureFolders([...ways, ...known])
  const standing = captured.slice(0, ways.length).findIndex((descriptor) => descriptor !== null)
  const descriptor = captured[standing]
  if (!descriptor) {
    const message = `ENOENT: no such file or directory, '${pickedPath}'`
    throw Object.assign(new Error(message), { code: "ENOENT" })
  }
  const { components } = parseWindowsFolderCapturePath(pickedPath)
  const missing = components.slice(components.length - standing)
  const home = captured[ways.length]
  const realHome = home ? windowsFolderDescriptorPath(home) : homePath
  const absolutePath = win32.join(windowsFolderDescriptorPath(descriptor), ...missing)

  const configuredPhysicalPath = createPhysicalPaths(captured.flatMap((folder) => folder ?? []))
  const physical = [physicalPath(descriptor), ...missing].join("/").toLowerCase()
  const toPhysical = (path: string) => configuredPhysicalPath(path) ?? path
  const { roamingAppData, localAppData, localLowAppData, startup, commonStartup } = locations
  const isTooBroad =
    isTooBroadByPath(absolutePath, realHome) ||
    isCanonicalPathAtOrUnder(toPhysical(realHome), physical) ||
    isProtectedWindowsGrant(absolutePath, locations) ||
    (descriptor.components.length + missing.length > 0 &&
      isProtectedWindowsGrant(physical, {
        roamingAppData: toPhysical(roamingAppData),
        localAppData: toPhysical(localAppData),
        localLowAppData: toPhysical(localLowAppData),
        startup: toPhysical(startup),
        commonStartup: toPhysical(commonStartup)
      }))
  if (isTooBroad) return { status: "too_broad" }
  return {
    status: "grantable",
    absolutePath,
    displayPath: toDisplayPath(absolutePath, realHome),
    // One that has yet to be made has no identity.
    ...(missing.length === 0 && { windowsDescriptor: descriptor })
  }
}

/** Gives a path by what stands behind its drive's letter, in lower case. Null when nobody knows. */
export function createPhysicalPaths(
  captured: readonly WindowsFolderDescriptor[]
): (configured: string) => string | null {
  const byPath = new Map(
    captured.map((folder) => [windowsFolderDescriptorPath(folder).toLowerCase(), folder])
  )
  return function configuredPhysicalPath(configured) {
    if (configured.startsWith("\\\\")) {
      return `/device/mup/${configured.slice(2).replaceAll("\\", "/")}`.toLowerCase()
    }
    if (!isWindowsNativePath(configured)) return null
    const { drive, components } = parseWindowsFolderCapturePath(configured)
    for (const parent of windowsFoldersUpwards(configured)) {
      const folder = byPath.get(parent.toLowerCase())
      if (folder === undefined) continue
      const rest = components.slice(folder.components.length)
      return [physicalPath(folder), ...rest].join("/").toLowerCase()
    }
    const neighbour = captured.find((folder) => folder.drive === drive)
    if (neighbour === undefined) return null
    return [sourceOf(neighbour), ...components].join("/").toLowerCase()
  }
}

function physicalPath(folder: WindowsFolderDescriptor): string {
  return [sourceOf(folder), ...folder.components.map(({ name }) => name)].join("/")
}

function sourceOf({ rootSource }: WindowsFolderDescriptor): string {
  return rootSource.replaceAll("\\", "/").replace(/\/$/, "")
}
