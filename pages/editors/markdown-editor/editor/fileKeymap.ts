import { chainCommands } from "prosemirror-commands"
import type { Schema } from "prosemirror-model"
import type { Command } from "prosemirror-state"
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
    "Shift-Enter": chainCommands(breakLine, keys.Enter!)
  }
}
