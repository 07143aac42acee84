/*
 * Turns the test words of `find` and their values into predicates over entries. Each maker runs
 * once, while the expression is built, so a bad value throws before any entry is tested; the
 * predicate it returns then runs per entry and asks for the stat only where the test needs it.
 * Tests with numbers share readNumber, which splits off sign and unit, and compare, which gives
 * the sign its meaning.
 */
import { PERMISSION_BITS } from "../../../../disk-access/index.ts"
import { createGlobMatcher } from "./createGlobMatcher.ts"
import type { FoundEntry, Predicate } from "./FoundEntry.ts"

/** What a test needs beside the entry. */
export interface TestTools {
  /** Fails when nothing stands there. */
  readonly modifiedAt: (path: string) => Promise<number>
  readonly isEmptyFolder: (entry: FoundEntry) => Promise<boolean>
  /** The paths of all entries that fit as a whole. */
  readonly matchPaths: (regex: string, isCaseIgnored: boolean) => Promise<ReadonlySet<string>>
}

type MakeTest = (value: string, tools: TestTools) => Predicate | Promise<Predicate>

const MINUTE_MS = 60_000
const DAY_MS = 24 * 60 * MINUTE_MS

/** Those that take a word. */
export const FIND_TESTS: Readonly<Record<string, MakeTest>> = {
  "-name": (pattern) => byName(pattern, false),
  "-iname": (pattern) => byName(pattern, true),
  "-path": (pattern) => byPath(pattern, false),
  "-wholename": (pattern) => byPath(pattern, false),
  "-ipath": (pattern) => byPath(pattern, true),
  "-iwholename": (pattern) => byPath(pattern, true),
  "-regex": (regex, tools) => byRegex(regex, false, tools),
  "-iregex": (regex, tools) => byRegex(regex, true, tools),
  "-type": byType,
  "-size": bySize,
  "-perm": byPermissions,
  "-mtime": (value) => {
    // A file 47 hours old counts as 1 day, so "1" fits it and "+1" needs at least 48 hours.
    const { sign, count } = readNumber(value, /^\d+$/)
    return async (entry) => {
      // Only whole days count: what is 1.9 days old is one day old.
      const days = Math.floor((Date.now() - (await entry.stat()).mtime.getTime()) / DAY_MS)
      return compare(days, sign, count)
    }
  },
  "-mmin": (value) => {
    const { sign, count } = readNumber(value, /^\d+$/)
    return async (entry) => {
      const minutes = (Date.now() - (await entry.stat()).mtime.getTime()) / MINUTE_MS
      // Without a sign a begun minute counts as whole, since an exact fraction would hardly ever
      // equal the count. At 4.2 minutes old, "5", "+4" and "-5" all fit.
      return compare(sign === "" ? Math.ceil(minutes) : minutes, sign, count)
    }
  },
  "-newer": async (path, { modifiedAt }) => {
    // Read once here, so all entries are held against the same time.
    const time = await modifiedAt(path)
    return async (entry) => (await entry.stat()).mtime.getTime() > time
  }
}

/** Those that stand alone. */
export const FIND_FLAGS: Readonly<Record<string, (tools: TestTools) => Predicate>> = {
  "-true": () => () => true,
  "-false": () => () => false,
  "-empty":
    ({ isEmptyFolder }) =>
    async (entry) =>
      entry.isDirectory ? isEmptyFolder(entry) : entry.isFile && (await entry.stat()).size === 0
}

function byName(pattern: string, isCaseIgnored: boolean): Predicate {
  const matches = createGlobMatcher(pattern, isCaseIgnored)
  return ({ name }) => matches(name)
}

function byPath(pattern: string, isCaseIgnored: boolean): Predicate {
  const matches = createGlobMatcher(pattern, isCaseIgnored)
  return ({ path }) => matches(path)
}

async function byRegex(
  regex: string,
  isCaseIgnored: boolean,
  { matchPaths }: TestTools
): Promise<Predicate> {
  // The expression is matched against all paths in one call; afterwards each entry is only a
  // lookup. The set must spell paths as entry.path does.
  const paths = await matchPaths(regex, isCaseIgnored)
  return ({ path }) => paths.has(path)
}

function byType(value: string): Predicate {
  const types = value.split(",")
  // "p", "s", "b" and "c" are accepted as letters, but no entry fits them: the predicate knows
  // files, folders and links.
  if (!types.every((type) => /^[fdlpsbc]$/.test(type))) throw new Error(`unknown type '${value}'`)
  return ({ isFile, isDirectory, isSymbolicLink }) =>
    (isFile && types.includes("f")) ||
    (isDirectory && types.includes("d")) ||
    (isSymbolicLink && types.includes("l"))
}

const SIZE_UNITS: Readonly<Record<string, number>> = {
  c: 1,
  w: 2,
  b: 512,
  k: 1024,
  M: 1024 ** 2,
  G: 1024 ** 3
}

function bySize(value: string): Predicate {
  const { sign, count, unit } = readNumber(value, /^\d+[cwbkMG]?$/)
  // Without a unit the count means blocks of 512 bytes: 1025 bytes make 3 blocks, so "-size 3"
  // fits.
  const unitBytes = SIZE_UNITS[unit || "b"] ?? 1
  return async (entry) => {
    // A unit that is begun counts: "-size -1M" means empty files only.
    return compare(Math.ceil((await entry.stat()).size / unitBytes), sign, count)
  }
}

function byPermissions(value: string): Predicate {
  const [, sign = "", digits = ""] = /^([-/]?)([0-7]{1,4})$/.exec(value) ?? []
  if (digits === "") throw new Error(`invalid mode '${value}'`)
  const wanted = Number.parseInt(digits, 8)
  return async (entry) => {
    const mode = (await entry.stat()).mode & PERMISSION_BITS
    // "-" wants all the given bits: 644 fits "-600" but not "-020".
    if (sign === "-") return (mode & wanted) === wanted
    // "/" is content with one of the bits, so 664 fits "/022", and "/0" fits everything. Without a
    // sign the mode must be equal.
    return sign === "/" ? wanted === 0 || (mode & wanted) !== 0 : mode === wanted
  }
}

/**
 * The sign is cut off before the form is tested, so the forms describe digits and unit alone.
 * "+5k" gives the sign "+", the count 5 and the unit "k"; parseInt stops at the unit.
 */
function readNumber(value: string, form: RegExp) {
  const sign = /^[+-]/.exec(value)?.[0] ?? ""
  const rest = value.slice(sign.length)
  if (!form.test(rest)) throw new Error(`invalid number '${value}'`)
  return { sign, count: Number.parseInt(rest, 10), unit: /\D$/.exec(rest)?.[0] ?? "" }
}

/**
 * Both signs leave out the count itself: "+5" starts above 5, "-5" ends below it.
 */
function compare(actual: number, sign: string, count: number): boolean {
  if (sign === "+") return actual > count
  return sign === "-" ? actual < count : actual === count
}
