/*
 * Builds the looks of preset table styles from a name alone. The number in the name picks a layout
 * and a colour, the colour is widened into a set of shades, and the layout's builder spreads these
 * over the parts of a table. UniverStyles asks here when a workbook doesn't define the named style
 * itself.
 */
import type { SpreadsheetColor } from "../colours/SpreadsheetColor.ts"
import type { SourceBorderSide, SourceDifferentialStyle } from "./SourceStyles.ts"

/**
 * UniverStyles looks up a workbook's own table styles by these names, so they have to match the
 * type attributes that StylesReader keeps as keys. A part that isn't listed here is left out of
 * the result.
 */
export const TABLE_STYLE_ELEMENTS = [
  "wholeTable",
  "headerRow",
  "totalRow",
  "firstColumn",
  "lastColumn",
  "firstRowStripe",
  "secondRowStripe",
  "firstColumnStripe",
  "secondColumnStripe"
] as const

/** How the parts of a table look, before the formats of their cells. */
export type TableStyle = Readonly<
  Partial<Record<(typeof TABLE_STYLE_ELEMENTS)[number], SourceDifferentialStyle>>
>

const PAPER = { theme: 0 }
/**
 * Builders recognise the text colour by comparing with this very object, so it has to be passed on
 * as it is; an equal copy would be taken for an accent.
 */
const TEXT = { theme: 1 }
/**
 * Colours 1 to 6 of a series become the theme places 4 to 9.
 */
const FIRST_ACCENT = 4

/**
 * The styles that files name without defining them: three series, most of them in the colour of texts and in the six
 * accents of the theme.
 */
export function presetTableStyle(name: string): TableStyle | undefined {
  // A name that doesn't match leaves both parts undefined; the number becomes NaN, no builder is
  // found and the result is undefined.
  const [, series, number] = /^TableStyle(Light|Medium|Dark)(\d{1,2})$/.exec(name) ?? []
  const place = Number(number) - 1
  // Each layout takes seven numbers in a row, one for the text colour and six for the accents.
  // TableStyleMedium9 has place 8, so kind 1 and colour 1: the second Medium layout in theme
  // colour 4.
  const kind = Math.floor(place / 7)
  const build = PRESETS[series ?? ""]?.[kind]
  if (place < 0 || !build) return undefined
  const color = place % 7
  // The second Dark layout pairs accents instead of using them singly. Dark9 takes 4 with 5,
  // Dark10 takes 6 with 7 and Dark11 takes 8 with 9, while Dark8 uses the text colour twice.
  // Colours above 3 have no pair left, so Dark12 is undefined.
  if (series === "Dark" && kind === 1) {
    const hue = color === 0 ? TEXT : { theme: FIRST_ACCENT + 2 * (color - 1) }
    return color > 3 ? undefined : build(shadesOf(hue), color === 0 ? TEXT : next(hue))
  }
  const hue = color === 0 ? TEXT : { theme: FIRST_ACCENT + color - 1 }
  return build(shadesOf(hue), hue)
}

interface Shades {
  readonly full: SpreadsheetColor
  readonly light: SpreadsheetColor
  readonly lighter: SpreadsheetColor
  readonly lightest: SpreadsheetColor
  readonly dark: SpreadsheetColor
}

/** Black has no lighter shades: greys stand in for them. */
function shadesOf(hue: { readonly theme: number }): Shades {
  const isText = hue.theme === TEXT.theme
  return {
    full: hue,
    light: isText ? hue : { ...hue, tint: 0.4 },
    lighter: isText ? { ...PAPER, tint: -0.35 } : { ...hue, tint: 0.6 },
    lightest: isText ? { ...PAPER, tint: -0.15 } : { ...hue, tint: 0.8 },
    dark: isText ? { ...TEXT, tint: 0.25 } : { ...hue, tint: -0.25 }
  }
}

/**
 * The second accent of a pair, for the header of the second Dark layout.
 */
const next = ({ theme }: { readonly theme: number }): SpreadsheetColor => ({ theme: theme + 1 })

const fill = (foreground: SpreadsheetColor) => ({ fill: { pattern: "solid", foreground } })
/**
 * Many parts share this one object, so nobody may change a style that a builder returns.
 */
const bold = { font: { bold: true } }
const boldOn = (background: SpreadsheetColor) => ({
  font: { bold: true, color: PAPER },
  ...fill(background)
})
const side = (
  color: SpreadsheetColor,
  style: SourceBorderSide["style"] = "thin"
): SourceBorderSide => ({ style, color })
const outline = (line: SourceBorderSide) => ({ top: line, right: line, bottom: line, left: line })
/**
 * The inner lines between rows and columns come on top of the four outer ones.
 */
const grid = (line: SourceBorderSide) => ({ ...outline(line), horizontal: line, vertical: line })

/**
 * The second colour matters just to the last Dark layout; the other builders leave it out of their
 * parameters.
 */
type Build = (shades: Shades, second: SpreadsheetColor) => TableStyle

/**
 * The place of a builder in its list is the kind that presetTableStyle works out, so moving one
 * renames styles. Three Light layouts reach number 21 and four Medium ones reach 28.
 */
const PRESETS: Readonly<Record<string, readonly Build[]>> = {
  Light: [
    ({ full, lightest, dark }) => ({
      wholeTable: {
        font: { color: full === TEXT ? TEXT : dark },
        border: { top: side(full), bottom: side(full) }
      },
      headerRow: { ...bold, border: { bottom: side(full) } },
      totalRow: { ...bold, border: { top: side(full) } },
      firstColumn: bold,
      lastColumn: bold,
      firstRowStripe: fill(lightest),
      firstColumnStripe: fill(lightest)
    }),
    ({ full }) => ({
      wholeTable: { border: outline(side(full)) },
      headerRow: boldOn(full),
      totalRow: { ...bold, border: { top: side(full, "double") } },
      firstColumn: bold,
      lastColumn: bold,
      firstRowStripe: { border: { top: side(full), bottom: side(full) } },
      firstColumnStripe: { border: { left: side(full), right: side(full) } }
    }),
    ({ full, lightest }) => ({
      wholeTable: { border: grid(side(full)) },
      headerRow: { ...bold, border: { bottom: side(full, "medium") } },
      totalRow: { ...bold, border: { top: side(full, "double") } },
      firstColumn: bold,
      lastColumn: bold,
      firstRowStripe: fill(lightest),
      firstColumnStripe: fill(lightest)
    })
  ],
  Medium: [
    ({ full, light, lightest }) => ({
      wholeTable: { border: { ...outline(side(light)), horizontal: side(light) } },
      headerRow: boldOn(full),
      totalRow: { ...bold, border: { top: side(full, "double") } },
      firstColumn: bold,
      lastColumn: bold,
      firstRowStripe: fill(lightest),
      firstColumnStripe: fill(lightest)
    }),
    ({ full, lighter, lightest }) => ({
      wholeTable: {
        ...fill(lightest),
        border: { horizontal: side(PAPER), vertical: side(PAPER) }
      },
      headerRow: { ...boldOn(full), border: { bottom: side(PAPER, "thick") } },
      totalRow: { ...boldOn(full), border: { top: side(PAPER, "thick") } },
      firstColumn: boldOn(full),
      lastColumn: boldOn(full),
      firstRowStripe: fill(lighter),
      firstColumnStripe: fill(lighter)
    }),
    ({ full }) => ({
      wholeTable: { border: { top: side(TEXT, "medium"), bottom: side(TEXT, "medium") } },
      headerRow: { ...boldOn(full), border: { bottom: side(TEXT, "medium") } },
      totalRow: { border: { top: side(TEXT, "double") } },
      firstColumn: boldOn(full),
      lastColumn: boldOn(full),
      firstRowStripe: fill({ ...PAPER, tint: -0.15 }),
      firstColumnStripe: fill({ ...PAPER, tint: -0.15 })
    }),
    ({ full, light, lighter, lightest }) => ({
      wholeTable: { ...fill(lightest), border: grid(side(light)) },
      headerRow: bold,
      totalRow: { ...bold, border: { top: side(full, "medium") } },
      firstColumn: bold,
      lastColumn: bold,
      firstRowStripe: fill(lighter),
      firstColumnStripe: fill(lighter)
    })
  ],
  Dark: [
    ({ full, dark }) => {
      const isText = full === TEXT
      // Stripes have to stand out from the ground below them: tint 0.25 on 0.45 for the text
      // colour, and tint -0.25 on the plain accent otherwise. The first and last columns take the
      // same fill.
      const stripe = fill(isText ? dark : { ...full, tint: -0.25 })
      return {
        wholeTable: { font: { color: PAPER }, ...fill(isText ? { ...TEXT, tint: 0.45 } : full) },
        headerRow: { ...boldOn(TEXT), border: { bottom: side(PAPER, "medium") } },
        totalRow: {
          ...boldOn(isText ? { ...TEXT, tint: 0.15 } : { ...full, tint: -0.5 }),
          border: { top: side(PAPER, "medium") }
        },
        firstColumn: { ...bold, ...stripe },
        lastColumn: { ...bold, ...stripe },
        firstRowStripe: stripe,
        firstColumnStripe: stripe
      }
    },
    ({ lighter, lightest }, second) => ({
      wholeTable: fill(lightest),
      headerRow: boldOn(second),
      totalRow: { ...bold, border: { top: side(TEXT, "double") } },
      firstColumn: bold,
      lastColumn: bold,
      firstRowStripe: fill(lighter),
      firstColumnStripe: fill(lighter)
    })
  ]
}
