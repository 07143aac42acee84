import { baseKeymap, chainCommands } from "prosemirror-commands"
import { redo, undo } from "prosemirror-history"
import { undoInputRule } from "prosemirror-inputrules"
import type { Schema } from "prosemirror-model"
import type { Command } from "prosemirror-state"
import { textKeymap } from "../../../editors/rich-text/index.ts"
import { backspaceSlashNode, deleteSlashNode, skipLeft } from "./chipCommands.ts"
import { applyCodeFormatting } from "./formatting/applyCodeFormatting.ts"

/** The keys of the editor. What the composer around it takes, such as Enter to send, comes first. */
export function composerKeymap(schema: Schema): Record<string, Command> {
  const keys = textKeymap(schema)
  return {
    ...keys,
    // Where Enter sends, this is the way to the next line, in lists and code as well.
    "Shift-Enter": keys.Enter!,
    Backspace: chainCommands(undoInputRule, backspaceSlashNode, keys.Backspace!),
    Delete: chainCommands(deleteSlashNode, baseKeymap.Delete!),
    ArrowLeft: skipLeft,
    "Mod-e": applyCodeFormatting
  }
}

/** Where nothing is formatted. */
export const plainKeymap: Record<string, Command> = {
  ...baseKeymap,
  "Shift-Enter": baseKeymap.Enter!,
  Backspace: chainCommands(backspaceSlashNode, baseKeymap.Backspace!),
  Delete: chainCommands(deleteSlashNode, baseKeymap.Delete!),
  ArrowLeft: skipLeft,
  "Mod-z": undo,
  "Mod-y": redo,
  "Mod-Shift-z": redo
}
