import type { FUniver } from "@univerjs/presets"
import { ConditionalFormattingService } from "@univerjs/sheets-conditional-formatting"
import { getGridService } from "../../univer/renderUnit.ts"

/** Where a cell's bar has no length, the grid would draw a black line. */
export function hideEmptyBars(api: FUniver): void {
  const rules = getGridService(api, ConditionalFormattingService)
  const composeStyle = rules.composeStyle.bind(rules)
  rules.composeStyle = (...place) => {
    const look = composeStyle(...place)
    if (look?.dataBar?.value === 0) delete look.dataBar
    return look
  }
}
