import { CommandType } from "@univerjs/core"
import {
  ISheetClipboardService,
  PasteCommand,
  PREDEFINED_HOOK_NAME_PASTE,
  SheetPasteShortKeyCommand
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { getGridService } from "../../univer/renderUnit.ts"

const { DEFAULT_PASTE, SPECIAL_PASTE_VALUE } = PREDEFINED_HOOK_NAME_PASTE
const PASTES: ReadonlySet<string> = new Set([PasteCommand.id, SheetPasteShortKeyCommand.id])

type PasteCells = (
  cells: object,
  target: { readonly subUnitId: string },
  pasteType: string,
  source?: { readonly copyType: string }
) => boolean

/**
 * The open cells of a protected sheet take what is pasted without its look. The answer says whether somebody is about to
 * paste: before the grid does, it asks whether looks may change.
 */
export function pasteIntoOpenCells(
  api: FUniver,
  locks: ReadonlyMap<string, unknown>
): () => boolean {
  let isPasting = false
  api.addEvent(api.Event.BeforeCommandExecute, ({ id, type }) => {
    if (type === CommandType.COMMAND) isPasting = PASTES.has(id)
  })
  const clipboard = getGridService(api, ISheetClipboardService)
  const paste = Reflect.get(clipboard, "_pasteUSM") as PasteCells
  const pasteOwn: PasteCells = (cells, target, pasteType, source) => {
    isPasting = false
    // Cells that were cut bring all that they are.
    const isContent =
      locks.has(target.subUnitId) && pasteType === DEFAULT_PASTE && source?.copyType !== "CUT"
    return paste.call(clipboard, cells, target, isContent ? SPECIAL_PASTE_VALUE : pasteType, source)
  }
  Reflect.set(clipboard, "_pasteUSM", pasteOwn)
  return () => isPasting
}
