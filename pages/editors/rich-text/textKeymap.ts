/*
 * Builds the key bindings for a schema out of ProseMirror commands. Where a key has several
 * commands, they are tried in order until one returns true, so the special cases stand before the
 * general ones. Enter and Backspace end with the base command, which the entry here would
 * otherwise replace.
 */
import {
  baseKeymap,
  chainCommands,
  newlineInCode,
  setBlockType,
  toggleMark
} from "prosemirror-commands"
import { redo, undo } from "prosemirror-history"
import { undoInputRule } from "prosemirror-inputrules"
import type { Schema } from "prosemirror-model"
import { liftListItem, sinkListItem, splitListItem } from "prosemirror-schema-list"
import type { Command } from "prosemirror-state"
import { goToNextCell } from "prosemirror-tables"
import { exitCodeOnTrailingEmptyLine } from "./exitCodeOnTrailingEmptyLine.ts"
import { openCodeBlock } from "./markdownInputRules.ts"

/** The keys of formatted text. */
export function textKeymap({ nodes, marks }: Schema): Record<string, Command> {
  // The base keys are spread first so that the entries below win. The list split has to come
  // before the base Enter, which would split the paragraph inside the item.
  return {
    ...baseKeymap,
    Enter: chainCommands(
      openCodeBlock,
      exitCodeOnTrailingEmptyLine,
      newlineInCode,
      splitListItem(nodes.list_item!),
      baseKeymap.Enter!
    ),
    Backspace: chainCommands(
      undoInputRule,
      backToParagraph(setBlockType(nodes.paragraph!)),
      baseKeymap.Backspace!
    ),
    Tab: chainCommands(goToNextCell(1), sinkListItem(nodes.list_item!)),
    "Shift-Tab": chainCommands(goToNextCell(-1), liftListItem(nodes.list_item!)),
    "Mod-z": undo,
    "Mod-y": redo,
    "Mod-Shift-z": redo,
    "Mod-b": toggleMark(marks.strong!),
    "Mod-i": toggleMark(marks.em!),
    "Mod-u": toggleMark(marks.underline!),
    "Mod-Shift-x": toggleMark(marks.strikethrough!),
    "Mod-e": toggleMark(marks.code!)
  }
}

/** At the start of a heading or of code the formatting goes first, then the line. */
function backToParagraph(setParagraph: Command): Command {
  // False passes the key on to the next command in the chain. With the cursor before the first
  // letter of a heading, one Backspace makes it a paragraph, and the next one reaches the base
  // command.
  return (state, dispatch, view) => {
    const { $from, empty } = state.selection
    const isAtStart = empty && $from.parentOffset === 0
    const isFormatted = ["heading", "code_block"].includes($from.parent.type.name)
    return isAtStart && isFormatted && setParagraph(state, dispatch, view)
  }
}
