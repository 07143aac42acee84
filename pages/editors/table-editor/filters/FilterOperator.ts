/**
 * Names the comparisons that a column filter can make, on text or on numbers, and derives from
 * them the list, the type and the checks that go with them.
 */
export const TextFilterOperator = {
  CONTAINS: "contains",
  NOT_CONTAINS: "not_contains",
  IS_EMPTY: "is_empty",
  IS_NOT_EMPTY: "is_not_empty"
} as const

export const NumberFilterOperator = {
  EQUALS: "equals",
  GREATER_THAN: "greater_than",
  LESS_THAN: "less_than"
} as const

/**
 * Text operators come first, and the filter bar offers them in this order.
 */
export const filterOperators = [
  ...Object.values(TextFilterOperator),
  ...Object.values(NumberFilterOperator)
]

export type FilterOperator = (typeof filterOperators)[number]

export const isFilterOperator = (value: unknown): value is FilterOperator =>
  filterOperators.some((operator) => operator === value)

/** Whether a filter compares with a text that the user gives. */
export const comparesWithValue = (operator: FilterOperator): boolean =>
  operator !== TextFilterOperator.IS_EMPTY && operator !== TextFilterOperator.IS_NOT_EMPTY
