import type { ThreadItem } from "../../../coding/session/index.ts"

/** While a message is taken back, neither it nor what came after it shows, but for what is not sent yet. */
export function itemsWithoutCut(
  items: readonly ThreadItem[],
  cutEntryId: string | null
): readonly ThreadItem[] {
  const cut =
    cutEntryId === null
      ? -1
      : items.findIndex(({ type, id }) => type === "user-message" && id === cutEntryId)
  if (cut < 0) return items
  return [...items.slice(0, cut), ...items.slice(cut).filter(isUnsent)]
}

const isUnsent = (item: ThreadItem): boolean =>
  item.type === "user-message" && (item.deliveryStatus ?? "sent") !== "sent"
