import type { ReactNode, Ref } from "react"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import type { EditorContent, SlashNodeAttrs } from "../content/EditorContent.ts"
import type { RichTextEditorHandle } from "./RichTextEditorHandle.ts"

export interface RichTextEditorProps {
  readonly ref?: Ref<RichTextEditorHandle>
  /** What it holds at first. Later values go through the handle's `setContent`. */
  readonly initialContent?: EditorContent
  /** Names the field for assistive technology. */
  readonly label: string
  readonly placeholder?: string
  readonly isDisabled?: boolean
  /** Characters stay what they are: nothing becomes formatting, and nothing is escaped. It can't change later. */
  readonly isPlainText?: boolean
  readonly hasAutoFocus?: boolean
  readonly className?: string

  /** After every change by the user or the handle, in the same turn: keep it cheap. */
  readonly onChange?: (state: EditorSummary) => void
  /** Sees every key before the editor does. True: the key is used up. */
  readonly onKeyDown?: (event: KeyboardEvent) => boolean
  /** Keys of the page's commands. The editor would use up some of them without doing anything. */
  readonly isLeftToCommands?: (event: KeyboardEvent) => boolean
  readonly onFocusChange?: (isFocused: boolean) => void
  readonly onTextPasted?: (text: string) => void
  /** Files that were pasted or dropped. Without it the editor takes none. */
  readonly onFiles?: (files: readonly File[], origin: "paste" | "drop") => void
  /** The chip of a file left the text, so its attachment has to go too. */
  readonly deleteFileByInlinePositionId?: (inlinePositionId: string) => void
  /**
   * The chip of a file came into the text, such as by undo: bring its attachment back if it is gone.
   * False when that cannot be done; the chip then leaves the text again.
   */
  readonly restoreFileByInlinePositionId?: (inlinePositionId: string) => boolean

  /** Offered in grey while the editor is empty. Tab types it. */
  readonly suggestion?: string
  /** Known shortcodes show as pictures. */
  readonly customEmojiCatalog?: CustomEmojiCatalog
  /** Triggers, popovers and bars that work on this editor: its hooks find it from here. */
  readonly children?: ReactNode
}

/** What is known of the document without writing it out. */
export interface EditorSummary {
  /** Nothing at all, not even a chip or a blank line. */
  readonly isEmpty: boolean
  /** Characters that are not white space. */
  readonly hasText: boolean
  readonly chips: readonly SlashNodeAttrs[]
}
