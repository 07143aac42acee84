import type { FsStat } from "just-bash"

/** An entry that `find` has come to. */
export interface FoundEntry {
  /** As it is printed: it begins as the starting point was written. */
  readonly path: string
  /** For the file system. */
  readonly resolvedPath: string
  readonly name: string
  readonly startingPoint: string
  readonly depth: number
  readonly isFile: boolean
  readonly isDirectory: boolean
  readonly isSymbolicLink: boolean
  /** Read once, and only when somebody asks. */
  readonly stat: () => Promise<FsStat>
}

export type Predicate = (entry: FoundEntry) => boolean | Promise<boolean>
