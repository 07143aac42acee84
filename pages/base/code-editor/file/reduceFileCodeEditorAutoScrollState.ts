export interface FileCodeEditorAutoScrollState {
  readonly hasUserScrolled: boolean
  readonly wasGenerating: boolean
  readonly isProgrammaticScroll: boolean
  /** The text that the editor and its host agreed on last. */
  readonly lastSyncedContent: string
}

const changes = {
  GENERATION_STARTED: { hasUserScrolled: false, wasGenerating: true },
  GENERATION_FINISHED: { wasGenerating: false },
  USER_SCROLLED: { hasUserScrolled: true },
  PROGRAMMATIC_SCROLL_START: { isProgrammaticScroll: true },
  PROGRAMMATIC_SCROLL_END: { isProgrammaticScroll: false, hasUserScrolled: false }
} satisfies Record<string, Partial<FileCodeEditorAutoScrollState>>

export type FileCodeEditorAutoScrollAction =
  | { readonly type: keyof typeof changes }
  | { readonly type: "CONTENT_SYNCED"; readonly content: string }

/** Decides whether the editor follows the end of a text that is still being written. */
export function reduceFileCodeEditorAutoScrollState(
  state: FileCodeEditorAutoScrollState,
  action: FileCodeEditorAutoScrollAction
): FileCodeEditorAutoScrollState {
  return action.type === "CONTENT_SYNCED"
    ? { ...state, lastSyncedContent: action.content }
    : { ...state, ...changes[action.type] }
}
