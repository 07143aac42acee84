export type SortKey =
  | { readonly kind: "empty" }
  | { readonly kind: "number"; readonly value: number }
  | { readonly kind: "text"; readonly value: string }

export type SortDirection = "ascending" | "descending"

const collator = new Intl.Collator(undefined, { numeric: true })

export function keyOf(cell: string, readNumber: (text: string) => number | undefined): SortKey {
  const text = cell.trim()
  if (text === "") return { kind: "empty" }
  const number = readNumber(text)
  return number === undefined ? { kind: "text", value: text } : { kind: "number", value: number }
}

/** Numbers before texts, and the other way round when descending. Empty cells come last in both. */
export function compareKeys(a: SortKey, b: SortKey, direction: SortDirection): number {
  if (a.kind === "empty" || b.kind === "empty") {
    return Number(a.kind === "empty") - Number(b.kind === "empty")
  }
  const order = compareFilled(a, b)
  return direction === "ascending" ? order : -order
}

type FilledKey = Exclude<SortKey, { readonly kind: "empty" }>

function compareFilled(a: FilledKey, b: FilledKey): number {
  if (a.kind === "text") return b.kind === "text" ? collator.compare(a.value, b.value) : 1
  if (b.kind === "text") return -1
  // Two numbers that are too large for a difference are equal.
  return Number(a.value > b.value) - Number(a.value < b.value)
}
