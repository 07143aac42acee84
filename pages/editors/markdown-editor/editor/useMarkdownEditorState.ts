import type { EditorState } from "prosemirror-state"
import { useSyncExternalStore } from "react"
import type { FileMarkdownEditor } from "./FileMarkdownEditor.ts"

/** One thing of the editor's state. `select` gives the same value as long as nothing changed. */
export function useMarkdownEditorState<Value>(
  editor: FileMarkdownEditor,
  select: (state: EditorState) => Value
): Value {
  return useSyncExternalStore(editor.subscribe, () => select(editor.state))
}
