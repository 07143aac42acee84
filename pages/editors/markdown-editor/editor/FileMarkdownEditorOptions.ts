export interface FileMarkdownEditorOptions {
  /** The text of the file. */
  readonly content: string
  /** What the editor is. */
  readonly label: string
  /** What ticks a task. */
  readonly taskLabel: string
  /** What languages are called, where that differs from the usual. */
  readonly codeLabels?: Readonly<Record<string, string>> | undefined
  readonly placeholder?: string | undefined
  readonly isReadOnly?: boolean | undefined
  /** Draws pasted markdown and code as what they are. On unless switched off. */
  readonly formatOnPaste?: boolean | undefined
  /** Each change that the user makes. */
  readonly onContentChange?: (() => void) | undefined
  /** The whole text, a moment after a change, and the one that was changed. */
  readonly onMarkdownChange?: ((text: string, changed: string) => void) | undefined
  /** The user wants the text to be saved. All of it has gone to the owner before. */
  readonly onSave?: (() => void) | undefined
  /** A link was clicked, with Ctrl or Command where the text can be edited. */
  readonly onOpenLink?: ((href: string, link: HTMLElement) => void) | undefined
  readonly onError?: ((message: string, error: unknown) => void) | undefined
}
