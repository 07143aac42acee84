import { Schema } from "effect"
import { editorIds, type EditorId } from "../../links/index.ts"

/** Where links to files open, beside the editors. */
export const FILE_LINK_TARGETS = {
  filesPanel: "files_panel",
  systemDefault: "system_default"
} as const

const targets = [...Object.values(FILE_LINK_TARGETS), ...editorIds]

/** Each with a title of its own in the settings. */
export const FileLinkTarget = Schema.Union(
  targets.map((target) => Schema.Literal(target).annotate({ title: `open_links_in_${target}` }))
)
export type FileLinkTarget = typeof FileLinkTarget.Type

export function isEditor(target: FileLinkTarget): target is EditorId {
  return editorIds.some((editor) => editor === target)
}
