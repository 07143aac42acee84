import {
  type ColorScheme,
  getChild,
  parseColorScheme,
  RELATIONSHIP_TYPES,
  resolveColor
} from "../../office-files/index.ts"
import { readXlsxPartTrees } from "../package/readXlsxPartTrees.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"

/** In the order in which cells count them: each light colour comes before its dark one. */
const SLOTS = [
  "lt1",
  "dk1",
  "lt2",
  "dk2",
  "accent1",
  "accent2",
  "accent3",
  "accent4",
  "accent5",
  "accent6",
  "hlink",
  "folHlink"
]

/** The usual ones stand in for those that the theme lacks. */
export async function readThemeColors(
  workbook: XlsxWorkbook
): Promise<readonly (string | undefined)[]> {
  const colorScheme = await readColorScheme(workbook)
  const context = { colorMap: {}, ...(colorScheme && { theme: { colorScheme } }) }
  return SLOTS.map((scheme) => resolveColor(context, { kind: "scheme", scheme })?.hex)
}

/** Nothing for a workbook without a theme. */
export async function readColorScheme({
  package: source,
  part
}: XlsxWorkbook): Promise<ColorScheme | undefined> {
  const [themePart] = await source.linkedParts(part.name, RELATIONSHIP_TYPES.theme)
  const tree = themePart && (await readXlsxPartTrees(themePart)).plain
  const elements = getChild(getChild(tree, "theme"), "themeElements")
  return parseColorScheme(getChild(elements, "clrScheme"))
}
