import { IEditorService, IShortcutService } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { parseCellReference } from "#engines/spreadsheet/index.ts"
import { isImplementedFunction } from "../grid/createGrid.ts"
import { getGridService } from "../univer/renderUnit.ts"

/** Begins the names of what keys do in the grid's list of functions. */
const LIST_KEYS = "sheet.formula-embedding-editor.search_function."

/**
 * The grid lists functions for a name that somebody writes, and notices only a moment later that they have gone on.
 * Until then Enter would choose from the list, and make "=ACCRINT(" of "=A1".
 */
export function keepEnterFromOldList(api: FUniver): void {
  const shortcuts = getGridService(api, IShortcutService)
  const editors = getGridService(api, IEditorService)
  const register = shortcuts.registerShortcut.bind(shortcuts)
  const isWritingName = (): boolean => {
    const editor = editors.getFocusEditor()
    const text = editor?.getDocumentData().body?.dataStream ?? ""
    return endsWithName(text.slice(0, editor?.getSelectionRanges()[0]?.startOffset))
  }
  shortcuts.registerShortcut = (shortcut) =>
    register(
      shortcut.id.startsWith(LIST_KEYS) ? { ...shortcut, preconditions: isWritingName } : shortcut
    )
}

/** Of a function, or its beginning. "A1" is a cell, and "LOG10" may be either. */
function endsWithName(text: string): boolean {
  const [word = ""] = /[\p{L}\p{N}_.$]*$/u.exec(text) ?? []
  return (
    /^\p{L}/u.test(word) && (!parseCellReference(word) || isImplementedFunction(word.toUpperCase()))
  )
}
