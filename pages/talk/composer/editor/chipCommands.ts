import { Fragment, Slice, type Node, type ResolvedPos } from "prosemirror-model"
import { TextSelection, type Command, type EditorState, type Transaction } from "prosemirror-state"
import { rangeWithin } from "../../../editors/rich-text/index.ts"
import {
  CUSTOM_EMOJI_NODE_NAME,
  INLINE_ATOM_TRAILING_SPACE,
  PASTED_TEXT_NODE_NAME,
  SLASH_NODE_NAME,
  slashAttrsOf
} from "../content/composerSchema.ts"
import type { SlashNodeAttrs } from "../content/EditorContent.ts"

const atomsWithSpace = new Set([SLASH_NODE_NAME, PASTED_TEXT_NODE_NAME, CUSTOM_EMOJI_NODE_NAME])

/** The chip and the space behind it, and the cursor after both. */
export function replaceRangeWithChip(
  state: EditorState,
  from: number,
  to: number,
  attrs: SlashNodeAttrs
): Transaction {
  const chip = state.schema.nodes[SLASH_NODE_NAME]!.create(attrs)
  return replaceRangeWithAtom(state, from, to, chip)
}

function replaceRangeWithAtom(
  state: EditorState,
  from: number,
  to: number,
  atom: Node
): Transaction {
  const { doc, schema, tr } = state
  const { start, end } = rangeWithin(doc, from, to)
  const space = schema.text(INLINE_ATOM_TRAILING_SPACE, atom.marks)
  // Fits the chip in where the place takes none, such as between two blocks or in code.
  tr.replaceRange(start, end, new Slice(Fragment.from([atom, space]), 0, 0))
  return tr
    .setSelection(TextSelection.near(tr.doc.resolve(tr.mapping.map(end)), -1))
    .scrollIntoView()
}

/** Takes a chip and its space away in one step. */
export const backspaceSlashNode: Command = ({ selection, tr }, dispatch) => {
  const start = chipStartBefore(selection)
  if (start === null) return false
  dispatch?.(tr.delete(start, selection.from).scrollIntoView())
  return true
}

export const skipLeft: Command = ({ selection, doc, tr }, dispatch) => {
  const start = chipStartBefore(selection)
  if (start === null) return false
  dispatch?.(tr.setSelection(TextSelection.create(doc, start)).scrollIntoView())
  return true
}

export const deleteSlashNode: Command = ({ selection, tr }, dispatch) => {
  const cursor = cursorOf(selection)
  const chip = cursor?.nodeAfter
  if (!cursor || !chip || !atomsWithSpace.has(chip.type.name)) return false
  const next = cursor.parent.maybeChild(cursor.index() + 1)
  if (!next?.text?.startsWith(INLINE_ATOM_TRAILING_SPACE)) return false
  const end = cursor.pos + chip.nodeSize + INLINE_ATOM_TRAILING_SPACE.length
  dispatch?.(tr.delete(cursor.pos, end).scrollIntoView())
  return true
}

/** Where the chip begins that stands before the cursor with nothing but its space between them. */
function chipStartBefore(selection: EditorState["selection"]): number | null {
  const cursor = cursorOf(selection)
  if (cursor?.nodeBefore?.text !== INLINE_ATOM_TRAILING_SPACE) return null
  const offset = cursor.parentOffset - INLINE_ATOM_TRAILING_SPACE.length
  const { node } = cursor.parent.childBefore(offset)
  return node && atomsWithSpace.has(node.type.name)
    ? cursor.pos - INLINE_ATOM_TRAILING_SPACE.length - node.nodeSize
    : null
}

function cursorOf(selection: EditorState["selection"]): ResolvedPos | null {
  return selection instanceof TextSelection ? selection.$cursor : null
}

/** Takes these chips out of the text, each with its space. */
export function removeChips(
  { doc, tr }: EditorState,
  chips: readonly SlashNodeAttrs[]
): Transaction {
  const values = new Set(chips.map((chip) => chip.selectedValue))
  doc.descendants((node, position) => {
    if (node.type.name !== SLASH_NODE_NAME || !values.has(node.attrs.selectedValue as string))
      return
    const end = position + node.nodeSize
    const hasSpace = doc.resolve(end).nodeAfter?.text?.startsWith(INLINE_ATOM_TRAILING_SPACE)
    const length = hasSpace ? INLINE_ATOM_TRAILING_SPACE.length : 0
    tr.delete(tr.mapping.map(position), tr.mapping.map(end + length))
  })
  return tr
}

/** The chips that a change took away. Another one with the same value stands for the one that went. */
export function getDeletedSlashNodes(before: Node, after: Node): SlashNodeAttrs[] {
  if (before === after) return []
  const old = chipsOf(before)
  const current = chipsOf(after)
  if (old.length === current.length) return []
  const values = new Set(current.map((chip) => chip.selectedValue))
  return old.filter((chip) => !values.has(chip.selectedValue))
}

const chipsOfNodes = new WeakMap<Node, readonly SlashNodeAttrs[]>()

/** All chips in order. A block that did not change is not searched again. */
export function chipsOf(node: Node): readonly SlashNodeAttrs[] {
  if (node.type.name === SLASH_NODE_NAME) return [slashAttrsOf(node)]
  if (node.isLeaf) return noChips
  const known = chipsOfNodes.get(node)
  if (known) return known
  const found = node.children.map(chipsOf).filter((chips) => chips.length > 0)
  const chips = found.length > 0 ? found.flat() : noChips
  chipsOfNodes.set(node, chips)
  return chips
}

const noChips: readonly SlashNodeAttrs[] = []
