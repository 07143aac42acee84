import type { GitChange } from "#shared/desktop/modules/index.ts"

/** By the letter that git has for them. */
export const CHANGE_KINDS: Readonly<Record<string, GitChange["kind"]>> = {
  A: "added",
  M: "modified",
  D: "deleted",
  R: "renamed",
  C: "copied",
  T: "type_changed"
}
