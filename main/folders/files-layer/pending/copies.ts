import { toMountPath } from "../../mount-paths/index.ts"
import { type Place, statOf } from "./createView.ts"
import { layerError } from "./layerErrors.ts"
import {
  type EntryOrigin,
  fileFromDisk,
  type GoneEntry,
  newFile,
  type PendingFile,
  type PendingFolder,
  type PendingMetadata,
  permissionsOf,
  withBytes,
  withPermissions
} from "./PendingEntry.ts"

/** Those that a plain copy takes along. */
export const COPIED_MODE_BITS = 0o777

/** The disk key that a copy can refer to. Null when the bytes are only in the layer, or there are none. */
export function findCopyOrigin({
  place,
  diskPath
}: {
  readonly place: Place
  readonly diskPath: string
}): string | null {
  if (place.type === "disk") return diskPath
  if (place.type !== "pending") return null
  const { entry } = place
  if (entry.kind === "special") return entry.origin.key
  if (entry.kind === "file" && entry.base !== null) return null
  return entry.origin?.key ?? (entry.onDisk === null ? null : diskPath)
}

export interface CopyCheck {
  readonly visit: (entry: { readonly key: string; readonly place: Place }) => boolean
  /** The size of all files met. Fails when a copy can't have something that was met. */
  readonly finish: () => number
}

/** Looks at all that a folder holds before it is copied. */
export function createCopyCheck(): CopyCheck {
  let special: string | null = null
  let bytes = 0
  return {
    visit({ key, place }) {
      const stat = statOf(place)
      if (stat === null) return true
      if (stat.isSymbolicLink) {
        throw layerError("EACCES", `permission denied, cp '${toMountPath(key)}' contains a symlink`)
      }
      if (stat.isFile) bytes += stat.size
      else if (!stat.isDirectory) special ??= key
      return true
    },
    finish() {
      if (special === null) return bytes
      throw layerError("EINVAL", `unsupported file type, cp '${toMountPath(special)}'`)
    }
  }
}

/** What the apply has to set, because the copied bytes don't bring it. */
export function copyMetadata({
  copy,
  origin,
  gone
}: {
  readonly copy: PendingFile | PendingFolder
  readonly origin: EntryOrigin
  readonly gone: GoneEntry | null
}): PendingMetadata {
  const reference = gone?.kind === "removed" && gone.onDisk.isFile ? gone : origin
  const permissions = permissionsOf(copy.stat)
  const { times } = copy.metadata
  return {
    ...(permissions === (reference.onDisk.mode & COPIED_MODE_BITS) ? {} : { mode: permissions }),
    ...(times === undefined ? {} : { times })
  }
}

/** A copy that is written anew is a copy no longer. */
export function rewriteCopy(entry: PendingFile, bytes: Uint8Array): PendingFile {
  const { replaced, metadata } = entry
  const permissions = permissionsOf(entry.stat)
  if (replaced?.kind === "removed" && replaced.onDisk.isFile) {
    const inPlace = fileFromDisk(replaced.onDisk, replaced.checked)
    return withBytes({ ...withPermissions(inPlace, permissions), metadata }, bytes)
  }
  // Its permissions are its own: they go with it when it takes another file's place.
  return {
    ...newFile(bytes, permissions),
    replaced,
    metadata: { ...metadata, mode: permissions }
  }
}
