import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { replaceParagraphs, type RunPiece, setParagraphAlign } from "../replaceParagraphs.ts"
import { replaceTextRunPlainText } from "../textOperations.ts"
import type { CommandsOf } from "./Command.ts"

/** Their handles name a paragraph or a run. */
export interface TextCommands {
  readonly replaceTextRunPlainText: { readonly handle: SourceHandle; readonly text: string }
  readonly replaceParagraphs: {
    /** The first of those that are replaced. */
    readonly handle: SourceHandle
    readonly count: number
    readonly paragraphs: readonly (readonly RunPiece[])[]
  }
  readonly setParagraphAlign: {
    readonly handle: SourceHandle
    readonly align: "left" | "center" | "right" | "justify"
  }
}

export const textCommands: CommandsOf<TextCommands> = {
  replaceTextRunPlainText: (source, { handle, text }) =>
    replaceTextRunPlainText(source, handle, text),
  replaceParagraphs: (source, { handle, count, paragraphs }) =>
    replaceParagraphs(source, handle, count, paragraphs),
  setParagraphAlign: (source, { handle, align }) => setParagraphAlign(source, handle, align)
}
