/*
 * Remembers which entries a change set relies on, and refuses the change once an entry, its kind
 * or a folder on its way is another. A canonical path is either in `existing`, with its identity
 * and pins, or in `empty`, as reserved or gone, but not in both. Folders have to be captured from
 * the drive's root down, because checking an entry looks up its ancestors in `existing`. A new
 * entry is reserved first, then made by the caller, then recorded. `retire` moves a path and all
 * known paths below it to `empty` and closes their pins; `close` lets go of the rest.
 */
import { posix } from "node:path"
import { refuseChange } from "../changes/changeErrors.ts"
import {
  isSameNativeIdentity,
  type NativeIdentity,
  type NativeMetadata,
  type NativePin
} from "./NativeAddon.ts"
import type { NativeAncestor, NativeEntryFacts } from "./nativeWalks.ts"
import { closeAll } from "./withNativeScope.ts"

type Facts = Pick<NativeEntryFacts, "storedNames" | "ancestors" | "metadata">

interface ExistingEntry {
  readonly mountPrefix: string
  readonly kind: NativeMetadata["kind"]
  readonly identity: NativeIdentity
  /**
   * Holds several when the same entry was captured more than once, each time with a pin of its
   * own.
   */
  readonly pins: NativePin[]
}

/** A place without an entry: "absent" for one that the change set will fill, or why its entry has gone. */
interface EmptyPlace {
  /**
   * `recordCreated` fills a place only while this is "absent". A word such as "removed" blocks it
   * until `reserveCreated` sets the place anew.
   */
  readonly type: string
  readonly mountPrefix: string
}

/** Paths are those that were asked for; canonical ones consist of the names on disk. */
export interface WindowsChangeRegistry {
  /** Takes the pin over, whatever comes of it. */
  readonly captureExisting: (
    requested: string,
    mountPrefix: string,
    facts: Facts,
    pin: NativePin
  ) => void
  /** Throws when another entry stands there by now, or another folder on the way. */
  readonly assertEntry: (path: string, facts: Facts) => void
  /** The entry has changed or gone, with all below it. */
  readonly retire: (canonical: string, type: string) => void
  readonly operations: {
    /** For an entry that the change set makes in a folder that was there before. */
    readonly reserveCreated: (path: string, parent: string) => void
    /**
     * Looser than `assertEntry`: what lies below the source's root need not have been captured
     * itself.
     */
    readonly assertCopySource: (sourceRoot: string, path: string, facts: Facts) => void
    readonly reserveCreatedChild: (copyRoot: string, path: string, parent: string) => void
    readonly recordCreated: (
      path: string,
      parent: string,
      metadata: NativeMetadata,
      pin: NativePin
    ) => void
  }
  readonly close: () => void
}

/** Pins every entry that a change set touches, and finds out when one of them is another by now. */
export function createWindowsChangeRegistry(): WindowsChangeRegistry {
  const existing = new Map<string, ExistingEntry>()
  const empty = new Map<string, EmptyPlace>()
  // From the path asked for to the canonical one, such as "/C/docs" to "/C/Docs". Once set, an
  // alias keeps its target.
  const aliases = new Map<string, string>()
  // Folders that the change set made itself; `reserveCreatedChild` works only inside these.
  const createdFolders = new Set<string>()
  // Every pin still to be closed, also those whose capture was refused.
  const pins = new Set<NativePin>()
  let isOpen = true

  function requireOpen(path: string) {
    if (!isOpen) throw refuseChange(path)
  }
  // A path without an alias counts as canonical already.
  const canonicalOf = (path: string) => aliases.get(path) ?? path

  function recordExisting(
    canonical: string,
    mountPrefix: string,
    { kind, identity }: NativeMetadata,
    pin: NativePin
  ): boolean {
    // The pin has to hold the same entry that the metadata describes, or it would keep the wrong
    // one in place. The callers turn false into a refusal.
    if (!isSameNativeIdentity(pin.identity(), identity)) return false
    // The addon may use its bytes again.
    const kept = { volume: identity.volume, id: Uint8Array.from(identity.id) }
    existing.set(canonical, { mountPrefix, kind, identity: kept, pins: [pin] })
    // Keeps the path in one of the two maps only.
    empty.delete(canonical)
    return true
  }

  /** Each folder on the way has to be the one that was captured. */
  function hasSameAncestors(mountPrefix: string, { storedNames, ancestors }: Facts) {
    // Index 0 is the drive's root, found at the mount prefix and nameless. For ["Docs", "Inner",
    // "b.txt"], index 2 looks up "/C/Docs/Inner" and expects the name "Inner". A folder that was
    // never captured fails the test.
    return ancestors.every((ancestor, index) => {
      const folder = existing.get(joinNames(mountPrefix, storedNames.slice(0, index)))
      return (
        folder?.kind === "Directory" &&
        isSameNativeIdentity(folder.identity, ancestor.identity) &&
        ancestor.name === nameOfAncestor(storedNames, index)
      )
    })
  }

  const registry: WindowsChangeRegistry = {
    captureExisting(requested, mountPrefix, facts, pin) {
      // Noted before the entry is compared, so that `close` also reaches the pin of an entry that
      // is then refused.
      pins.add(pin)
      requireOpen(requested)
      const canonical = joinNames(mountPrefix, facts.storedNames)
      // A path that led to one entry's name before must not lead to another now.
      if ((aliases.get(requested) ?? canonical) !== canonical) throw refuseChange(requested)
      aliases.set(requested, canonical)
      const known = existing.get(canonical)
      // An unknown path is recorded, unless it is a place that should be empty: then something has
      // appeared there unasked. A known one has to be the same entry as before.
      const isTaken =
        known === undefined
          ? !empty.has(canonical) && recordExisting(canonical, mountPrefix, facts.metadata, pin)
          : isMatch(known, facts.metadata)
      if (!isTaken) throw refuseChange(requested)
      // On a first capture `known` is undefined and `recordExisting` has stored the pin, so it
      // isn't listed twice.
      known?.pins.push(pin)
      // Comes last because it needs the record made above. It checks the ancestors too, which is
      // why a folder must be captured before what it holds.
      registry.assertEntry(requested, facts)
    },

    assertEntry(path, facts) {
      requireOpen(path)
      const canonical = canonicalOf(path)
      const expected = existing.get(canonical)
      const { storedNames, ancestors, metadata } = facts
      const depth = storedNames.length
      // Fewer ancestors would leave part of the way unchecked. The drive's root, at depth 0, has
      // itself as the only one. "/C/Docs/Inner", at depth 2, has two when reached as an entry, or
      // three when opened as a folder that counts itself.
      const hasWholeWay =
        ancestors.length === Math.max(1, depth) ||
        (metadata.kind === "Directory" && ancestors.length === depth + 1)
      // The stored names are compared as well as the identity, since a renamed entry keeps its
      // identity.
      const isExpected =
        expected !== undefined &&
        joinNames(expected.mountPrefix, storedNames) === canonical &&
        isMatch(expected, metadata) &&
        hasWholeWay &&
        hasSameAncestors(expected.mountPrefix, facts)
      if (!isExpected) throw refuseChange(path)
    },

    retire(canonical, type) {
      requireOpen(canonical)
      const retired: NativePin[] = []
      // Both maps are copied first because the loop changes them. Empty places below get the new
      // type too: one reserved in a folder that is retired as "removed" can no longer be recorded.
      for (const [path, { mountPrefix }] of [...existing, ...empty]) {
        if (!isAtOrBelow(path, canonical)) continue
        for (const pin of existing.get(path)?.pins ?? []) retired.push(pin)
        existing.delete(path)
        createdFolders.delete(path)
        empty.set(path, { type, mountPrefix })
      }
      // Taken out before closing, so that `close` doesn't close them again, even if the cleanup
      // throws.
      for (const pin of retired) pins.delete(pin)
      closeAll(retired, "Windows retired pin cleanup failed")
    },

    operations: {
      // `path` becomes the key as it is, so it has to be canonical; `parent` may be an alias. A
      // place whose entry was retired is opened for filling again.
      reserveCreated(path, parent) {
        requireOpen(path)
        const folder = existing.get(canonicalOf(parent))
        if (folder?.kind !== "Directory" || existing.has(path)) throw refuseChange(path)
        empty.set(path, { type: "absent", mountPrefix: folder.mountPrefix })
      },

      assertCopySource(sourceRoot, path, facts) {
        requireOpen(path)
        const rootPath = canonicalOf(sourceRoot)
        const root = existing.get(rootPath)
        if (root === undefined) throw refuseChange(path)
        const canonical = joinNames(root.mountPrefix, facts.storedNames)
        // A path that was never captured has no alias, so it must be given in its stored names to
        // pass.
        if (canonical !== canonicalOf(path) || !isAtOrBelow(canonical, rootPath)) {
          throw refuseChange(path)
        }
        // The root itself was captured, so it gets the full check.
        if (canonical === rootPath) {
          registry.assertEntry(path, facts)
          return
        }
        // Below the root, only the way down to the root is on record, so only that part is
        // compared. For the root "/C/Docs" the depth is 1 and two ancestors count: the drive's
        // root and Docs. For "/C/Docs/Inner/b.txt", the ancestor Inner is left out.
        const rootDepth = namesBelow(rootPath, root.mountPrefix)
        const isWithin =
          root.kind === "Directory" &&
          facts.metadata.kind !== "Link" &&
          facts.ancestors.length >= rootDepth + 1 &&
          hasSameAncestors(root.mountPrefix, {
            ...facts,
            ancestors: facts.ancestors.slice(0, rootDepth + 1)
          })
        if (!isWithin) throw refuseChange(path)
      },

      reserveCreatedChild(copyRoot, path, parent) {
        requireOpen(path)
        const [rootPath, parentPath] = [canonicalOf(copyRoot), canonicalOf(parent)]
        // Reserving the same place twice is fine. A place whose entry was retired is not free
        // here, unlike in `reserveCreated`.
        const isFree = !existing.has(path) && (empty.get(path)?.type ?? "absent") === "absent"
        // Both folders must have been made by this change set, and the parent must be the copy's
        // root or lie below it.
        const isAllowed =
          createdFolders.has(rootPath) &&
          createdFolders.has(parentPath) &&
          isAtOrBelow(parentPath, rootPath)
        const folder = existing.get(parentPath)
        if (!isAllowed || !isFree || folder === undefined) throw refuseChange(path)
        empty.set(path, { type: "absent", mountPrefix: folder.mountPrefix })
      },

      recordCreated(path, parent, metadata, pin) {
        pins.add(pin)
        requireOpen(path)
        const folder = existing.get(canonicalOf(parent))
        // The place must have been reserved, and directly in this parent: "/C/Docs/new.txt" goes
        // with "/C/Docs" and with no folder further up.
        const isReserved =
          empty.get(path)?.type === "absent" && posix.dirname(path) === canonicalOf(parent)
        const isRecorded =
          folder !== undefined &&
          isReserved &&
          recordExisting(path, folder.mountPrefix, metadata, pin)
        if (!isRecorded) throw refuseChange(path)
        // From here on `reserveCreatedChild` accepts places in this folder.
        if (metadata.kind === "Directory") createdFolders.add(path)
      }
    },

    close() {
      if (!isOpen) return
      isOpen = false
      // Newest first, so that entries are let go before the folders captured ahead of them. The
      // flag and the emptied set make a second call harmless, even if the cleanup throws.
      const open = [...pins].toReversed()
      pins.clear()
      closeAll(open, "Windows native resource cleanup failed")
    }
  }
  return registry
}

/**
 * Size, time and attributes don't count, so a file that was written to is still the same entry.
 */
function isMatch(entry: ExistingEntry, { kind, identity }: NativeMetadata): boolean {
  return entry.kind === kind && isSameNativeIdentity(entry.identity, identity)
}

function nameOfAncestor(storedNames: readonly string[], index: number): NativeAncestor["name"] {
  return index === 0 ? null : (storedNames[index - 1] ?? "")
}

function joinNames(mountPrefix: string, names: readonly string[]): string {
  return posix.join(mountPrefix, ...names)
}

/**
 * "/C/Docs/Inner" below "/C" gives 2. The prefix itself needs its own case, as splitting an empty
 * string would give 1.
 */
function namesBelow(path: string, mountPrefix: string): number {
  return path === mountPrefix ? 0 : posix.relative(mountPrefix, path).split("/").length
}

/**
 * The slash keeps "/C/Docs2" from counting as below "/C/Docs".
 */
function isAtOrBelow(path: string, folder: string): boolean {
  return path === folder || path.startsWith(`${folder}/`)
}
