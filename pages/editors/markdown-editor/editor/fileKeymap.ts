import { chainCommands } from "prosemirror-commands"
import type { Schema } from "prosemirror-model"
import { Selection, TextSelection, type Command } from "prosemirror-state"
import { isInTable } from "prosemirror-tables"
import { textKeymap } from "../../rich-text/index.ts"

export function fileKeymap(schema: Schema): Record<string, Command> {
  const keys = textKeymap(schema)
  const breakLine: Command = ({ selection, tr }, dispatch) => {
    if (selection.$from.parent.type.spec.code) return false
    dispatch?.(tr.replaceSelectionWith(schema.nodes.hard_break!.create()).scrollIntoView())
    return true
  }
  return {
    ...keys,
    // A cell is one block, which can't be split.
    Enter: chainCommands(
      (state, ...others) => isInTable(state) && breakLine(state, ...others),
      keys.Enter!
    ),
    Tab: chainCommands(keys.Tab!, beginRow),
    "Shift-ArrowDown": selectPastTable,
    "Shift-Enter": chainCommands(breakLine, keys.Enter!)
  }
}

/** Behind the last cell of a table, with the alignment of its columns. */
const beginRow: Command = ({ schema, selection: { $from }, tr }, dispatch) => {
  if ($from.depth < 2) return false
  const row = $from.node(-1)
  if (row.type.name !== "table_row") return false
  const cells = row.children.map(({ attrs }) => schema.nodes.table_cell!.createAndFill(attrs)!)
  const end = $from.after(-1)
  tr.insert(end, row.type.create(null, cells))
  dispatch?.(tr.setSelection(Selection.near(tr.doc.resolve(end))).scrollIntoView())
  return true
}

/** A selection that ends in the first cell would be taken back to where it came from. */
const selectPastTable: Command = ({ selection, doc, tr }, dispatch, view) => {
  const { $anchor, $head } = selection
  if (!(selection instanceof TextSelection) || !view?.endOfTextblock("down")) return false
  const end = $head.after()
  const next = doc.nodeAt(end)
  if (next?.type.name !== "table") return false
  const behind = Selection.findFrom(doc.resolve(end + next.nodeSize), 1, true)
  if (!behind) return false
  dispatch?.(tr.setSelection(TextSelection.between($anchor, behind.$from)).scrollIntoView())
  return true
}
