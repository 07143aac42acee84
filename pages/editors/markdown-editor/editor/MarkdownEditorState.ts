import type { EditorState } from "prosemirror-state"

/** What commands and questions need of an editor. */
export interface MarkdownEditorState {
  readonly state: EditorState
}
