/*
 * Builds the DrawingML markup of built-in table styles as strings, in a record keyed by style id.
 * Small helpers write colours, fills, lines and text settings, `part` wraps them in the element of
 * one table region, and each style joins its parts. The record is filled once, when the module
 * loads, so the constants it uses must stand above it, while the two style functions below it are
 * hoisted. Values go into the markup unescaped and the `a:` prefix is never declared, so whoever
 * parses a string has to supply the namespace.
 */
import type { TableStyleBorderName, TableStylePartName } from "./TableStyle.ts"

// The styles that PowerPoint knows without a deck storing them, one of each family: that without an accent
// where there is one, else that of accent 1. Two families have both, since an accent changes only some colours.

export const TABLE_GRID_STYLE_ID = "{5940675A-B579-460E-94D1-54222C63F5DA}"

/**
 * Keys into `BASE_TABLE_STYLES`, matched exactly, braces and capitals included. The grid style has
 * its own constant, so going through this object doesn't reach it.
 */
export const BASE_TABLE_STYLE_IDS = {
  noStyleNoGrid: "{2D5ABB26-0587-4C30-8999-92F81FD0307C}",
  themed1: "{3C2FFA5D-87B4-456A-9821-1D502468CF0F}",
  themed2: "{D113A9D2-9D6B-4929-AA2D-F23B5EE8CBE7}",
  light1: "{9D7B26C5-4107-4FEC-AEDC-1716B250A1EF}",
  light2: "{7E9639D4-E3E2-4D34-9284-5A2195B3D0D7}",
  light3: "{616DA210-FB5B-4158-B5E0-FEB733F419BA}",
  medium1: "{793D81CF-94F2-401A-BA57-92F5A7B2D0C5}",
  medium2: "{073A0DAA-6AF3-43AB-8588-CEC1D06C72B9}",
  medium3: "{8EC20E35-A176-4012-BC5E-935CFFF8708E}",
  medium3Accent: "{6E25E649-3F16-4E02-A733-19D2CDBF48F0}",
  medium4: "{D7AC3CCA-C797-4891-BE02-D94E43425B78}",
  dark1: "{E8034E78-7F5D-4C2E-B375-FC64B27BC917}",
  dark1Accent: "{125E5076-3810-47DD-B79F-674D7AD40C01}",
  dark2: "{5202B0CA-FC54-4496-8BCA-5EF66A818D29}"
} as const

/**
 * Each value is the complete a:ln or a:lnRef element; `part` adds the element of the side around
 * it.
 */
type Borders = { readonly [name in TableStyleBorderName]?: string }

interface PartContent {
  /**
   * A whole a:tcTxStyle element, not just a colour or an attribute.
   */
  readonly text?: string
  readonly borders?: Borders
  /**
   * A whole a:fill or a:fillRef element. The header of `light2` uses the latter to take its fill
   * from the theme.
   */
  readonly fill?: string
}

/**
 * The order is the schema's: text before a:tcStyle, and in that the borders before the fill. What
 * a part leaves out stays unstated, so that an earlier part such as `wholeTbl` can still decide
 * it.
 */
function part(
  name: TableStylePartName,
  { text = "", borders = {}, fill = "" }: PartContent
): string {
  // Sides come out in the order in which the object lists them, so callers write them as the
  // schema does: left, right, top, bottom, insideH, insideV. Overrides passed to `grid` keep that
  // order, since a spread doesn't move existing keys.
  const lines = Object.entries(borders).map(([side, line]) => `<a:${side}>${line}</a:${side}>`)
  const style = `<a:tcStyle><a:tcBdr>${lines.join("")}</a:tcBdr>${fill}</a:tcStyle>`
  return `<a:${name}>${text}${style}</a:${name}>`
}

/**
 * `color` is a slot of the theme, such as tx1 or accent1, so the result follows the deck's
 * colours. `transforms` are child elements that alter it.
 */
const scheme = (color: string, transforms = ""): string =>
  `<a:schemeClr val="${color}">${transforms}</a:schemeClr>`
const solid = (color: string, transforms?: string): string =>
  `<a:solidFill>${scheme(color, transforms)}</a:solidFill>`
/**
 * DrawingML counts percentages in thousandths, so 20 is written as 20000. A lower tint is paler.
 */
const tint = (percent: number): string => `<a:tint val="${percent * 1000}"/>`
/**
 * A lower shade is darker: the total row of `dark1Accent` with 40 is darker than its bands with
 * 60.
 */
const shade = (percent: number): string => `<a:shade val="${percent * 1000}"/>`
/**
 * The share that stays opaque: 20 lets most of what lies behind show through.
 */
const alpha = (percent: number): string => `<a:alpha val="${percent * 1000}"/>`

const fill = (color: string, transforms?: string): string =>
  `<a:fill>${solid(color, transforms)}</a:fill>`
/**
 * Says that there is no fill, which is more than leaving it out. Column bands hold in the first
 * and last row too, and this is how those rows clear them.
 */
const NO_FILL = "<a:fill><a:noFill/></a:fill>"

/**
 * Widths are in EMU, 12700 to the point, so 2 points give 25400.
 */
const line = (color: string, points = 1): string =>
  `<a:ln w="${points * 12700}" cmpd="sng">${solid(color)}</a:ln>`
/**
 * The 50800 EMU, 4 points, span both strokes and the gap between them.
 */
const doubleLine = (color: string): string => `<a:ln w="50800" cmpd="dbl">${solid(color)}</a:ln>`
/**
 * `index` picks one of the theme's line styles, counted from 1. Width and dash come from there,
 * and only the colour is given here.
 */
const themeLine = (index: number, color: string, transforms?: string): string =>
  `<a:lnRef idx="${index}">${scheme(color, transforms)}</a:lnRef>`
/**
 * Overrides a line from an earlier part, which an absent border wouldn't do.
 */
const NO_LINE = "<a:ln><a:noFill/></a:ln>"

/**
 * `attributes` follows the element's name directly, so it must begin with a space, as `BOLD` does.
 */
const text = (color: string, attributes = ""): string =>
  `<a:tcTxStyle${attributes}><a:fontRef idx="minor"/>${scheme(color)}</a:tcTxStyle>`
const BOLD = ' b="on"'
/**
 * States neither font nor colour, so those of earlier parts remain.
 */
const BOLD_TEXT = `<a:tcTxStyle${BOLD}/>`

/** All lines alike, but for those named. */
const grid = (line: string, others: Borders = {}): Borders => ({
  left: line,
  right: line,
  top: line,
  bottom: line,
  insideH: line,
  insideV: line,
  ...others
})

/**
 * A `text` in `content` replaces the bold one, so it has to bring `BOLD` itself, as `medium2`
 * does.
 */
const boldColumns = (content: PartContent = {}): string =>
  part("lastCol", { text: BOLD_TEXT, ...content }) +
  part("firstCol", { text: BOLD_TEXT, ...content })
/**
 * Takes a finished a:fill element, not a colour. Only the odd bands get it; the even ones keep the
 * fill of `wholeTbl`.
 */
const bands = (fill: string): string => part("band1H", { fill }) + part("band1V", { fill })

/**
 * Has to come first in a style, since the schema puts a:tblBg before the parts. It shows where
 * cells have no fill or a translucent one.
 */
const themedBackground = (index: number): string =>
  `<a:tblBg><a:fillRef idx="${index}">${scheme("accent1")}</a:fillRef></a:tblBg>`
const thin = themeLine(1, "accent1")
/**
 * Thick only as far as the theme makes its second line style wider than its first.
 */
const thick = themeLine(2, "accent1")
const pale = themeLine(1, "accent1", tint(50))

/** The content of a:tblStyle by the style's id. */
export const BASE_TABLE_STYLES: Readonly<Record<string, string>> = {
  [BASE_TABLE_STYLE_IDS.noStyleNoGrid]: part("wholeTbl", {
    text: text("tx1"),
    borders: grid(NO_LINE),
    fill: NO_FILL
  }),
  [TABLE_GRID_STYLE_ID]: part("wholeTbl", {
    text: text("tx1"),
    borders: grid(line("tx1")),
    fill: NO_FILL
  }),
  [BASE_TABLE_STYLE_IDS.themed1]: [
    themedBackground(2),
    part("wholeTbl", { text: text("dk1"), borders: grid(thin), fill: NO_FILL }),
    part("band1H", { fill: fill("accent1", alpha(40)) }),
    part("band1V", { borders: { top: thin, bottom: thin }, fill: fill("accent1", alpha(40)) }),
    part("lastCol", { text: BOLD_TEXT, borders: grid(thin, { left: thick, insideV: NO_LINE }) }),
    part("firstCol", { text: BOLD_TEXT, borders: grid(thin, { right: thick, insideV: NO_LINE }) }),
    part("lastRow", {
      text: BOLD_TEXT,
      borders: grid(thin, { top: thick, bottom: thick, insideH: NO_LINE, insideV: NO_LINE }),
      fill: NO_FILL
    }),
    part("firstRow", {
      text: text("lt1", BOLD),
      borders: grid(thin, { bottom: themeLine(2, "lt1"), insideH: NO_LINE, insideV: NO_LINE }),
      fill: fill("accent1")
    })
  ].join(""),
  [BASE_TABLE_STYLE_IDS.themed2]: [
    themedBackground(3),
    part("wholeTbl", {
      text: text("lt1"),
      borders: grid(pale, { insideH: NO_LINE, insideV: NO_LINE }),
      fill: NO_FILL
    }),
    bands(fill("lt1", alpha(20))),
    part("lastCol", { text: BOLD_TEXT, borders: { left: themeLine(2, "lt1") } }),
    part("firstCol", { text: BOLD_TEXT, borders: { right: themeLine(2, "lt1") } }),
    part("lastRow", { text: BOLD_TEXT, borders: { top: themeLine(2, "lt1") }, fill: NO_FILL }),
    part("seCell", { borders: { left: NO_LINE, top: NO_LINE } }),
    part("swCell", { borders: { right: NO_LINE, top: NO_LINE } }),
    part("firstRow", { text: BOLD_TEXT, borders: { bottom: themeLine(3, "lt1") }, fill: NO_FILL }),
    part("neCell", { borders: { bottom: NO_LINE } })
  ].join(""),
  [BASE_TABLE_STYLE_IDS.light1]: [
    part("wholeTbl", {
      text: text("tx1"),
      borders: grid(NO_LINE, { top: line("tx1"), bottom: line("tx1") }),
      fill: NO_FILL
    }),
    bands(fill("tx1", alpha(20))),
    boldColumns(),
    part("lastRow", { text: BOLD_TEXT, borders: { top: line("tx1") }, fill: NO_FILL }),
    part("firstRow", { text: BOLD_TEXT, borders: { bottom: line("tx1") }, fill: NO_FILL })
  ].join(""),
  [BASE_TABLE_STYLE_IDS.light2]: [
    part("wholeTbl", {
      text: text("tx1"),
      borders: grid(themeLine(1, "tx1"), { insideH: NO_LINE, insideV: NO_LINE }),
      fill: NO_FILL
    }),
    part("band1H", { borders: { top: themeLine(1, "tx1"), bottom: themeLine(1, "tx1") } }),
    part("band1V", { borders: { left: themeLine(1, "tx1"), right: themeLine(1, "tx1") } }),
    part("band2V", { borders: { left: themeLine(1, "tx1"), right: themeLine(1, "tx1") } }),
    boldColumns(),
    part("lastRow", { text: BOLD_TEXT, borders: { top: doubleLine("tx1") } }),
    part("firstRow", {
      text: text("bg1", BOLD),
      fill: `<a:fillRef idx="1">${scheme("tx1")}</a:fillRef>`
    })
  ].join(""),
  [BASE_TABLE_STYLE_IDS.light3]: [
    part("wholeTbl", { text: text("tx1"), borders: grid(line("tx1")), fill: NO_FILL }),
    bands(fill("tx1", alpha(20))),
    boldColumns(),
    part("lastRow", { text: BOLD_TEXT, borders: { top: doubleLine("tx1") }, fill: NO_FILL }),
    part("firstRow", { text: BOLD_TEXT, borders: { bottom: line("tx1", 2) }, fill: NO_FILL })
  ].join(""),
  [BASE_TABLE_STYLE_IDS.medium1]: [
    part("wholeTbl", {
      text: text("dk1"),
      borders: grid(line("dk1"), { insideV: NO_LINE }),
      fill: fill("lt1")
    }),
    bands(fill("dk1", tint(20))),
    boldColumns(),
    part("lastRow", { text: BOLD_TEXT, borders: { top: doubleLine("dk1") }, fill: fill("lt1") }),
    part("firstRow", { text: text("lt1", BOLD), fill: fill("dk1") })
  ].join(""),
  [BASE_TABLE_STYLE_IDS.medium2]: [
    part("wholeTbl", {
      text: text("dk1"),
      borders: grid(line("lt1")),
      fill: fill("dk1", tint(20))
    }),
    bands(fill("dk1", tint(40))),
    boldColumns({ text: text("lt1", BOLD), fill: fill("dk1") }),
    part("lastRow", {
      text: text("lt1", BOLD),
      borders: { top: line("lt1", 3) },
      fill: fill("dk1")
    }),
    part("firstRow", {
      text: text("lt1", BOLD),
      borders: { bottom: line("lt1", 3) },
      fill: fill("dk1")
    })
  ].join(""),
  [BASE_TABLE_STYLE_IDS.medium3]: mediumStyle3("dk1"),
  [BASE_TABLE_STYLE_IDS.medium3Accent]: mediumStyle3("accent1"),
  [BASE_TABLE_STYLE_IDS.medium4]: [
    part("wholeTbl", {
      text: text("dk1"),
      borders: grid(line("dk1")),
      fill: fill("dk1", tint(20))
    }),
    bands(fill("dk1", tint(40))),
    boldColumns(),
    part("lastRow", {
      text: BOLD_TEXT,
      borders: { top: line("dk1", 2) },
      fill: fill("dk1", tint(20))
    }),
    part("firstRow", { text: BOLD_TEXT, fill: fill("dk1", tint(20)) })
  ].join(""),
  [BASE_TABLE_STYLE_IDS.dark1]: darkStyle1({
    table: fill("dk1", tint(20)),
    bands: fill("dk1", tint(40)),
    edges: fill("dk1", tint(60)),
    totals: fill("dk1", tint(60))
  }),
  [BASE_TABLE_STYLE_IDS.dark1Accent]: darkStyle1({
    table: fill("accent1"),
    bands: fill("accent1", shade(60)),
    edges: fill("accent1", shade(60)),
    totals: fill("accent1", shade(40))
  }),
  [BASE_TABLE_STYLE_IDS.dark2]: [
    part("wholeTbl", {
      text: text("dk1"),
      borders: grid(NO_LINE),
      fill: fill("dk1", tint(20))
    }),
    bands(fill("dk1", tint(40))),
    boldColumns(),
    part("lastRow", {
      text: BOLD_TEXT,
      borders: { top: doubleLine("dk1") },
      fill: fill("dk1", tint(20))
    }),
    part("firstRow", { text: text("lt1", BOLD), fill: fill("dk1") })
  ].join("")
}

/** An accent colours the header and the outer columns alone. */
function mediumStyle3(header: string): string {
  // The last row's light fill wins over that of the outer columns, but its text states no colour,
  // so their lt1 text would stand on an lt1 fill. The two bottom corners set dk1 to keep it
  // readable.
  return [
    part("wholeTbl", {
      text: text("dk1"),
      borders: grid(NO_LINE, { top: line("dk1", 2), bottom: line("dk1", 2) }),
      fill: fill("lt1")
    }),
    bands(fill("dk1", tint(20))),
    boldColumns({ text: text("lt1", BOLD), fill: fill(header) }),
    part("lastRow", { text: BOLD_TEXT, borders: { top: doubleLine("dk1") }, fill: fill("lt1") }),
    part("seCell", { text: text("dk1", BOLD) }),
    part("swCell", { text: text("dk1", BOLD) }),
    part("firstRow", {
      text: text("lt1", BOLD),
      borders: { bottom: line("dk1", 2) },
      fill: fill(header)
    })
  ].join("")
}

/**
 * Finished a:fill elements. The header has none here, since it is dk1 in both variants.
 */
interface DarkFills {
  readonly table: string
  /**
   * For the odd bands only; the even ones show `table`.
   */
  readonly bands: string
  /** Of the first and last column. */
  readonly edges: string
  /**
   * Of the last row, whose part wins over those of the outer columns in the corners.
   */
  readonly totals: string
}

function darkStyle1(fills: DarkFills): string {
  // A fixed 2 points in lt1, unlike the theme line of the same name above, which it hides here.
  const thick = line("lt1", 2)
  // The first and last row state no left or right border, so the columns' thick vertical lines
  // would run on through them. The four corner parts take these lines away.
  return [
    part("wholeTbl", { text: text("lt1"), borders: grid(NO_LINE), fill: fills.table }),
    bands(fills.bands),
    part("lastCol", { text: BOLD_TEXT, borders: { left: thick }, fill: fills.edges }),
    part("firstCol", { text: BOLD_TEXT, borders: { right: thick }, fill: fills.edges }),
    part("lastRow", { text: BOLD_TEXT, borders: { top: thick }, fill: fills.totals }),
    part("seCell", { borders: { left: NO_LINE } }),
    part("swCell", { borders: { right: NO_LINE } }),
    part("firstRow", { text: BOLD_TEXT, borders: { bottom: thick }, fill: fill("dk1") }),
    part("neCell", { borders: { left: NO_LINE } }),
    part("nwCell", { borders: { right: NO_LINE } })
  ].join("")
}
