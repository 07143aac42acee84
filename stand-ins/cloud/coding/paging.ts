import { refusal } from "./refuse.ts"

interface PageRequest {
  readonly limit?: number | undefined
  readonly cursor?: string | null | undefined
}

/** However many somebody asks for. */
const largestPage = 100

const cursorGone = () => refusal("BAD_REQUEST", "cursor_gone", "This list has to begin again.")

/** A page of a list that keeps its order. The cursor is the place where the next page begins. */
export function pageByPlace<Item>(
  items: readonly Item[],
  { limit = 30, cursor }: PageRequest
): { items: Item[]; nextCursor: string | null } {
  const start = Number(cursor ?? 0)
  if (!Number.isSafeInteger(start) || start < 0) throw cursorGone()
  const end = start + Math.min(limit, largestPage)
  return { items: items.slice(start, end), nextCursor: end < items.length ? String(end) : null }
}

/**
 * A page of a list whose items can move to its top meanwhile: none comes twice. The cursor is the key of
 * the last item, and items are ordered by their keys, the highest first.
 */
export function pageByKey<Item>(
  items: readonly Item[],
  keyOf: (item: Item) => string,
  { limit = 30, cursor }: PageRequest
): { items: Item[]; nextCursor: string | null } {
  if (cursor && !/^\d{4}-/.test(cursor)) throw cursorGone()
  const keyed = items.map((item) => ({ item, key: keyOf(item) }))
  const rest = keyed
    .filter(({ key }) => !cursor || key < cursor)
    .toSorted((left, right) => (left.key < right.key ? 1 : -1))
  const page = rest.slice(0, Math.min(limit, largestPage))
  return {
    items: page.map(({ item }) => item),
    nextCursor: page.length < rest.length ? page.at(-1)!.key : null
  }
}
