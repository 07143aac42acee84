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
import { backspaceSlashNode, deleteSlashNode, skipLeft } from "./chipCommands.ts"
import { applyCodeFormatting } from "./formatting/applyCodeFormatting.ts"
import { exitCodeOnTrailingEmptyLine } from "./plugins/exitCodeOnTrailingEmptyLine.ts"
import { openCodeBlock } from "./plugins/markdownInputRules.ts"

/** The keys of the editor. What the composer around it takes, such as Enter to send, comes first. */
export function composerKeymap({ nodes, marks }: Schema): Record<string, Command> {
  const newLine = chainCommands(
    openCodeBlock,
    exitCodeOnTrailingEmptyLine,
    newlineInCode,
    splitListItem(nodes.list_item!),
    baseKeymap.Enter!
  )
  return {
    ...baseKeymap,
    Enter: newLine,
    // Where Enter sends, this is the way to the next line, in lists and code as well.
    "Shift-Enter": newLine,
    Backspace: chainCommands(
      undoInputRule,
      backspaceSlashNode,
      backToParagraph(setBlockType(nodes.paragraph!)),
      baseKeymap.Backspace!
    ),
    Delete: chainCommands(deleteSlashNode, baseKeymap.Delete!),
    ArrowLeft: skipLeft,
    Tab: chainCommands(goToNextCell(1), sinkListItem(nodes.list_item!)),
    "Shift-Tab": chainCommands(goToNextCell(-1), liftListItem(nodes.list_item!)),
    "Mod-z": undo,
    "Mod-y": redo,
    "Mod-Shift-z": redo,
    "Mod-b": toggleMark(marks.strong!),
    "Mod-i": toggleMark(marks.em!),
    "Mod-u": toggleMark(marks.underline!),
    "Mod-Shift-x": toggleMark(marks.strikethrough!),
    "Mod-e": applyCodeFormatting
  }
}

/** At the start of a heading or of code the formatting goes first, then the line. */
function backToParagraph(setParagraph: Command): Command {
  return (state, dispatch, view) => {
    const { $from, empty } = state.selection
    const isAtStart = empty && $from.parentOffset === 0
    const isFormatted = ["heading", "code_block"].includes($from.parent.type.name)
    return isAtStart && isFormatted && setParagraph(state, dispatch, view)
  }
}
