/*
 * Arranges popular connectors and store templates under category headings, and narrows those
 * sections to selected categories. Building puts the popular section first and the store's
 * categories after it; filtering takes the finished sections and keeps their order. Sections
 * without items are left out in both steps.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  ConnectorTemplateTag,
  type StoreIntegration
} from "#shared/records/connectors/StoreIntegration.ts"
import {
  CATEGORY_ORDER,
  POPULAR_CATEGORY,
  type ConnectorCategory
} from "../../../parts/connectors/index.ts"

/** What the marketplace shows below one heading. */
export type MarketplaceSection =
  | {
      readonly kind: "popular"
      readonly category: typeof POPULAR_CATEGORY
      readonly items: readonly Connector[]
    }
  | {
      readonly kind: "store"
      readonly category: ConnectorCategory
      readonly items: readonly StoreIntegration[]
    }

export function buildMarketplaceSections(
  popular: readonly Connector[],
  storeItems: readonly StoreIntegration[],
  includeStore: boolean
): readonly MarketplaceSection[] {
  const sections: MarketplaceSection[] = []
  if (popular.length > 0) {
    sections.push({ kind: "popular", category: POPULAR_CATEGORY, items: popular })
  }
  if (includeStore) {
    for (const [category, items] of groupStoreItemsByCategory(storeItems)) {
      sections.push({ kind: "store", category, items })
    }
  }
  return sections
}

/** In the fixed order of categories. Each item stands under its first tag only. */
export function groupStoreItemsByCategory(
  items: readonly StoreIntegration[]
): readonly (readonly [ConnectorCategory, readonly StoreIntegration[]])[] {
  // Grouping keeps the order of the items within a category.
  const groups = Map.groupBy(items, getPrimaryCategory)
  // Walks the fixed order rather than the groups, so a category that is absent from CATEGORY_ORDER
  // would not show, nor would its items.
  return CATEGORY_ORDER.flatMap((category) => {
    const group = groups.get(category)
    return group ? [[category, group] as const] : []
  })
}

/** Popular connectors show under the categories of their tags, too. */
export function filterMarketplaceSections(
  sections: readonly MarketplaceSection[],
  selected: readonly ConnectorCategory[],
  getPopularItemTags: (connector: Connector) => readonly ConnectorCategory[]
): readonly MarketplaceSection[] {
  if (selected.length === 0) return [...sections]
  return sections.flatMap((section) => {
    // A selected category keeps its section whole; for "popular" that means all popular
    // connectors, whatever their tags.
    if (selected.includes(section.category)) return [section]
    // Later tags don't count for templates: one tagged "data" and "other" stays hidden when only
    // "other" is selected.
    if (section.kind === "store") return []
    const items = section.items.filter((item) =>
      getPopularItemTags(item).some((tag) => selected.includes(tag))
    )
    // A copy with fewer items, so the section that was passed in stays as it is.
    return items.length > 0 ? [{ ...section, items }] : []
  })
}

const getPrimaryCategory = ({ tags }: StoreIntegration): ConnectorCategory =>
  tags[0] ?? ConnectorTemplateTag.Other
