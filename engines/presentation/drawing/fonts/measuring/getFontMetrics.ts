import { FONT_MAPPING } from "../names/fontMappings.ts"
import { getMappedFont } from "../names/getMappedFont.ts"
import type { FontFamily } from "../TextMeasurer.ts"
import { FONT_WIDTHS, MEASURED_CHARACTERS } from "./fontWidths.ts"

/** Widths of one family, in its design units. */
export interface FontMetrics {
  readonly unitsPerEm: number
  readonly widths: ReadonlyMap<string, number>
  /** Of a Chinese, Japanese or Korean character that isn't listed. */
  readonly cjkWidth: number
  /** Of any other one. */
  readonly defaultWidth: number
}

const UNITS_PER_EM = 1000
const ACCENTED = { first: 0xc0, last: 0x45f }
const made = new Map<string, FontMetrics>()

/** Of the family or its stand-in, as long as one of them ships with the application. */
export function getFontMetrics(family: FontFamily): FontMetrics | undefined {
  if (!family) return undefined
  const name = Object.hasOwn(FONT_WIDTHS, family) ? family : getMappedFont(family, FONT_MAPPING)
  if (!name || !Object.hasOwn(FONT_WIDTHS, name)) return undefined
  let metrics = made.get(name)
  if (!metrics) made.set(name, (metrics = readMetrics(name)))
  return metrics
}

function readMetrics(name: string): FontMetrics {
  const { average, widths: numbers } = FONT_WIDTHS[name]!
  const widths = new Map<string, number>()
  for (const [i, width] of numbers.split(" ").entries()) {
    if (width !== "") widths.set(MEASURED_CHARACTERS[i]!, Number(width))
  }
  for (let code = ACCENTED.first; code <= ACCENTED.last; code++) {
    const letter = String.fromCharCode(code)
    const width = widths.get(letter.normalize("NFD")[0]!)
    if (width !== undefined && !widths.has(letter)) widths.set(letter, width)
  }
  return { unitsPerEm: UNITS_PER_EM, widths, cjkWidth: UNITS_PER_EM, defaultWidth: average }
}
