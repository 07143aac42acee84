export interface WaterfallRow {
  readonly name: string
  readonly value?: number | undefined
  /** It shows what all before it come to, or sets that anew. */
  readonly isTotal: boolean
}

export interface WaterfallStep {
  readonly kind: "increase" | "decrease" | "total"
  readonly start: number
  readonly end: number
}

/** One for each row. A row without a value has none, unless it is a total. */
export function getWaterfallSteps(
  rows: readonly Pick<WaterfallRow, "value" | "isTotal">[]
): readonly (WaterfallStep | undefined)[] {
  let total = 0
  return rows.map(({ value, isTotal }) => {
    if (isTotal) {
      total = value ?? total
      return { kind: "total", start: 0, end: total }
    }
    if (value === undefined) return undefined
    const start = total
    total += value
    return { kind: value < 0 ? "decrease" : "increase", start, end: total }
  })
}
