import { Schema } from "effect"

/** In the order in which the groups are shown. */
export const changeGroupOrder = ["conflicted", "staged", "unstaged", "untracked"] as const
export const ChangeGroup = Schema.Literals(changeGroupOrder)
export type ChangeGroup = typeof ChangeGroup.Type

export const GitChange = Schema.Struct({
  /** None when a branch is compared with another. */
  group: Schema.optionalKey(ChangeGroup),
  /** From the repository's root, with "/" between the names. A folder's ends in one. */
  path: Schema.String,
  kind: Schema.Literals([
    "added",
    "modified",
    "deleted",
    "renamed",
    "copied",
    "type_changed",
    "conflicted"
  ]),
  /** What a renamed or copied file was called. */
  originalPath: Schema.optionalKey(Schema.String)
})
export type GitChange = typeof GitChange.Type
