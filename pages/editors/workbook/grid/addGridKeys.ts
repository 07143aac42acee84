import { RedoCommand } from "@univerjs/core"
import {
  IShortcutService,
  KeyCode,
  MetaKeys,
  SheetPasteValueCommand,
  whenSheetEditorFocused
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { createUniverDisposables, type Disposable } from "../univer/disposables.ts"
import { getGridService } from "../univer/renderUnit.ts"

const WITH_SHIFT = MetaKeys.CTRL_COMMAND | MetaKeys.SHIFT

/**
 * Keys that the app's other editors and other programs have, and the grid not everywhere. Without one for values, what
 * cells show would be pasted: "812 kg" as a text, and no number with all its digits.
 */
export function addGridKeys(api: FUniver): Disposable {
  const shortcuts = getGridService(api, IShortcutService)
  const disposables = createUniverDisposables()
  for (const { id, key } of [
    { id: RedoCommand.id, key: KeyCode.Z },
    { id: SheetPasteValueCommand.id, key: KeyCode.V }
  ]) {
    disposables.add(
      shortcuts.registerShortcut({
        id,
        binding: key | WITH_SHIFT,
        preconditions: whenSheetEditorFocused
      })
    )
  }
  return disposables
}
