import type { EditorState } from "prosemirror-state"
import { createContext, useContext, useSyncExternalStore } from "react"
import type { ComposerEditor } from "./ComposerEditor.ts"

export const EditorContext = createContext<ComposerEditor | null>(null)

/** The editor around a child of `InternalRichTextEditor`. */
export function useEditor(): ComposerEditor {
  const editor = useContext(EditorContext)
  if (!editor) throw new Error("This belongs inside an InternalRichTextEditor")
  return editor
}

/** One thing of the editor's state. `select` gives the same value as long as nothing changed. */
export function useEditorState<Value>(select: (state: EditorState) => Value): Value {
  const editor = useEditor()
  return useSyncExternalStore(editor.subscribe, () => select(editor.state))
}
