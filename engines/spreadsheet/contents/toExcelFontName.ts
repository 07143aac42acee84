/*
 * Picks the one font name that a file can hold out of a font list as the web writes it. Generic
 * families are replaced or dropped, and a name over the length limit is refused unless the
 * workbook already has it.
 */
import { XlsxRefusalError } from "../../office-files/index.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { isStorableText } from "./isStorableText.ts"

export interface WriteOptions {
  /** Names that the workbook's fonts have already, also long ones. */
  readonly storedFontNames: ReadonlySet<string>
}

/** Families of the web that no workbook knows. */
const GENERIC_FAMILIES: Readonly<Record<string, string | undefined>> = {
  serif: "Times New Roman",
  "sans-serif": "Arial",
  monospace: "Courier New",
  cursive: undefined,
  fantasy: undefined,
  "system-ui": undefined
}

/** The first family of a list. */
export function toExcelFontName(
  value: unknown,
  label: string,
  { storedFontNames }: WriteOptions
): string | undefined {
  if (value === undefined || value === null || value === "") return undefined
  const isValid =
    typeof value === "string" &&
    value.length <= EXCEL_LIMITS.textCharacters &&
    isStorableText(value)
  if (!isValid) throw new TypeError(`The final ${label} is invalid.`)
  // From "'Open Sans', serif" this takes Open Sans: the quotes go, and empty entries are passed
  // over.
  const name = value
    .split(",")
    .map((family) => family.trim().replace(/^["']/, "").replace(/["']$/, ""))
    .find((family) => family !== "")
  if (name === undefined) return undefined
  const generic = name.toLowerCase()
  // A generic family without a replacement returns undefined here, so that "cursive" isn't stored
  // as if it were a font's name.
  if (Object.hasOwn(GENERIC_FAMILIES, generic)) return GENERIC_FAMILIES[generic]
  if (name.length > EXCEL_LIMITS.fontNameCharacters && !storedFontNames.has(name)) {
    throw new XlsxRefusalError(
      "font_name_too_long",
      `The font name "${name}" has more than ${EXCEL_LIMITS.fontNameCharacters} characters.`
    )
  }
  return name
}
