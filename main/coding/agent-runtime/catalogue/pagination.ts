/** Where a page of a list begins, and how long it is. */
export interface PageOptions {
  readonly limit?: number | undefined
  /** Of the page before. */
  readonly cursor?: string | null | undefined
}

export interface Page<Item> {
  readonly items: Item[]
  readonly nextCursor: string | null
}

/** The item that a page went on from has left the list. */
export class InvalidPaginationCursorError extends Error {
  constructor() {
    super("Pagination cursor no longer exists")
    this.name = "InvalidPaginationCursorError"
  }
}

const DEFAULT_LIMIT = 50

export function paginate<Item>(
  items: readonly Item[],
  options: PageOptions,
  key: (item: Item) => string
): Page<Item> {
  const start = findStart(items, options, key)
  if (start === undefined) throw new InvalidPaginationCursorError()
  const end = start + limitOf(options)
  return pageOf(items.slice(start, end), end < items.length, key)
}

/** None when the list has to be read further back first, as it is known to go on. */
export function paginateNewest<Item>(
  items: readonly Item[],
  options: PageOptions,
  key: (item: Item) => string,
  hasOlder: boolean
): Page<Item> | undefined {
  if (!hasOlder) return paginate(items, options, key)
  const start = findStart(items, options, key)
  if (start === undefined || start + limitOf(options) > items.length) return undefined
  return pageOf(items.slice(start, start + limitOf(options)), true, key)
}

function findStart<Item>(
  items: readonly Item[],
  { cursor }: PageOptions,
  key: (item: Item) => string
): number | undefined {
  if (cursor == null) return 0
  const last = decodeCursor(cursor)
  const index = items.findIndex((item) => key(item) === last)
  return index === -1 ? undefined : index + 1
}

function pageOf<Item>(items: Item[], goesOn: boolean, key: (item: Item) => string): Page<Item> {
  const last = items.at(-1)
  return { items, nextCursor: goesOn && last !== undefined ? encodeCursor(key(last)) : null }
}

const limitOf = ({ limit = DEFAULT_LIMIT }: PageOptions): number => limit

/** Pages are not meant to look into it. */
export const encodeCursor = (key: string): string => Buffer.from(key).toString("base64url")
export const decodeCursor = (cursor: string): string => Buffer.from(cursor, "base64url").toString()
