/*
 * Puts a change into words for its row: path and kind on the first line, and for a rename or copy
 * a second line with the path it came from. The name of the kind comes in already translated, by a
 * key from the table here.
 */
import type { GitChange } from "#shared/desktop/modules/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"

export const CHANGE_KIND_MESSAGES = {
  added: "kind_added",
  modified: "kind_modified",
  deleted: "kind_deleted",
  renamed: "kind_renamed",
  copied: "kind_copied",
  type_changed: "kind_type_changed",
  conflicted: "kind_conflicted"
} as const satisfies Record<GitChange["kind"], string>

/** What a row of the tree says under the pointer. */
export function describeChange(t: ModuleTranslator, change: GitChange, kind: string): string {
  const { path, originalPath } = change
  const description = t("tree_change_description", { path, kind })
  if (originalPath === undefined) return description
  if (change.kind === "renamed") {
    return `${description}\n${t("diff_renamed_from", { path: originalPath })}`
  }
  return change.kind === "copied"
    ? `${description}\n${t("diff_copied_from", { path: originalPath })}`
    : description
}
