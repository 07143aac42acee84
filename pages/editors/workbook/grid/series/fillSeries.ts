import { type ICellData, type Nullable, Direction, numfmt } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import {
  type AUTO_FILL_APPLY_FUNCTIONS,
  AUTO_FILL_DATA_TYPE,
  AutoFillTools,
  IAutoFillService,
  type IAutoFillRule
} from "@univerjs/sheets"
import { type DateSystem, FIRST_DAY } from "#engines/spreadsheet/index.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import { continueNames, continueOrdinals } from "./continueNames.ts"
import { continueMonths, continueNumbers } from "./continueSeries.ts"

const HOUR = 1 / 24
const DATE: string = AUTO_FILL_DATA_TYPE.DATE
const NUMBER: string = AUTO_FILL_DATA_TYPE.NUMBER
const NAME = "name"
/** Before texts that end or begin with a number, such as the months in Korean. */
const NAME_PRIORITY = 950

/**
 * Fills cells with what follows numbers, dates and times. The grid rounds that to five decimals, counts months as so
 * many days, and lets a time be followed by the same one a day later, which nobody sees before it is added up.
 */
export function fillSeries(api: FUniver, dateSystem: DateSystem, locale: string): void {
  const service = getGridService(api, IAutoFillService)
  service.registerRule(createNameRule(locale))
  const isChosen = watchChoice(service)
  const rules = service.getRules()
  for (const [place, rule] of rules.entries()) {
    const isDate = rule.type === DATE
    if (!isDate && rule.type !== NUMBER) continue
    const follow = (
      cells: readonly Nullable<ICellData>[],
      count: number,
      sign: number
    ): readonly number[] => {
      const numbers = cells.map((cell) => Number(cell?.v))
      const stepOfOne = isDate ? sign * countShownMonths(api, cells[0]) : 0
      const months = isDate
        ? continueMonths(numbers, count, FIRST_DAY[dateSystem], stepOfOne)
        : null
      const isTime = isDate && numbers[0]! > 0 && numbers[0]! < 1
      return months ?? continueNumbers(numbers, count, sign * (isTime ? HOUR : 1))
    }
    const SERIES: ApplySeries = ({ data }, count, direction) => {
      const isBack = isBackward(direction)
      const known = isBack ? data.toReversed() : data
      const numbers = known.map((cell) => Number(cell?.v))
      // The grid counts on as soon as a word stands beside it, and would turn 19 % into 119 %.
      if (!isDate && numbers.length === 1 && !isChosen()) return AutoFillTools.fillCopy(data, count)
      const cells = AutoFillTools.fillSeries(known, count, direction)
      // Such as 1, 2, 4.
      const isGrowing = numbers.length > 2 && AutoFillTools.isEqualRatio(numbers)
      const following = isGrowing ? null : follow(known, count, isBack ? -1 : 1)
      const filled = following ? cells.map((cell, at) => ({ ...cell, v: following[at]! })) : cells
      return isBack ? filled.toReversed() : filled
    }
    rules[place] = { ...rule, applyFunctions: { ...rule.applyFunctions, SERIES } }
  }
}

/** The answer says whether somebody has asked for a series, or has only dragged some cells on. */
function watchChoice(service: IAutoFillService): () => boolean {
  let isDragged = false
  const fill = service.triggerAutoFill.bind(service)
  service.triggerAutoFill = async (unitId, sheetId, source, target, type) => {
    isDragged = type === undefined
    try {
      return await fill(unitId, sheetId, source, target, type)
    } finally {
      isDragged = false
    }
  }
  return () => !isDragged
}

/** How many months a date stands for that doesn't show its day, such as "Jan 2026" or "2026". */
function countShownMonths(api: FUniver, cell: Nullable<ICellData>): number {
  const styles = api.getActiveWorkbook()?.getWorkbook().getStyles()
  const { pattern } = styles?.getStyleByCell(cell)?.n ?? {}
  const { day, month, year, hours, minutes } = numfmt.getFormatDateInfo(pattern ?? "")
  if (day || hours || minutes) return 0
  return month ? 1 : year ? 12 : 0
}

type ApplySeries = NonNullable<AUTO_FILL_APPLY_FUNCTIONS["SERIES"]>

const isBackward = (direction: Direction): boolean =>
  direction === Direction.UP || direction === Direction.LEFT

/** The grid knows the months and days in English and Chinese alone. */
function createNameRule(locale: string): IAutoFillRule {
  const follow = (
    cells: readonly Nullable<ICellData>[],
    count: number,
    sign: number
  ): readonly string[] | null => {
    const names = cells.map((cell) => cell?.v)
    const areTexts = names.every((name) => typeof name === "string")
    if (!areTexts) return null
    return continueNames(names, count, sign, locale) ?? continueOrdinals(names, count, sign)
  }
  return {
    type: NAME,
    priority: NAME_PRIORITY,
    match: (cell) => follow([cell], 0, 1) !== null,
    isContinue: ({ type, cellData }, cell) =>
      type === NAME && follow([cellData, cell], 0, 1) !== null,
    applyFunctions: {
      SERIES({ data }, count, direction) {
        const isBack = isBackward(direction)
        const known = isBack ? data.toReversed() : data
        const names = follow(known, count, isBack ? -1 : 1)
        const cells = AutoFillTools.fillCopy(known, count)
        const filled = names
          ? cells.map((cell, at) => ({ ...cell, v: names[at]!, p: null }))
          : cells
        return isBack ? filled.toReversed() : filled
      }
    }
  }
}
