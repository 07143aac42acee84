/*
 * Deletes an entry, or sets the metadata of a folder, by handle. Both go through `changeEntry`,
 * which opens the parent folder, looks up the last name and lets `check` refuse what it finds. The
 * change then takes a handle of its own from the entry, compares the metadata with what was
 * checked, and acts only if they agree. Where the outcome is unclear or could not be recorded, the
 * error is an EIO that names the stored path to look at.
 */
import { toMountPath } from "../../mount-paths/index.ts"
import { codedError } from "../diskErrors.ts"
import {
  isSameNativeIdentity,
  type NativeDirectory,
  type NativeEntry,
  type NativeMetadata,
  type NativeMetadataUpdate
} from "./NativeAddon.ts"
import { type NativeEntryFacts, withWindowsNativeParent } from "./nativeWalks.ts"

/** An entry of a drive. */
export interface NativeTarget {
  readonly root: NativeDirectory
  /** Of the drive, such as "/C". */
  readonly mountPrefix: string
  /**
   * The names below the drive's root. An empty list fails with EINVAL, as the root has no parent.
   */
  readonly components: readonly string[]
}

/** May refuse the very entry that was found. */
type CheckEntry = (facts: Pick<NativeEntryFacts, "storedNames" | "ancestors" | "metadata">) => void

/** Deletes an entry by its handle: no other one can have taken its name in between. */
export async function removeWindowsNativeEntry({
  target,
  check,
  beginRemove,
  didRemove
}: {
  readonly target: NativeTarget
  readonly check: CheckEntry
  /**
   * Runs after the last comparison and right before the deletion; a throw from it leaves the entry
   * in place.
   */
  readonly beginRemove?: () => void
  /**
   * Runs once the entry is deleted. A throw from it is reported as EIO, but the entry stays gone.
   */
  readonly didRemove: () => void
}): Promise<void> {
  await changeEntry(target, check, (entry, metadata, place) => {
    const taken = entry.takeMutable()
    try {
      // The check saw the entry through another handle, so the metadata is read again from the one
      // that deletes.
      requireUnchanged(taken.metadata(), metadata, place)
      beginRemove?.()
      try {
        taken.delete()
      } catch (error) {
        // A refusal has a code. Without one, nobody knows whether the entry is gone.
        if (error instanceof Error && "code" in error) throw error
        throw inspect("Windows deletion could not be confirmed", place, error)
      }
      // Kept apart from the deletion's own `try`, or a failure to record would be reported as a
      // failure to delete.
      try {
        didRemove()
      } catch (error) {
        const words = "Windows deletion completed but its recorded state could not be updated"
        throw inspect(words, place, error)
      }
    } finally {
      taken.close()
    }
  })
}

export async function setWindowsNativeDirectoryMetadata({
  target,
  update,
  check
}: {
  readonly target: NativeTarget
  readonly update: NativeMetadataUpdate
  readonly check: CheckEntry
}): Promise<void> {
  await changeEntry(target, check, (entry, metadata, place) => {
    // Asked before a handle for the change is taken, so a file is turned away untouched.
    if (metadata.kind !== "Directory") throw codedError("ENOTDIR", `not a directory, '${place}'`)
    const taken = entry.takeMetadataEntry()
    try {
      requireUnchanged(taken.metadata(), metadata, place)
      // Unlike a deletion, a failure here becomes EIO whether it has a code or not.
      try {
        taken.setMetadata(update)
      } catch (error) {
        throw inspect("Windows directory metadata update could not be confirmed", place, error)
      }
    } finally {
      taken.close()
    }
  })
}

async function changeEntry(
  { root, mountPrefix, components }: NativeTarget,
  check: CheckEntry,
  change: (entry: NativeEntry, metadata: NativeMetadata, place: string) => void
): Promise<void> {
  // Names the path as asked while nothing is found. Once the entry is known, messages use its
  // stored names: "docs/A.txt" is reported as "Docs/a.txt".
  const asked = toMountPath([mountPrefix, ...components].join("/"))
  // Lookup, check and change run without an `await` between them, while the walk still holds the
  // folders open.
  const found = await withWindowsNativeParent(root, components, (parent, name) => {
    const entry = parent.lookup(name)
    if (entry === null) throw missing(asked)
    const metadata = entry.metadata()
    const storedNames = [...parent.storedNames, entry.storedName()]
    check({ storedNames, ancestors: parent.ancestors, metadata })
    change(entry, metadata, toMountPath([mountPrefix, ...storedNames].join("/")))
  })
  // A missing folder on the way gives the same error as a missing last name.
  if (found.type === "missing") throw missing(asked)
}

function requireUnchanged(now: NativeMetadata, before: NativeMetadata, place: string): void {
  if (!isSameNativeMetadata(now, before)) {
    throw codedError("EACCES", `file identity changed, '${place}'`)
  }
}

/**
 * Stricter than identity alone: a file that was written to between check and change has another
 * size or time and is refused.
 */
function isSameNativeMetadata(left: NativeMetadata, right: NativeMetadata): boolean {
  return (
    left.kind === right.kind &&
    isSameNativeIdentity(left.identity, right.identity) &&
    left.size === right.size &&
    left.lastWriteTime === right.lastWriteTime &&
    left.attributes === right.attributes
  )
}

function missing(path: string): Error {
  return codedError("ENOENT", `no such file or directory, '${path}'`)
}

/** The user has to look for themselves. */
function inspect(words: string, path: string, cause: unknown): Error {
  return codedError("EIO", `${words}; inspect '${path}'`, cause)
}
