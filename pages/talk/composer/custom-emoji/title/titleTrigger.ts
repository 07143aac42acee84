import type { EditorState } from "prosemirror-state"
import { CUSTOM_EMOJI_TRIGGER_ARM_PATTERN } from "../../../../editors/rich-text/index.ts"

export interface TitleTrigger {
  /** Of the colon. */
  readonly start: number
  /** The caret. */
  readonly end: number
  readonly query: string
}

/** Stands for an emoji where only text is looked at. */
const INLINE_LEAF_PLACEHOLDER = "\uFFFC"

const TRAILING_TRIGGER_PATTERN = /(?:^|[^\p{L}\p{N}_:]):([\w+-]*)$/u
/** The caret stands within a word. */
const BLOCKING_AFTER_CARET_PATTERN = /^[\p{L}\p{N}_:]/u

export function findCustomEmojiTitleTrigger({ doc, selection }: EditorState): TitleTrigger | null {
  const { from, empty } = selection
  if (!empty) return null
  const read = (start: number, end: number) =>
    doc.textBetween(start, Math.min(end, doc.content.size), "", INLINE_LEAF_PLACEHOLDER)
  return findCustomEmojiTriggerBeforeCaret(read(0, from), read(from, from + 1), from)
}

/** A colon and what follows it up to the caret, when that may name an emoji. */
export function findCustomEmojiTriggerBeforeCaret(
  textBeforeCaret: string,
  charAfterCaret: string,
  caretPosition: number
): TitleTrigger | null {
  if (caretPosition <= 1 || !textBeforeCaret) return null
  if (BLOCKING_AFTER_CARET_PATTERN.test(charAfterCaret)) return null
  const query = TRAILING_TRIGGER_PATTERN.exec(textBeforeCaret)?.[1]
  if (query === undefined || !CUSTOM_EMOJI_TRIGGER_ARM_PATTERN.test(query)) return null
  return { start: caretPosition - query.length - 1, end: caretPosition, query }
}
