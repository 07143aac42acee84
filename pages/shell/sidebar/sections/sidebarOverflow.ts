export type SidebarOverflow<Item> =
  | { readonly kind: "fits" | "expanded"; readonly visibleItems: readonly Item[] }
  | {
      readonly kind: "collapsed"
      readonly visibleItems: readonly Item[]
      readonly hiddenItems: readonly Item[]
    }

/** Which items of a long list show. Without a limit all do. */
export function getSidebarOverflow<Item>(
  items: readonly Item[],
  limit: number | null,
  isExpanded: boolean
): SidebarOverflow<Item> {
  if (limit === null || items.length <= limit) return { kind: "fits", visibleItems: items }
  if (isExpanded) return { kind: "expanded", visibleItems: items }
  return { kind: "collapsed", visibleItems: items.slice(0, limit), hiddenItems: items.slice(limit) }
}
