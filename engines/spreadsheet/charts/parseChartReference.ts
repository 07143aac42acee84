import { parseRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { readSheetName } from "../formulas/formatSheetName.ts"
import { type FormulaToken, tokenizeFormula } from "../formulas/tokenizeFormula.ts"

export interface ChartReferenceArea {
  readonly sheetName: string
  readonly range: SpreadsheetRange
}

/** A name may stand for another one, and that for the first. */
const MOST_NAMES = 10

/**
 * The cells that a chart's formula names, in their order. Nothing for what is more than cells, for other files, and for
 * cells that are gone. `findName` gives what a name stands for.
 */
export function parseChartReference(
  formula: string,
  sheetName: string,
  findName: (name: string) => string | undefined,
  namesLeft = MOST_NAMES
): readonly ChartReferenceArea[] | undefined {
  const tokens = tokenizeFormula(formula.trim().replace(/^=/, "")).filter(
    ({ kind }) => kind !== "space"
  )
  const isInBrackets = tokens[0]?.text === "(" && tokens.at(-1)?.text === ")"
  const areas: ChartReferenceArea[] = []
  for (const part of splitAtCommas(isInBrackets ? tokens.slice(1, -1) : tokens)) {
    const found = parseArea(part, sheetName)
    if (found) {
      areas.push(found)
      continue
    }
    const [name] = part.slice(-1)
    const isName = name?.kind === "name" && (part.length === 1 || part.at(-2)?.text === "!")
    const meaning = isName && namesLeft > 0 ? findName(name.text) : undefined
    const named =
      meaning === undefined
        ? undefined
        : parseChartReference(meaning, sheetName, findName, namesLeft - 1)
    if (!named) return undefined
    areas.push(...named)
  }
  return areas.length > 0 ? areas : undefined
}

function splitAtCommas(tokens: readonly FormulaToken[]): readonly (readonly FormulaToken[])[] {
  const parts: FormulaToken[][] = [[]]
  for (const token of tokens) {
    if (token.text === ",") parts.push([])
    else parts.at(-1)!.push(token)
  }
  return parts
}

function parseArea(
  tokens: readonly FormulaToken[],
  ownSheet: string
): ChartReferenceArea | undefined {
  const mark = tokens.findIndex(({ text }) => text === "!")
  const sheet = tokens.slice(0, Math.max(0, mark))
  // A file in brackets before the sheet is another one.
  if (sheet.some(({ kind }) => kind === "brackets")) return undefined
  const sheetName = mark === -1 ? ownSheet : readSheetName(sheet.map(({ text }) => text).join(""))
  // Both corners may name the sheet, as in Sheet1!A1:Sheet1!B2.
  const cells = tokens.slice(mark + 1).map(({ text }) => text)
  const second = cells.lastIndexOf("!")
  const corners = second === -1 ? cells : [cells[0]!, ":", ...cells.slice(second + 1)]
  const range = parseRangeReference(corners.join("").replaceAll("$", ""))
  return range && { sheetName, range }
}
