const NAMED_COUNT = 4

/** The first names as a sentence has them, then how many others there are: "A, B, C, D, and 12 more". */
export function listSomeNames(
  names: readonly string[],
  locale: string,
  sayMore: (count: number) => string
): string {
  const others = names.length - NAMED_COUNT
  // One more name says as much as "1 more".
  const shown = others > 1 ? [...names.slice(0, NAMED_COUNT), sayMore(others)] : names
  return new Intl.ListFormat(locale).format(shown)
}
