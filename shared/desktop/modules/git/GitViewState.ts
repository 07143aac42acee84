import { Schema } from "effect"

/** How the changes of a workspace were looked at last. */
export const GitViewState = Schema.Struct({
  /** "compare": the whole branch, beside the one that it came from. */
  mode: Schema.Literals(["local", "compare"]),
  /** The branch to compare with; null for the repository's own choice. */
  base: Schema.NullOr(Schema.String),
  diffStyle: Schema.Literals(["split", "unified"])
})
export type GitViewState = typeof GitViewState.Type

export function createGitViewState(): GitViewState {
  return { mode: "local", base: null, diffStyle: "unified" }
}
