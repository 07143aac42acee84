export interface Separators {
  /** Between thousands. */
  readonly group: string
  readonly decimal: string
}

const known = new Map<string, Separators>()

/** How numbers are written in a language and region, such as "de-AT", in the digits that the grid has for all. */
export function getSeparators(locale: string): Separators {
  let separators = known.get(locale)
  if (!separators) {
    const digits = new Intl.NumberFormat(locale, { numberingSystem: "latn" })
    const parts = digits.formatToParts(1234567.5)
    const find = (type: Intl.NumberFormatPartTypes): string | undefined =>
      parts.find((part) => part.type === type)?.value
    separators = { group: find("group") ?? ",", decimal: find("decimal") ?? "." }
    known.set(locale, separators)
  }
  return separators
}
