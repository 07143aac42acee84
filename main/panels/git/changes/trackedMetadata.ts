import type { ChangedSides } from "./ChangedPath.ts"

/** What a commit or the index holds for a path. */
export interface ObjectSide {
  readonly oid: string
  readonly mode: string
}

/** Null where the path is missing. */
export interface TrackedMetadata {
  readonly _tag: "Tracked"
  readonly head: ObjectSide | null
  readonly index: ObjectSide | null
  readonly worktreeMode: string
  readonly submodule: ChangedSides["submodule"]
}

/** As many zeros stand for a mode where there is no file. */
export const NO_MODE = "000000"

/** Reads the metadata of a changed entry, given with the spaces between its fields. */
export function trackedMetadata(fields: readonly string[]): TrackedMetadata {
  const [submodule, headMode, indexMode, worktreeMode, headOid, indexOid] = fields.filter(
    (_, place) => place % 2 === 0
  )
  return {
    _tag: "Tracked",
    head: toSide(headMode, headOid),
    index: toSide(indexMode, indexOid),
    worktreeMode: worktreeMode ?? NO_MODE,
    submodule: toSubmodule(submodule)
  }
}

/** "N..." is none. Of "SCMU" those letters stand that are so: another commit, changed files, new files. */
export const toSubmodule = (field = "N..."): ChangedSides["submodule"] => {
  if (!field.startsWith("S")) return null
  return field[1] === "C" ? "submodule" : "submodule_files"
}

export const toSide = (mode = NO_MODE, oid = ""): ObjectSide | null =>
  mode === NO_MODE ? null : { oid, mode }
