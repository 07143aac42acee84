import { type ICellData, type Nullable, Direction } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import { AUTO_FILL_DATA_TYPE, AutoFillTools, IAutoFillService } from "@univerjs/sheets"
import { type DateSystem, FIRST_DAY } from "#engines/spreadsheet/index.ts"
import { continueMonths, continueNumbers } from "./continueSeries.ts"
import { getGridService } from "./renderUnit.ts"

const HOUR = 1 / 24
const DATE: string = AUTO_FILL_DATA_TYPE.DATE
const NUMBER: string = AUTO_FILL_DATA_TYPE.NUMBER

/**
 * Fills cells with what follows numbers, dates and times. The grid rounds that to five decimals, counts months as so
 * many days, and lets a time be followed by the same one a day later, which nobody sees before it is added up.
 */
export function fillSeries(api: FUniver, dateSystem: DateSystem): void {
  const rules = getGridService(api, IAutoFillService).getRules()
  for (const [place, rule] of rules.entries()) {
    const isDate = rule.type === DATE
    if (!isDate && rule.type !== NUMBER) continue
    const follow = (numbers: readonly number[], count: number, sign: number): readonly number[] => {
      const months = isDate ? continueMonths(numbers, count, FIRST_DAY[dateSystem]) : null
      const isTime = isDate && numbers[0]! > 0 && numbers[0]! < 1
      return months ?? continueNumbers(numbers, count, sign * (isTime ? HOUR : 1))
    }
    const SERIES = (
      { data }: { readonly data: Nullable<ICellData>[] },
      count: number,
      direction: Direction
    ): Nullable<ICellData>[] => {
      const isBack = direction === Direction.UP || direction === Direction.LEFT
      const known = isBack ? data.toReversed() : data
      const numbers = known.map((cell) => Number(cell?.v))
      const cells = AutoFillTools.fillSeries(known, count, direction)
      // Such as 1, 2, 4.
      const isGrowing = numbers.length > 2 && AutoFillTools.isEqualRatio(numbers)
      const following = isGrowing ? null : follow(numbers, count, isBack ? -1 : 1)
      const filled = following ? cells.map((cell, at) => ({ ...cell, v: following[at]! })) : cells
      return isBack ? filled.toReversed() : filled
    }
    rules[place] = { ...rule, applyFunctions: { ...rule.applyFunctions, SERIES } }
  }
}
