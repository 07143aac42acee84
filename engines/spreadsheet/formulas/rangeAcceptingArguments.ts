/**
 * Tells for a function's argument, by its position from 0, whether it takes a range as a whole.
 * Small predicates describe the positions, a table pairs them with function names, and the
 * exported map looks them up by name in capitals. Two further sets name functions that give
 * several values or may lead to several cells.
 */
type Accepts = (position: number) => boolean

const every: Accepts = () => true
const only =
  (...positions: readonly number[]): Accepts =>
  (position) =>
    positions.includes(position)
const from =
  (first: number): Accepts =>
  (position) =>
    position >= first
/**
 * In SUMIFS, 0 is the range to add up and 1, 3, 5 are those to test; in LET, odd positions hold
 * the values behind the names.
 */
const odd: Accepts = (position) => position % 2 === 1
const even: Accepts = (position) => position % 2 === 0

/**
 * Names are split at single blanks, and one listed twice would keep only its later entry.
 */
const GROUPS: readonly (readonly [names: string, accepts: Accepts])[] = [
  [
    "AND AVERAGE AVERAGEA CONCAT COUNT COUNTA COUNTBLANK MAX MAXA MEDIAN MIN MINA OR PRODUCT STDEV STDEV.P STDEV.S SUM VAR VAR.P VAR.S",
    every
  ],
  [
    "COLUMNS COUNTIF INDEX IRR LARGE OFFSET PERCENTILE PERCENTILE.INC QUARTILE QUARTILE.INC ROWS SMALL",
    only(0)
  ],
  ["HLOOKUP MATCH RANK RANK.EQ VLOOKUP XMATCH", only(1)],
  ["CORREL XIRR", only(0, 1)],
  ["FORECAST FORECAST.LINEAR LOOKUP XLOOKUP XNPV", only(1, 2)],
  ["AVERAGEIF SUMIF", only(0, 2)],
  ["AVERAGEIFS MAXIFS MINIFS SUMIFS", (position) => position === 0 || odd(position)],
  ["COUNTIFS", even],
  ["NPV SUBTOTAL", from(1)],
  ["AGGREGATE TEXTJOIN", from(2)],
  ["LET", odd]
]

/** By function: which arguments, counted from 0, take a range as a whole. */
export const RANGE_ACCEPTING_ARGUMENTS: ReadonlyMap<string, Accepts> = new Map(
  GROUPS.flatMap(([names, accepts]) => names.split(" ").map((name) => [name, accepts] as const))
)

/** Whatever they are given, they give several values. */
export const ARRAY_FUNCTIONS: ReadonlySet<string> = new Set(
  "BYCOL BYROW CHOOSECOLS CHOOSEROWS DROP EXPAND FILTER FREQUENCY GROUPBY GROWTH HSTACK LINEST LOGEST MAKEARRAY MAP MINVERSE MMULT MODE.MULT MUNIT PIVOTBY RANDARRAY SCAN SEQUENCE SORT SORTBY TAKE TEXTSPLIT TOCOL TOROW TRANSPOSE TREND UNIQUE VSTACK WRAPCOLS WRAPROWS".split(
    " "
  )
)

/** They may lead to several cells. */
export const REFERENCE_FUNCTIONS: ReadonlySet<string> = new Set([
  "ANCHORARRAY",
  "INDIRECT",
  "OFFSET"
])
