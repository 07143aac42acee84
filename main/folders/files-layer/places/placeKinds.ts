/*
 * Sorts a path into a kind of place by its names alone, without looking it up on the disk. The
 * only state is the list of network mount points, which load fills once from the output of mount.
 * The other methods read that list as it stands, so a share below /Volumes counts as an external
 * volume until load is done.
 */
import { execFile } from "node:child_process"
import { promisify } from "node:util"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { withoutDataVolume } from "../../folder-rules/index.ts"
import { foldFully, toSegments } from "../../mount-paths/index.ts"

/** Where in a Mac something lies. Those who look after the service see it, and no names. */
export const PLACE_KINDS = {
  networkVolume: "network_volume",
  externalVolume: "external_volume",
  system: "system",
  home: "home",
  desktop: "desktop",
  documents: "documents",
  downloads: "downloads",
  iCloudDrive: "icloud_drive",
  cloudStorage: "cloud_storage"
} as const
export type PlaceKind = (typeof PLACE_KINDS)[keyof typeof PLACE_KINDS]

/** The names of a path of the disk, from the top. */
type Names = readonly string[]

export interface PlaceKinds {
  /** Asks for the network disks, once. Until then there are none. */
  readonly load: () => Promise<void>
  readonly kindOf: (names: Names) => PlaceKind
  readonly networkMounts: () => readonly Names[]
}

/** A disk that doesn't answer keeps the table waiting, too. */
const MOUNT_TABLE_TIMEOUT_MS = 2000

export function createPlaceKinds({
  homeFolder,
  readMountTable = runMount
}: {
  readonly homeFolder: string
  readonly readMountTable?: () => Promise<string>
}): PlaceKinds {
  const homeNames = toSegments(homeFolder)
  let networkMounts: readonly Names[] = []
  let loading: Promise<void> | null = null

  async function load(): Promise<void> {
    const table = await readWithinTimeout(readMountTable)
    networkMounts = readNetworkMountPoints(table).map((path) => withoutDataVolume(toSegments(path)))
  }

  return {
    // The promise is kept before it settles, so callers that come early share one run of mount,
    // and later ones start no other, even after a timeout.
    load: () => (loading ??= load()),
    kindOf: (names) => readPlaceKind({ names, homeNames, networkMounts }),
    networkMounts: () => networkMounts
  }
}

async function readWithinTimeout(readMountTable: () => Promise<string>): Promise<string> {
  try {
    return await withTimeout(MOUNT_TABLE_TIMEOUT_MS, readMountTable())
  } catch {
    // A table that fails or comes too late leaves no network mounts, and load still resolves.
    return ""
  }
}

async function runMount(): Promise<string> {
  const { stdout } = await promisify(execFile)("/sbin/mount")
  return stdout
}

/** "//ada@server/share on /Volumes/share (smbfs, nodev)". A name may hold " on " and brackets as well. */
const MOUNT_LINE = /^.*? on (?<point>\/.*?)(?: \((?<options>[^()]*)\))?$/

function readNetworkMountPoints(mountTable: string): readonly string[] {
  return mountTable.split("\n").flatMap((line) => {
    // For "//nas/team on /Volumes/Plans (2026) (smbfs, nodev)" the point grows past "(2026)",
    // since only brackets at the end of the line count as options. A line that doesn't match has
    // no point and is dropped below.
    const { point, options = "" } = MOUNT_LINE.exec(line)?.groups ?? {}
    const [type, ...flags] = options.split(", ")
    // Disks of the Mac itself carry the flag "local". An autofs line lacks it, so it is left out
    // by its type.
    return point === undefined || type === "autofs" || flags.includes("local") ? [] : [point]
  })
}

function readPlaceKind({
  names,
  homeNames,
  networkMounts
}: {
  readonly names: Names
  readonly homeNames: Names
  readonly networkMounts: readonly Names[]
}): PlaceKind {
  const path = withoutDataVolume(names)
  // Shares come first: one mounted in /Volumes or in the home would otherwise be taken for an
  // external volume or a home folder.
  if (networkMounts.some((mount) => isWithin(path, mount))) return PLACE_KINDS.networkVolume
  // Without the length check an empty home would hold every path, as isWithin is true for an empty
  // folder.
  if (homeNames.length > 0 && isWithin(path, homeNames)) {
    return readHomeKind(path.slice(homeNames.length, homeNames.length + 2).map(foldFully))
  }
  return path.length >= 2 && foldFully(path[0]!) === "volumes"
    ? PLACE_KINDS.externalVolume
    : PLACE_KINDS.system
}

function readHomeKind([first, second]: Names): PlaceKind {
  switch (first) {
    case "desktop":
      return PLACE_KINDS.desktop
    case "documents":
      return PLACE_KINDS.documents
    case "downloads":
      return PLACE_KINDS.downloads
    case "library":
      if (second === "mobile documents") return PLACE_KINDS.iCloudDrive
      return second === "cloudstorage" ? PLACE_KINDS.cloudStorage : PLACE_KINDS.home
    default:
      return PLACE_KINDS.home
  }
}

export function isWithin(names: Names, folder: Names): boolean {
  // The length check has to come first, so that no index runs past names. Whole names are
  // compared, so /Users/adam doesn't lie within /Users/ada.
  return (
    names.length >= folder.length &&
    folder.every((name, index) => foldFully(names[index]!) === foldFully(name))
  )
}
