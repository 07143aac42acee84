import type { EditorState, Plugin, Transaction } from "prosemirror-state"
import type { EditorView } from "prosemirror-view"

/** What a list at a typed character needs of its editor. */
export interface TriggerEditor {
  readonly state: EditorState
  readonly view: EditorView | null
  dispatch(transaction: Transaction): void
  focus(): void
  /** It stands before the others, so that an open list sees the keys first. The answer takes it away again. */
  addPlugin(plugin: Plugin): () => void
  /** Tells assistive technology which option of an open list the keys are on. */
  setActiveOption(id: string | null): void
}
