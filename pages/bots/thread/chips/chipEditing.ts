import type { Node } from "prosemirror-model"
import {
  NodeSelection,
  TextSelection,
  type EditorState,
  type Selection,
  type Transaction
} from "prosemirror-state"
import { INLINE_ATOM_TRAILING_SPACE, slashAttrsOf } from "../../../talk/composer/index.ts"
import type { ChipSource } from "./ChipSource.ts"
import { chipOfAttrs, isChipAttrs } from "./composerContent.ts"

/** Stands for an atom where a text is searched. */
const ATOM = "\uFFFC"
const WORD_CHARACTERS = /^[\p{L}\p{M}\p{N}_]+(?:['’-][\p{L}\p{M}\p{N}_]+)*/u
const CLOSING_PUNCTUATION = /[.,;:!?…)\]}»”]/

const isChip = (node: Node | null | undefined): node is Node =>
  node?.isAtom === true && node.isInline && isChipAttrs(slashAttrsOf(node))

interface Range {
  readonly from: number
  readonly to: number
}

/** Where a new chip goes: in place of what is selected, and never into the middle of a word. */
export function chipRangeOf(selection: Selection): Range {
  const { from, to, $from } = selection
  if (selection instanceof NodeSelection) return { from: to, to }
  if (from !== to) return { from, to }
  const text = $from.parent.textBetween(0, $from.parent.content.size, undefined, ATOM)
  const isInWord = /[\p{L}\p{M}\p{N}_]$/u.test(text.slice(0, $from.parentOffset))
  const rest = isInWord ? WORD_CHARACTERS.exec(text.slice($from.parentOffset)) : null
  const end = from + (rest?.[0].length ?? 0)
  return { from: end, to: end }
}

/** Takes out the chip that stands there. The words around it keep one space between them. */
export function removeChip({ doc, tr }: EditorState, pos: number): Transaction {
  const place = doc.resolve(pos)
  const chip = place.nodeAfter
  if (!isChip(chip)) return tr
  const end = pos + chip.nodeSize
  const before = place.nodeBefore
  const isFirst = !before || !before.isText || /\s$/.test(before.text!)
  const hasSpace = doc.resolve(end).nodeAfter?.text?.startsWith(INLINE_ATOM_TRAILING_SPACE)
  const until = isFirst && hasSpace ? end + INLINE_ATOM_TRAILING_SPACE.length : end
  tr.delete(pos, until)
  return tr.setSelection(TextSelection.create(tr.doc, pos)).scrollIntoView()
}

/** Null when there is none. Undoing doesn't bring them back. */
export function dropSpacesBeforePunctuation({ doc, tr }: EditorState): Transaction | null {
  const spaces: number[] = []
  for (const { pos, node } of chipsIn(doc)) {
    const end = pos + node.nodeSize
    const { parent, parentOffset } = doc.resolve(end)
    if (parentOffset + 2 > parent.content.size) continue
    const [space, next] = parent.textBetween(parentOffset, parentOffset + 2, undefined, ATOM)
    if (space === " " && CLOSING_PUNCTUATION.test(next!)) spaces.push(end)
  }
  if (spaces.length === 0) return null
  for (const space of spaces.toReversed()) tr.delete(space, space + 1)
  return tr.setMeta("addToHistory", false)
}

/** The place of the chip that the caret stands behind, be it with its space between them. */
export function chipBeforeCaret({ doc, selection }: EditorState): number | null {
  if (!(selection instanceof TextSelection) || !selection.empty) return null
  const caret = selection.$from
  const endsAt = caret.nodeBefore?.text?.endsWith(INLINE_ATOM_TRAILING_SPACE)
    ? caret.pos - INLINE_ATOM_TRAILING_SPACE.length
    : caret.pos
  const chip = doc.resolve(endsAt).nodeBefore
  return isChip(chip) ? endsAt - chip.nodeSize : null
}

interface PlacedChip {
  readonly pos: number
  readonly node: Node
}

const foundChips = new WeakMap<Node, readonly PlacedChip[]>()

/** In their order. The same document is searched once. */
export function chipsIn(doc: Node): readonly PlacedChip[] {
  const known = foundChips.get(doc)
  if (known) return known
  const found: PlacedChip[] = []
  doc.descendants((node, pos) => {
    if (isChip(node)) found.push({ pos, node })
  })
  foundChips.set(doc, found)
  return found
}

/** Which chips a change has taken out. Of two that are the same, one may have stayed. */
export function removedChips(before: Node, after: Node): readonly ChipSource[] {
  if (before === after) return []
  const left = chipsIn(after).map(nameOf)
  return chipsIn(before).flatMap((chip) => {
    const at = left.indexOf(nameOf(chip))
    if (at !== -1) left.splice(at, 1)
    return at === -1 ? (chipOfAttrs(slashAttrsOf(chip.node)) ?? []) : []
  })
}

const nameOf = ({ node }: PlacedChip): string => JSON.stringify(node.attrs)
