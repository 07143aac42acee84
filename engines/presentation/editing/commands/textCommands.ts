/*
 * Replaces text, formats it and sets its roles and styles by handing each command to one
 * operation, with nothing checked on the way. The operation updateTextStyle stands without a
 * wrapper, so its parameters must stay the source and a TextStyleChange.
 */
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { formatParagraphs, type FormattedParagraph } from "../formatParagraphs.ts"
import { replaceParagraphs, type RunPiece } from "../replaceParagraphs.ts"
import { replaceTextRunPlainText } from "../textOperations.ts"
import { setTextRole, type TextRole } from "../textRoles.ts"
import { type TextStyleChange, updateTextStyle } from "../textStyles.ts"
import type { CommandsOf } from "./Command.ts"

/** Handles name a paragraph or a run; those of roles name the shape. */
export interface TextCommands {
  readonly replaceTextRunPlainText: { readonly handle: SourceHandle; readonly text: string }
  readonly replaceParagraphs: {
    /** The first of those that are replaced. */
    readonly handle: SourceHandle
    /**
     * Includes the paragraph that the handle names. The type doesn't tie it to the length of
     * paragraphs.
     */
    readonly count: number
    /**
     * The outer list holds paragraphs, the inner ones the pieces of each.
     */
    readonly paragraphs: readonly (readonly RunPiece[])[]
  }
  /** They stand in one part. */
  readonly formatParagraphs: { readonly paragraphs: readonly FormattedParagraph[] }
  readonly setTextRole: { readonly handle: SourceHandle; readonly role: TextRole }
  readonly updateTextStyle: TextStyleChange
}

export const textCommands: CommandsOf<TextCommands> = {
  replaceTextRunPlainText: (source, { handle, text }) =>
    replaceTextRunPlainText(source, handle, text),
  replaceParagraphs: (source, { handle, count, paragraphs }) =>
    replaceParagraphs(source, handle, count, paragraphs),
  formatParagraphs: (source, { paragraphs }) => formatParagraphs(source, paragraphs),
  setTextRole: (source, { handle, role }) => setTextRole(source, handle, role),
  updateTextStyle
}
