import type { EditorContent } from "../content/EditorContent.ts"
import type { RichTextEditorHandle } from "../editor/RichTextEditorHandle.ts"

/** Somebody speaks, and the words come into the message. */
export interface Listening {
  /** True once all that was said stands there. */
  finish(): Promise<boolean>
}

/** What a voice needs of the composer that it writes into. */
export interface VoicedComposer {
  readonly editor: RichTextEditorHandle | null
  readonly focus: () => void
  readonly setListening: (listening: Listening | null) => void
  /** Words that come when the composer has gone belong into its draft, where `before` stands. */
  completeDraft(before: EditorContent, message: EditorContent): void
  /** The message waits there. */
  goToSignIn(): void
}
