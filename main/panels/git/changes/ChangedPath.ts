import type { GitChange } from "#shared/desktop/modules/index.ts"
import type { GitPath } from "./gitPath.ts"
import type { ObjectSide } from "./trackedMetadata.ts"

export interface ChangedPath<Change extends GitChange = GitChange> {
  readonly change: Change
  readonly path: GitPath
  /** Read only for who looks at them: there can be tens of thousands of changes. */
  readonly readSides: () => ChangedSides
}

export interface ChangedSides {
  readonly before: ObjectSide | null
  /** Without an object it is the file as it lies in its folder. */
  readonly after: ObjectSide | WorkingSide | null
  /** What has changed of a repository within this one: its commit, or only files in it. */
  readonly submodule: "submodule" | "submodule_files" | null
}

export interface WorkingSide {
  /** Null when only the file itself tells. */
  readonly mode: string | null
}
