/*
 * Answers one query about Windows folders with one reply, and turns whatever is thrown on the way
 * into a failure reply. Whether a path touches the app's data is decided by lists of volume and
 * file ids that run from the drive's root down to a folder. One such list is made for the data
 * folder and one for each path, and each is searched for the other's last item.
 */
import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { captureWindowsFolders, type NativeAddon, readErrorCode } from "../../disk-access/index.ts"
import { windowsFoldersUpwards, type WindowsSystemLocations } from "../../folder-rules/index.ts"
import type { WindowsMetadataQuery, WindowsMetadataReply } from "./queryWindowsMetadata.ts"

const LOCATIONS = [
  "roamingAppData",
  "localAppData",
  "localLowAppData",
  "startup",
  "commonStartup"
] as const satisfies readonly (keyof WindowsSystemLocations)[]

/** What the process with the native code says to its one question. */
export function answerMetadataQuery(
  openAddon: () => NativeAddon | null,
  query: WindowsMetadataQuery
): WindowsMetadataReply {
  // Opening the addon is covered as well, so a throw there still gives the asking side a reply.
  try {
    const addon = openAddon()
    if (addon === null) return { kind: "windows_query_failed", reason: "query_failed" }
    if (query.kind === "capture_windows_folders") {
      const folders = captureWindowsFolders(addon, query.paths)
      return { kind: "windows_folders_captured", folders }
    }
    if (query.kind === "read_windows_locations") {
      return { kind: "windows_locations", locations: readLocations(addon) }
    }
    const protection = holdsData(addon, query) ? "protected" : "clear"
    return { kind: "windows_data_checked", protection }
  } catch (error) {
    // Such a drive has no numbers for its entries.
    const isUnsupported = readErrorCode(error) === "ENOTSUP"
    return {
      kind: "windows_query_failed",
      reason: isUnsupported ? "unsupported_source" : "query_failed"
    }
  }
}

function readLocations(addon: NativeAddon): WindowsSystemLocations {
  const found = addon.System.locations()
  const [roamingAppData, localAppData, localLowAppData, startup, commonStartup] = LOCATIONS.map(
    (name) => {
      const path = found[name]
      // One missing location fails the whole query, so a reply has all five or none.
      if (!path) throw new Error(`Windows names no folder for ${name}.`)
      return path
    }
  ) as [string, string, string, string, string]
  return { roamingAppData, localAppData, localLowAppData, startup, commonStartup }
}

/** Folders are compared by what they are, since each can have several paths. */
function holdsData(
  addon: NativeAddon,
  {
    dataFolder,
    paths,
    expectedRoots
  }: Extract<WindowsMetadataQuery, { readonly kind: "check_windows_data" }>
): boolean {
  const [data] = captureWindowsFolders(addon, [dataFolder])
  if (!data) throw new Error("The app's data folder is not there.")
  const dataWay = toIdentities(data)
  return paths.some((path) => {
    // The first item belongs to the path itself and is null if nothing stands there. The rest are
    // its parents, nearest first.
    const [folder, ...above] = captureWindowsFolders(addon, windowsFoldersUpwards(path))
    const nearest = folder ?? above.find((parent) => parent !== null)
    // Nobody knows what stands behind another drive.
    if (!nearest || !expectedRoots.includes(nearest.rootSource)) return true
    // With data at root, Users, Ada, Oska, the path Oska\logs has Oska in its own list and is
    // inside. C:\Users ends in Users, which is in the data's list, so it holds the data.
    const way = toIdentities(nearest)
    const isInData = way.includes(dataWay.at(-1) ?? "")
    // A missing C:\Users\Ada\new is judged by Ada, which does lie above the data. Without the null
    // check it would count as protected, though a folder that isn't there can't hold anything.
    return isInData || (folder !== null && dataWay.includes(way.at(-1) ?? ""))
  })
}

/**
 * The root comes first, so the list is never empty and its last item is the folder itself.
 */
function toIdentities({ rootIdentity, components }: WindowsFolderDescriptor): readonly string[] {
  return [rootIdentity, ...components.map(({ identity }) => identity)].map(
    ({ volume, id }) => `${volume}:${id}`
  )
}
