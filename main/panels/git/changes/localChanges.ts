/*
 * Turns the entries of a git status into changes, group by group. Single bytes of the output
 * decide whether an entry belongs to a group, and only then is it decoded and handed to the reader
 * of that group. An entry that is both staged and changed since comes out once in each of the two
 * groups. Modes and object ids are parsed later still, when somebody calls readSides.
 */
import {
  changeGroupOrder,
  type ChangeGroup,
  type GitChange
} from "#shared/desktop/modules/index.ts"
import type { ChangedPath, ChangedSides, WorkingSide } from "./ChangedPath.ts"
import { CHANGE_KINDS } from "./changeKinds.ts"
import { toReadablePath, type GitPath } from "./gitPath.ts"
import { readEntry, type Status } from "./readStatus.ts"
import {
  NO_MODE,
  toSide,
  toSubmodule,
  trackedMetadata,
  type TrackedMetadata
} from "./trackedMetadata.ts"

/** A change of the working copy. */
export type LocalChange = ChangedPath<GitChange & { readonly group: ChangeGroup }>

/** All changes, in the order of their groups. Each is read when somebody takes it. */
export function* localChanges(status: Status): Generator<LocalChange> {
  for (const group of changeGroupOrder) yield* changesIn(group, status)
}

/**
 * Whoever stops taking changes early leaves the remaining entries undecoded, which is what makes a
 * limited list cheap.
 */
export function* changesIn(group: ChangeGroup, status: Status): Generator<LocalChange> {
  for (const entry of entriesIn(group, status)) yield READERS[group](entry)
}

/**
 * Looks at bytes alone and builds no strings. The sum can exceed the number of entries, since "1
 * MM" counts as staged and as unstaged.
 */
export function countChanges({ output, entries }: Status): Readonly<Record<ChangeGroup, number>> {
  const counts = { conflicted: 0, staged: 0, unstaged: 0, untracked: 0 }
  for (const start of entries) {
    for (const group of changeGroupOrder) if (isInGroup(group, output, start)) counts[group] += 1
  }
  return counts
}

/**
 * Expects the path in its readable form, as a change carries it, and gives null when the group has
 * no such change.
 */
export function findChange(status: Status, group: ChangeGroup, path: string): LocalChange | null {
  // Names that are no text are shown in another way.
  const name = path.includes("\\") ? "" : Buffer.from(path).toString("latin1")
  for (const entry of entriesIn(group, status)) {
    // A cheap test before the entry is parsed. A path with a backslash may be an escaped one, such
    // as "latin \344", whose text the entry does not contain, so no entry is passed over for it.
    if (!entry.includes(name)) continue
    const changed = READERS[group](entry)
    // The text may also have matched an old path or part of a longer name, so only the whole path
    // decides.
    if (changed.change.path === path) return changed
  }
  return null
}

/**
 * Entries such as "1 MM N... 100644 100644 100644 OID OID PATH". The first letter tells what was staged, the
 * second what has changed since.
 */
function* entriesIn(group: ChangeGroup, status: Status): Generator<string> {
  for (const start of status.entries) {
    if (isInGroup(group, status.output, start)) yield readEntry(status, start)
  }
}

function isInGroup(group: ChangeGroup, output: Buffer, start: number): boolean {
  const type = output[start]
  if (group === "conflicted" || group === "untracked") return type === TYPES[group]
  const isTracked = type === TYPES.changed || type === TYPES.renamed
  // In "1 .M" the byte at 2 is a dot and the one at 3 is not, so the entry is unstaged only.
  return isTracked && output[start + (group === "staged" ? 2 : 3)] !== UNCHANGED
}

const codeOf = (letter: string): number => letter.charCodeAt(0)
const TYPES = {
  changed: codeOf("1"),
  renamed: codeOf("2"),
  conflicted: codeOf("u"),
  untracked: codeOf("?")
}
const UNCHANGED = codeOf(".")

const READERS: Readonly<Record<ChangeGroup, (entry: string) => LocalChange>> = {
  conflicted: (entry) =>
    toChange("conflicted", "conflicted", pathAfter(entry, 10), () => {
      // Places 4 and 8 hold the mode and object of stage 2, the user's own side. Spaces in the
      // path only add parts after these.
      const [, , submodule, , ownMode, , worktreeMode, , ownOid] = entry.split(" ")
      return {
        // Beside what stood in the user's own branch.
        before: toSide(ownMode, ownOid),
        after: toWorkingSide(worktreeMode),
        submodule: toSubmodule(submodule)
      }
    }),
  staged: (entry) =>
    toTracked("staged", entry, entry[2], ({ head, index, submodule }) => ({
      before: head,
      after: index,
      // Only commits can be staged.
      submodule: submodule && "submodule"
    })),
  unstaged: (entry) =>
    toTracked("unstaged", entry, entry[3], ({ index, worktreeMode, submodule }) => ({
      before: index,
      after: toWorkingSide(worktreeMode),
      submodule
    })),
  // An entry is just "? PATH", so there is no mode to pass on.
  untracked: (entry) =>
    toChange("untracked", "added", pathAfter(entry, 1), () => ({
      before: null,
      after: { mode: null },
      submodule: null
    }))
}

function toTracked(
  group: "staged" | "unstaged",
  entry: string,
  letter = "",
  toSides: (metadata: TrackedMetadata) => ChangedSides
): LocalChange {
  const kind = CHANGE_KINDS[letter] ?? "modified"
  const isRenamed = entry.startsWith("2")
  // A "2" entry has one more field, the similarity score, before its path, and the old path
  // follows after a NUL.
  const [path = "", original] = pathAfter(entry, isRenamed ? 9 : 8).split("\0")
  // The group in the pattern keeps the spaces as parts of their own, so "N..." is at 4 and the six
  // fields with five spaces between them end at 14.
  const readSides = () => toSides(trackedMetadata(entry.split(/( )/).slice(4, 15)))
  // In "2 RM" the unstaged change is a mere modification, so it does not name the old path.
  const isMoved = kind === "renamed" || kind === "copied"
  return toChange(group, kind, path, readSides, isMoved ? original : undefined)
}

const toChange = (
  group: ChangeGroup,
  kind: GitChange["kind"],
  path: GitPath,
  readSides: () => ChangedSides,
  original?: GitPath
): LocalChange => ({
  change: {
    group,
    path: toReadablePath(path),
    kind,
    ...(original !== undefined && { originalPath: toReadablePath(original) })
  },
  path,
  readSides
})

/**
 * A mode of zeros means that the file is gone from the folder, which leaves no side.
 */
const toWorkingSide = (mode = NO_MODE): WorkingSide | null => (mode === NO_MODE ? null : { mode })

/** The path comes last, and may have spaces itself. */
function pathAfter(entry: string, spaces: number): GitPath {
  // Starting at -1 lets the first search begin at 0: after one space, "? a b" gives "a b".
  let end = -1
  for (let space = 0; space < spaces; space += 1) end = entry.indexOf(" ", end + 1)
  return entry.slice(end + 1)
}
