import { type BigIntStats, lstatSync, readdirSync, realpathSync } from "node:fs"
import { toNamespacedPath } from "node:path"
import {
  type DiskResolver,
  hasSameIdentity,
  probeNameFolding,
  rulesOf
} from "../../mount-paths/index.ts"
import { readErrorCode } from "../diskErrors.ts"
import { createListings, type Listings } from "./createListings.ts"

type Realpath = (path: string) => string

/** Finds the name under which an entry is stored, whatever spelling it was asked by. */
export function createDiskResolver({
  realpath = realpathSync.native,
  // The long form also lists the bare root of a drive that stands for a folder.
  readdir = (folder) => readdirSync(toNamespacedPath(folder))
}: {
  readonly realpath?: Realpath
  readonly readdir?: (folder: string) => readonly string[]
} = {}): DiskResolver {
  const listings = createListings(readdir)
  return (folder, name) => {
    const entry = lookUp(rulesOf(folder).join(folder, name))
    if (entry === null) return null
    if (entry === "unknown") return { name, isFolder: false }
    if (isSpelledByAsking(folder, name)) return { name, isFolder: entry.isDirectory() }
    const asked = { folder, name, entry }
    const hasRealName = !entry.isSymbolicLink() && process.platform !== "win32"
    const stored =
      (hasRealName ? nameFromRealpath({ ...asked, realpath }) : null) ??
      nameFromListing({ ...asked, listings })
    return stored === null
      ? { name, isFolder: false }
      : { name: stored, isFolder: entry.isDirectory() }
  }
}

/** Nearly all volumes of Linux tell spellings apart: what is found is stored as it was asked for. */
function isSpelledByAsking(folder: string, name: string): boolean {
  return (
    process.platform === "linux" &&
    !Object.values(probeNameFolding({ folderPath: folder, name })).includes(true)
  )
}

interface AskedEntry {
  readonly folder: string
  readonly name: string
  readonly entry: BigIntStats
}

function nameFromRealpath({
  folder,
  name,
  entry,
  realpath
}: AskedEntry & { readonly realpath: Realpath }): string | null {
  const rules = rulesOf(folder)
  let real: string
  try {
    real = realpath(rules.join(folder, name))
  } catch {
    return null
  }
  const candidate = rules.basename(real)
  if (rules.dirname(real) !== folder || !isEntryAt(rules.join(folder, candidate), entry))
    return null
  // Linux gives back the spelling that it was asked by, also where a volume stores another.
  return candidate === name && process.platform === "linux" ? null : candidate
}

function nameFromListing({
  folder,
  name,
  entry,
  listings
}: AskedEntry & { readonly listings: Listings }): string | null {
  const rules = rulesOf(folder)
  const isAskedEntry = isEntryAt(rules.join(folder, name), entry)
  const isStoredName = (candidate: string) =>
    (candidate === name || isAskedEntry) && isEntryAt(rules.join(folder, candidate), entry)
  const find = (names: readonly string[]) =>
    // Two names of one file can differ in their spelling only.
    names.includes(name) && isAskedEntry ? name : names.find(isStoredName)

  const found = find(listings.kept(folder)?.spelledLike(name) ?? [])
  if (found !== undefined) return found
  const listing = listings.read(folder)
  const spelledLike = listing.spelledLike(name)
  return find(spelledLike) ?? find(listing.names) ?? onlyOther(spelledLike, name)
}

/** Some drivers number entries by the spelling that was asked for, so that no two are the same. */
function onlyOther(names: readonly string[], name: string): string | null {
  const [only = null] = names
  return names.length === 1 && only !== name ? only : null
}

/** "unknown" when the disk won't tell. */
function lookUp(path: string): BigIntStats | "unknown" | null {
  try {
    return lstatSync(path, { bigint: true, throwIfNoEntry: false }) ?? null
  } catch (error) {
    return readErrorCode(error) === "ENOTDIR" ? null : "unknown"
  }
}

function isEntryAt(path: string, entry: BigIntStats): boolean {
  const found = lookUp(path)
  return found !== null && found !== "unknown" && hasSameIdentity(found, entry)
}
