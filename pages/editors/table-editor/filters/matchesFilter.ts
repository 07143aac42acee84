/*
 * Decides whether a cell's text passes one filter. Text is searched without regard to case, and
 * number operators read both sides with the reader that is passed in.
 */
import { NumberFilterOperator, TextFilterOperator, type FilterOperator } from "./FilterOperator.ts"

export interface CellFilter {
  readonly operator: FilterOperator
  readonly value: string
}

/** A filter that is still without its value lets all rows through. */
export function matchesFilter(
  text: string,
  { operator, value }: CellFilter,
  readNumber: (text: string) => number | undefined
): boolean {
  // A limit that is no number lets each row through, but with a limit of 10 a cell without a
  // number is left out.
  const compare = (isMatch: (number: number, limit: number) => boolean) => {
    const [number, limit] = [readNumber(text), readNumber(value)]
    return limit === undefined || (number !== undefined && isMatch(number, limit))
  }
  switch (operator) {
    case TextFilterOperator.IS_EMPTY:
      return text.trim() === ""
    case TextFilterOperator.IS_NOT_EMPTY:
      return text.trim() !== ""
    case TextFilterOperator.CONTAINS:
      return contains(text, value)
    case TextFilterOperator.NOT_CONTAINS:
      // Each text includes "", so without the first check an empty value would hide all rows.
      return value === "" || !contains(text, value)
    case NumberFilterOperator.EQUALS:
      return compare((number, limit) => number === limit)
    case NumberFilterOperator.GREATER_THAN:
      return compare((number, limit) => number > limit)
    default:
      return compare((number, limit) => number < limit)
  }
}

const contains = (text: string, value: string): boolean =>
  text.toLowerCase().includes(value.toLowerCase())
