/*
 * Leads from a drive's root to an entry by opening each name in the folder before it, then hands a
 * visitor the facts about what was reached. Handles opened on the way go to a scope that ends with
 * the visit, while the root stays the caller's to close. One walk visits the entry itself, one the
 * folder that holds the last name, and a synchronous one offers lookups in a folder. A name that
 * leads nowhere comes back as a value with its index; other failures throw.
 */
import { isWindowsFolderName } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { codedError } from "../diskErrors.ts"
import type {
  NativeDirectory,
  NativeEntry,
  NativeIdentity,
  NativeListedEntry,
  NativeMetadata
} from "./NativeAddon.ts"
import { type NativeScope, withNativeScope, withNativeScopeSync } from "./withNativeScope.ts"

export interface NativeAncestor {
  /** Null for the drive's root. */
  readonly name: string | null
  readonly identity: NativeIdentity
}

/** An entry with the way that led to it. Good for one visit only. */
export interface NativeEntryFacts {
  readonly type: "root" | "entry"
  /** From the drive's root down. */
  readonly storedNames: readonly string[]
  /** The folders on the way, the drive's root first. */
  readonly ancestors: readonly NativeAncestor[]
  readonly metadata: NativeMetadata
  /** Before it is read as a file. */
  readonly requireFile: () => void
  /**
   * For an entry reached by its name, each call opens the folder anew.
   */
  readonly readEntries: (maxEntries: number) => readonly NativeListedEntry[]
  /** For folders of any size: entry by entry, until `visit` answers false. */
  readonly withListing: (visit: (entry: NativeListedEntry) => boolean) => void
}

export interface NativeParentFacts extends NativeEntryFacts {
  /** Null when there is no such entry. */
  readonly lookup: (name: string) => NativeEntry | null
}

/**
 * For ["Docs", "gone", "b.txt"] without a "gone", the index is 1.
 */
export type NativeFound<Value> =
  | { readonly type: "found"; readonly value: Value }
  /** Of the first name that leads nowhere. */
  | { readonly type: "missing"; readonly index: number }

/** Opens name after name from the drive's root, so that nobody can lead the way elsewhere. */
export async function withWindowsNativeEntry<Value>(
  root: NativeDirectory,
  components: readonly string[],
  visit: (facts: NativeEntryFacts, entry: NativeEntry | null) => Value | Promise<Value>
): Promise<NativeFound<Value>> {
  // Comes before anything is opened. A name such as "a/b" would otherwise stand for more than one
  // step.
  checkNames(components)
  return withNativeScope(async (scope) => {
    // The last name is kept back because `walk` opens each name as a folder, and this one may be a
    // file or a link.
    const way = walk(scope, root, components.slice(0, -1))
    if (way.type === "missing") return way
    const name = components.at(-1)
    // No names at all means the drive's root, which has no entry of its own to pass on.
    if (name === undefined) {
      return { type: "found", value: await visit(toFolderFacts(scope, way), null) }
    }
    const entry = way.folder.lookup(name)
    if (entry === null) return { type: "missing", index: components.length - 1 }
    // The scope owns the entry before its metadata is read, so it is closed even if that read
    // fails.
    const facts = toEntryFacts(scope, way, scope.own(entry))
    // Without the `await`, the scope would end and close the handles while an asynchronous visitor
    // is still at work.
    return { type: "found", value: await visit(facts, entry) }
  })
}

/** The same up to the folder that holds the last name, which need not be there. */
export async function withWindowsNativeParent<Value>(
  root: NativeDirectory,
  components: readonly string[],
  visit: (parent: NativeParentFacts, name: string) => Value | Promise<Value>
): Promise<NativeFound<Value>> {
  checkNames(components)
  const name = components.at(-1)
  if (name === undefined) throw codedError("EINVAL", "a drive's root has no parent")
  return withNativeScope(async (scope) => {
    const way = walk(scope, root, components.slice(0, -1))
    if (way.type === "missing") return way
    const parent: NativeParentFacts = {
      ...toFolderFacts(scope, way),
      // What the visitor looks up belongs to the scope as well, so the visitor need not close it.
      // Null passes through.
      lookup(child) {
        const entry = way.folder.lookup(child)
        return entry && scope.own(entry)
      }
    }
    return { type: "found", value: await visit(parent, name) }
  })
}

export interface NativeDirectoryLookups {
  /**
   * The name is the stored one: asking for "INNER" can give "Inner".
   */
  readonly lookup: (name: string) => { readonly name: string; readonly isFolder: boolean } | null
  readonly caseSensitive: () => boolean
}

/** For who can't wait. The lookups are good during the visit only. */
export function withWindowsNativeDirectorySync<Value>(
  root: NativeDirectory,
  components: readonly string[],
  visit: (directory: NativeDirectoryLookups) => Value
): NativeFound<Value> {
  checkNames(components)
  return withNativeScopeSync((scope) => {
    const way = walk(scope, root, components)
    if (way.type === "missing") return way
    // A visitor could keep the lookups and call them later. The flag turns that into EBADF instead
    // of a call on a closed folder.
    let isOpen = true
    const open = () => {
      if (!isOpen) throw codedError("EBADF", "the folder's visit is over")
      return way.folder
    }
    try {
      const value = visit({
        lookup(name) {
          const entry = open().lookup(name)
          if (entry === null) return null
          // Closed at once instead of left to the scope, so that many lookups in one visit don't
          // pile up open handles.
          try {
            return { name: entry.storedName(), isFolder: entry.metadata().kind === "Directory" }
          } finally {
            entry.close()
          }
        },
        caseSensitive: () => open().caseSensitive()
      })
      return { type: "found", value }
    } finally {
      isOpen = false
    }
  })
}

interface NativeWay {
  readonly type: "way"
  readonly folder: NativeDirectory
  readonly storedNames: readonly string[]
  readonly ancestors: readonly NativeAncestor[]
}

function walk(
  scope: NativeScope,
  root: NativeDirectory,
  components: readonly string[]
): NativeWay | { readonly type: "missing"; readonly index: number } {
  let folder = root
  const storedNames: string[] = []
  // The root comes first, so a finished way has one ancestor more than names: ["docs", "INNER"]
  // gives the names Docs and Inner, and the ancestors null, Docs and Inner.
  const ancestors: NativeAncestor[] = [{ name: null, identity: root.metadata().identity }]
  for (const [index, name] of components.entries()) {
    const entry = folder.lookup(name)
    if (entry === null) return { type: "missing", index }
    // Owned before it is opened as a folder, since opening fails for what isn't one.
    scope.own(entry)
    folder = scope.own(entry.openDirectory())
    const storedName = entry.storedName()
    storedNames.push(storedName)
    // The identity is read from the opened folder, the same one in which the next name is looked
    // up.
    ancestors.push({ name: storedName, identity: folder.metadata().identity })
  }
  return { type: "way", folder, storedNames, ancestors }
}

/** A folder counts among its own ancestors. */
function toFolderFacts(
  scope: NativeScope,
  { folder, storedNames, ancestors }: NativeWay
): NativeEntryFacts {
  return {
    type: storedNames.length === 0 ? "root" : "entry",
    storedNames,
    ancestors,
    metadata: folder.metadata(),
    requireFile: refuseFolder,
    // Uses the folder that the walk has open already.
    readEntries: (maxEntries) => folder.readEntries(maxEntries),
    withListing: (visit) => visitListing(scope, folder, visit)
  }
}

function toEntryFacts(scope: NativeScope, way: NativeWay, entry: NativeEntry): NativeEntryFacts {
  // Put off until entries are wanted, so that facts about a file never try to open it as a folder.
  const open = () => scope.own(entry.openDirectory())
  // Read once, so that `requireFile` judges the same metadata that the visitor gets.
  const metadata = entry.metadata()
  return {
    type: "entry",
    storedNames: [...way.storedNames, entry.storedName()],
    ancestors: way.ancestors,
    metadata,
    requireFile() {
      if (metadata.kind === "Directory") refuseFolder()
      if (metadata.kind === "Link") throw codedError("EACCES", "cannot follow a symbolic link")
    },
    readEntries: (maxEntries) => open().readEntries(maxEntries),
    withListing: (visit) => visitListing(scope, open(), visit)
  }
}

function refuseFolder(): never {
  throw codedError("EISDIR", "illegal operation on a directory, read")
}

function visitListing(
  scope: NativeScope,
  folder: NativeDirectory,
  visit: (entry: NativeListedEntry) => boolean
): void {
  // The scope closes the listing, also when `visit` stops early or throws.
  const listing = scope.own(folder.openListing())
  for (let entry = listing.next(); entry !== null; entry = listing.next()) {
    if (!visit(entry)) return
  }
}

/**
 * Only the first name that fails is told.
 */
function checkNames(components: readonly string[]): void {
  const odd = components.find((name) => !isWindowsFolderName(name))
  if (odd !== undefined) throw codedError("EINVAL", `Windows can't hold the name '${odd}'`)
}
