import { realpathSync } from "node:fs"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { isWindowsDiskPath, requireFolderDiskPath } from "../../mount-paths/index.ts"
import { containsCredentialFolder, fileNamesExcluded } from "./credentialNames.ts"
import { DATA_VOLUME_NAMES, startsWithNames, toExcludedNames } from "./excludedNames.ts"
import {
  BLOCKED_BY_ORGANIZATION,
  BLOCKED_BY_OSKA,
  BLOCKED_BY_SETTINGS,
  type Exclusion,
  PROTECTED,
  UNVERIFIABLE
} from "./Exclusion.ts"
import {
  configuredNames,
  nativeNames,
  type ReadWindowsDescriptors,
  type WindowsDefaults
} from "./windowsNames.ts"

export interface ExcludedPathsInputs {
  readonly diskRoot: MountedRoot
  /** By the organization's policy. */
  readonly excludedPaths: readonly string[]
  readonly settingsExcludedPaths: readonly string[]
  readonly oskaDataFolders: readonly string[]
  readonly windowsDefaults?: WindowsDefaults
  /** Read each time: what the user opens meanwhile counts at once. */
  readonly windowsReadDescriptors?: ReadWindowsDescriptors
}

/** An entry that was met on disk, by its folder path. */
export interface EntryLocation {
  readonly path: string
  readonly metadata: { readonly kind: "File" | "Directory" | "Link" }
  /** Entries of its drive may go by a second, shorter name. */
  readonly hasShortNames?: boolean
}

/** Tells by names alone what is kept from the assistant. Null for what isn't. */
export interface ExcludedPaths {
  readonly fileExclusion: (folderPath: string) => Exclusion | null
  readonly directoryExclusion: (folderPath: string) => Exclusion | null
  /** For a path that can be either. */
  readonly pathExclusion: (folderPath: string) => Exclusion | null
  /** Also of machines without Windows. */
  readonly windowsEntryExclusion: (
    location: EntryLocation,
    options?: { readonly newEntry?: boolean }
  ) => Exclusion | null
  readonly windowsCopyExclusion: (
    location: EntryLocation,
    destinationPath: string | null
  ) => Exclusion | null
  /** Whether something that was excluded by name lies at or under the folder. */
  readonly canHoldExcludedPath: (folderPath: string) => boolean
  /** What blocks something at or under the folder. */
  readonly blockedWithin: (folderPath: string) => Exclusion | null
  /** The user has excluded others since. */
  readonly setSettingsExcludedPaths: (paths: readonly string[]) => void
}

type Names = readonly string[]

/** A second way into each volume, by numbers instead of names. */
const FILES_BY_NUMBER: Names = [".vol"]

export function createExcludedPaths(inputs: ExcludedPathsInputs): ExcludedPaths {
  const { diskRoot, windowsDefaults, windowsReadDescriptors } = inputs
  const isOfWindows = typeof diskRoot !== "string" || isWindowsDiskPath(diskRoot)

  const toNames = (paths: readonly string[]) =>
    isOfWindows
      ? () => paths.map((path) => configuredNames(path, windowsDefaults, windowsReadDescriptors))
      : always(withRealPaths(paths).map(toExcludedNames))
  let readSettingsNames = toNames(inputs.settingsExcludedPaths)
  const blocked = [
    { exclusion: BLOCKED_BY_ORGANIZATION, readNames: toNames(inputs.excludedPaths) },
    { exclusion: BLOCKED_BY_SETTINGS, readNames: () => readSettingsNames() },
    { exclusion: BLOCKED_BY_OSKA, readNames: toNames(inputs.oskaDataFolders) }
  ]
  const startupNames = toNames(
    windowsDefaults === undefined ? [] : [windowsDefaults.startup, windowsDefaults.commonStartup]
  )

  function fullNames(folderPath: string): Names {
    // Drives stand below nothing that has a name.
    if (typeof diskRoot !== "string" && folderPath === "/") return []
    const diskPath = requireFolderDiskPath(folderPath, diskRoot)
    return isOfWindows ? nativeNames(diskPath, windowsReadDescriptors) : toExcludedNames(diskPath)
  }

  function pathNamesExclusion(names: Names): Exclusion | null {
    const isAtOrUnder = (excluded: Names) => startsWithNames(names, excluded)
    const found = blocked.find(({ readNames }) => readNames().some(isAtOrUnder))
    if (found !== undefined) return found.exclusion
    if (isAtOrUnder(FILES_BY_NUMBER)) return UNVERIFIABLE
    return startupNames().some(isAtOrUnder) ? PROTECTED : null
  }

  function exclusionOf(folderPath: string, isProtected: (names: Names) => boolean) {
    const names = fullNames(folderPath)
    return pathNamesExclusion(names) ?? (isProtected(names) ? PROTECTED : null)
  }

  const fileExclusion = (folderPath: string) => exclusionOf(folderPath, fileNamesExcluded)
  const directoryExclusion = (folderPath: string) =>
    exclusionOf(folderPath, containsCredentialFolder)

  function windowsEntryExclusion({ path, metadata, hasShortNames = false }: EntryLocation) {
    const exclusion = metadata.kind === "Directory" ? directoryExclusion(path) : fileExclusion(path)
    return exclusion?.kind === "protected" && hasShortNames ? UNVERIFIABLE : exclusion
  }

  return {
    fileExclusion,
    directoryExclusion,
    pathExclusion: (folderPath) => fileExclusion(folderPath) ?? directoryExclusion(folderPath),
    windowsEntryExclusion,
    windowsCopyExclusion(location, destinationPath) {
      const exclusion = windowsEntryExclusion(location)
      if (exclusion?.kind !== "protected" || destinationPath === null) return exclusion
      const isStillProtected =
        location.metadata.kind === "Directory"
          ? directoryExclusion(destinationPath)
          : fileExclusion(destinationPath)
      return isStillProtected?.kind === "protected" ? null : exclusion
    },
    canHoldExcludedPath(folderPath) {
      const folder = fullNames(folderPath)
      return [
        FILES_BY_NUMBER,
        DATA_VOLUME_NAMES,
        ...blocked.flatMap(({ readNames }) => readNames()),
        ...startupNames()
      ].some((names) => names.length > 0 && startsWithNames(names, folder))
    },
    blockedWithin(folderPath) {
      const folder = fullNames(folderPath)
      const found = blocked.find(({ readNames }) =>
        readNames().some((names) => startsWithNames(names, folder))
      )
      return found?.exclusion ?? null
    },
    setSettingsExcludedPaths(paths) {
      readSettingsNames = toNames(paths)
    }
  }
}

/** A folder that was set by a link lies where the link leads, too. */
function withRealPaths(paths: readonly string[]): readonly string[] {
  return paths.flatMap((path) => {
    try {
      return [path, realpathSync(path)]
    } catch {
      return [path]
    }
  })
}

function always<Value>(value: Value): () => Value {
  return () => value
}
