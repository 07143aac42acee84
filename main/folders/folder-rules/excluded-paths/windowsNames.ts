import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { isWindowsDiskPath } from "../../mount-paths/index.ts"
import { hasSameRoot } from "../grants/windowsFolders.ts"
import { foldExcludedName, toExcludedNames } from "./excludedNames.ts"

/** What stands behind a drive's letter, which can change its place. */
export type WindowsRootBinding = Pick<
  WindowsFolderDescriptor,
  "drive" | "rootSource" | "rootIdentity"
>

/** The folders that may be read, as they are known by now. */
export interface WindowsReadDescriptors {
  readonly roots: readonly WindowsRootBinding[]
  readonly home?: WindowsRootBinding
  readonly authorizedFolders: readonly WindowsRootBinding[]
}

/** A folder, by what its names led to. */
export interface WindowsFolderNames extends WindowsRootBinding {
  readonly components: readonly { readonly name: string }[]
}

export interface WindowsDefaults {
  readonly resolvedPaths: readonly {
    readonly path: string
    readonly descriptor: WindowsFolderNames
  }[]
  /** Folders whose programs start with Windows: the user's, and everybody's. */
  readonly startup: string
  readonly commonStartup: string
}

export type ReadWindowsDescriptors = () => WindowsReadDescriptors

/**
 * The folded names of a path by its drive's root, whatever its letter. Throws when the root can't be told
 * for certain: nothing is judged on a guess.
 */
export function nativeNames(
  diskPath: string,
  readDescriptors: ReadWindowsDescriptors | undefined
): readonly string[] {
  if (readDescriptors === undefined) return toExcludedNames(diskPath)
  const [binding, ...others] = bindingsOf(diskPath, readDescriptors())
  const isCertain = others.every((other) => binding !== undefined && hasSameRoot(binding, other))
  if (!isWindowsDiskPath(diskPath) || binding === undefined || !isCertain) {
    throw Object.assign(new Error("Windows exclusion root binding is unavailable or ambiguous"), {
      code: "EACCES"
    })
  }
  return [...toFoldedParts(binding.rootSource), ...toExcludedNames(diskPath).slice(1)]
}

/** The same for a path that somebody has set, which stands also while its drive is away. */
export function configuredNames(
  path: string,
  defaults: WindowsDefaults | undefined,
  readDescriptors: ReadWindowsDescriptors | undefined
): readonly string[] {
  const resolved = defaults?.resolvedPaths.find(
    (known) => known.path.toLowerCase() === path.toLowerCase()
  )
  if (resolved !== undefined) return descriptorNames(resolved.descriptor)
  if (path.startsWith("\\\\")) return ["device", "mup", ...toFoldedParts(path)]
  try {
    return nativeNames(path, readDescriptors)
  } catch {
    return toExcludedNames(path)
  }
}

function descriptorNames({ rootSource, components }: WindowsFolderNames): readonly string[] {
  return [...toFoldedParts(rootSource), ...components.map(({ name }) => foldExcludedName(name))]
}

function bindingsOf(
  diskPath: string,
  { roots, home, authorizedFolders }: WindowsReadDescriptors
): readonly WindowsRootBinding[] {
  const drive = diskPath.slice(0, 1).toUpperCase()
  return [...roots, ...(home === undefined ? [] : [home]), ...authorizedFolders].filter(
    (binding) => binding.drive === drive
  )
}

function toFoldedParts(path: string): readonly string[] {
  return path
    .split(/[\\/]/)
    .filter((part) => part !== "")
    .map(foldExcludedName)
}
