export type PasteOutcome =
  | "pasted"
  /** The window did not take the text, or nobody can press keys here: it is on the clipboard, for the user to paste. */
  | "copied"
  /** The keyboard is in another window by now. Neither that one nor the clipboard has got the text. */
  | "elsewhere"

export interface PasteOptions {
  /** The caret is in a terminal, though the window isn't one: it is pasted into by other keys, and only a line. */
  readonly isInTerminal?: boolean
}

/** The window that had the keyboard when somebody asked, in whichever program. */
export interface TypingPlace {
  /**
   * Puts a text where the window's caret is, as soon as no key is held any more. The clipboard has again what it had
   * before, unless the outcome says otherwise.
   */
  paste(text: string, options?: PasteOptions): Promise<PasteOutcome>
}
