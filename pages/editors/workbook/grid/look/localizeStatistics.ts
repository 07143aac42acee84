import { IStatusBarService } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import { getGridService } from "../../univer/renderUnit.ts"

/** The sum of what is selected stands below the cells. The grid would write it in English to everybody. */
export function localizeStatistics(api: FUniver, locale: string): void {
  const bar = getGridService(api, IStatusBarService)
  const setState = bar.setState.bind(bar)
  bar.setState = (state) =>
    setState(state && { ...state, pattern: `[$-${locale}]${state.pattern ?? "General"}` })
}
