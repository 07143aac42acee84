import { BorderType, WrapStrategy } from "@univerjs/core"
import { IMenuManagerService, type IMenuSelectorItem } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { SetTextWrapCommand } from "@univerjs/sheets"
import { BORDER_LINE_CHILDREN } from "@univerjs/sheets-ui"
import { getGridService } from "../univer/renderUnit.ts"

/** Several lines from one corner. A cell of the file has one line between two corners. */
const FANS: ReadonlySet<string> = new Set([
  BorderType.TLBC_TLMR,
  BorderType.TLBR_TLBC_TLMR,
  BorderType.MLTR_BCTR
])

/** Takes choices out of the grid's menus that no file can hold. Of such a border, the whole save would fail. */
export function leaveOutChoices(api: FUniver): void {
  const lines = BORDER_LINE_CHILDREN.filter(({ value }) => !FANS.has(value))
  BORDER_LINE_CHILDREN.splice(0, Infinity, ...lines)
  getGridService(api, IMenuManagerService).mergeMenu({
    [SetTextWrapCommand.id]: {
      customizeMenuItem: (_, item) => withoutClipping(item as IMenuSelectorItem)
    }
  })
}

const withoutClipping = (item: IMenuSelectorItem): IMenuSelectorItem =>
  Array.isArray(item.selections)
    ? { ...item, selections: item.selections.filter(({ value }) => value !== WrapStrategy.CLIP) }
    : item
