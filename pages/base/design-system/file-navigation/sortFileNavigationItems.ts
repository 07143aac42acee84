export interface FileNavigationItem<Item> {
  /** Whatever the caller lists. */
  readonly item: Item
  /** The path, which no other entry has. */
  readonly name: string
  readonly title: string
  readonly updatedAt?: string | null | undefined
}

/** "updated_desc" puts the newest first. In every other order, names decide. */
export function sortFileNavigationItems<Item>(
  items: readonly FileNavigationItem<Item>[],
  sortBy: string
): FileNavigationItem<Item>[] {
  return items.toSorted((a, b) => {
    const isByTime = sortBy === "updated_desc"
    const difference = isByTime
      ? getFileNavigationUpdatedAtTime(b) - getFileNavigationUpdatedAtTime(a)
      : 0
    return difference || compareFileNavigationNames(a, b)
  })
}

/** An entry without a time is the oldest. */
function getFileNavigationUpdatedAtTime({
  updatedAt
}: Pick<FileNavigationItem<unknown>, "updatedAt">): number {
  return Date.parse(updatedAt ?? "") || 0
}

/** "Week 2" comes before "Week 10". */
const { compare } = new Intl.Collator(undefined, { numeric: true })

function compareFileNavigationNames(
  a: Pick<FileNavigationItem<unknown>, "name" | "title">,
  b: Pick<FileNavigationItem<unknown>, "name" | "title">
): number {
  return compare(a.title, b.title) || compare(a.name, b.name)
}
