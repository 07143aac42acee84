/*
 * Translates between chips and what a composer stores, in both directions. A chip becomes the
 * attributes of a slash node, with its subtype telling quote from document. A sent message is
 * split into words and turned into composer runs by messageOfSent, and wordsOfMessage reads such
 * runs back. Both must agree on the space behind a chip: the first strips it from the following
 * text, the second puts it back.
 */
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { UserNoteSchema, type UserNote } from "#shared/records/bots/userMessages.ts"
import {
  EMPTY_SLASH_NODE_ATTRS,
  HOST_SLASH_NODE_SUBTYPE_PREFIX,
  INLINE_ATOM_TRAILING_SPACE,
  OPENS_AFTER_CHIP,
  typedEditorContent,
  type EditorContent,
  type SlashNodeAttrs
} from "../../../talk/composer/index.ts"
import type { ChipSource, MessageWords } from "./ChipSource.ts"
import { chipWordsOf } from "./messageText.ts"

const DOCUMENT_SUBTYPE = `${HOST_SLASH_NODE_SUBTYPE_PREFIX}bot-document`
const QUOTE_SUBTYPE = `${HOST_SLASH_NODE_SUBTYPE_PREFIX}bot-quote`

/** A chip as a composer holds it. */
export function chipAttrs(chip: Exclude<ChipSource, { kind: "file" }>): SlashNodeAttrs {
  // The path is stored as it is, and chipOfAttrs checks it again when reading.
  if (chip.kind === "document") {
    return {
      ...EMPTY_SLASH_NODE_ATTRS,
      subType: DOCUMENT_SUBTYPE,
      selectedValue: chip.path,
      selectedLabel: chip.path
    }
  }
  // What the user wrote about the passage is left out of the chip, since it stands behind it as
  // ordinary text.
  const { note: _, ...source } = chip.note
  return {
    ...EMPTY_SLASH_NODE_ATTRS,
    subType: QUOTE_SUBTYPE,
    selectedValue: JSON.stringify(source),
    selectedLabel: `“${chip.note.passage}”`
  }
}

export const isChipAttrs = ({ subType }: SlashNodeAttrs): boolean =>
  subType === DOCUMENT_SUBTYPE || subType === QUOTE_SUBTYPE

/** Null for a chip of others, and for one that can't be read any more. */
export function chipOfAttrs({ subType, selectedValue }: SlashNodeAttrs): ChipSource | null {
  if (subType === DOCUMENT_SUBTYPE) {
    // Attributes are plain strings that may come from elsewhere, so a path that isn't one of a
    // document gives no chip.
    return isDocumentsPath(selectedValue) ? { kind: "document", path: selectedValue } : null
  }
  if (subType !== QUOTE_SUBTYPE) return null
  try {
    const stored: unknown = JSON.parse(selectedValue)
    // Text that isn't JSON throws and ends in the catch; JSON of the wrong shape leaves data
    // undefined. Both give null.
    const { data: note } = UserNoteSchema.safeParse(stored)
    return note ? { kind: "quote", note: { ...note, note: "" } } : null
  } catch {
    return null
  }
}

/** Puts a message that was sent back into a composer. */
export function messageOfSent(text: string, notes: readonly UserNote[]): EditorContent {
  // Notes that the text doesn't name would otherwise be lost, so they go in front as chips, each
  // followed by its own words.
  const { words, otherNotes } = chipWordsOf(text, notes)
  const before = otherNotes.flatMap((note): MessageWords => [
    { kind: "quote", note },
    note.note ? ` ${note.note} ` : " "
  ])
  const content: EditorContent[number][] = []
  for (const word of [...before, ...words]) {
    const last = content.at(-1)
    if (typeof word !== "string" && word.kind !== "file") {
      content.push({ type: "slash", content: chipAttrs(word) })
      continue
    }
    const typed = typeof word === "string" ? word : `"${word.name}"`
    // The chip brings its own space.
    const isSpaced = last?.type === "slash" && typed.startsWith(INLINE_ATOM_TRAILING_SPACE)
    // After a chip, " right" is stored as "right", or the composer would show two spaces. A word
    // that was only that space leaves nothing and is skipped.
    const rest = isSpaced ? typed.slice(INLINE_ATOM_TRAILING_SPACE.length) : typed
    if (rest === "") continue
    if (last?.type === "text")
      content[content.length - 1] = { ...last, content: last.content + rest }
    else content.push({ type: "text", content: rest })
  }
  return content
}

/** What stands in a composer, in the order of the message. Chips of other surfaces say nothing here. */
export function wordsOfMessage(
  message: EditorContent,
  { richText = true }: { readonly richText?: boolean } = {}
): MessageWords {
  const words: (string | ChipSource)[] = []
  let isAfterChip = false
  for (const run of richText ? typedEditorContent(message) : message) {
    // The space is added only once something follows, so a chip at the end has none. Text that
    // matches OPENS_AFTER_CHIP, such as "?", joins the chip directly, and two chips in a row get
    // the space as a word between them.
    const gap = isAfterChip ? INLINE_ATOM_TRAILING_SPACE : ""
    if (run.type === "text") {
      const text = OPENS_AFTER_CHIP.test(run.content) ? run.content : gap + run.content
      isAfterChip = false
      if (text !== "") words.push(text)
    } else if (isChipAttrs(run.content)) {
      if (gap !== "") words.push(gap)
      // A chip that can't be read still says its label, as plain text.
      words.push(chipOfAttrs(run.content) ?? run.content.selectedLabel)
      isAfterChip = true
    }
  }
  return words
}
