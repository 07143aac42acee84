import type { ReactNode } from "react"
import type { HeldKeys, PanelDockMenu, PanelDockMenuItem } from "../bar/PanelDockMenu.ts"

/** One thing that the new-tab page offers. */
export interface NewTabItemRow {
  readonly type: "item"
  readonly key: string
  readonly icon?: ReactNode
  readonly title: string
  /** What people search for, where the title leaves out some of it. */
  readonly fullTitle?: string | undefined
  readonly subtitle?: string | undefined
  readonly detail?: ReactNode
  readonly isExternal?: boolean | undefined
  /** Left out where nothing opens; such a row cannot be chosen. */
  readonly onSelect?: ((held: HeldKeys) => void) | undefined
}

/** Stands for the rows that did not fit. */
export interface NewTabMoreRow {
  readonly type: "more"
  readonly key: string
  readonly sectionId: string
  readonly count: number
  /** Where the choice goes once they are shown. */
  readonly firstHidden: string
}

export type NewTabRow = NewTabItemRow | NewTabMoreRow

export function menuSectionId(menuId: string): string {
  return `menu:${menuId}`
}

export function itemRow(sectionId: string, item: PanelDockMenuItem): NewTabItemRow {
  const { key, icon, title, subtitle, detail, status, isExternal, onSelect } = item
  return {
    type: "item",
    key: `${sectionId}/${key}`,
    icon,
    title,
    subtitle,
    detail: detail ?? status,
    isExternal,
    onSelect
  }
}

/** What still goes on comes first. */
export function orderActiveItems(
  items: readonly PanelDockMenuItem[]
): readonly PanelDockMenuItem[] {
  return items.toSorted((a, b) => Number(a.isFinished ?? false) - Number(b.isFinished ?? false))
}

/** Shows at most `limit` rows, and one more for the rest. */
export function foldRows(
  sectionId: string,
  rows: readonly NewTabItemRow[],
  isExpanded: boolean,
  limit: number
): readonly NewTabRow[] {
  if (isExpanded || rows.length <= limit) return rows
  const hidden = rows.slice(limit)
  const first = hidden.find((row) => row.onSelect) ?? hidden[0]!
  const more = { type: "more", key: `more:${sectionId}`, sectionId, count: hidden.length } as const
  return [...rows.slice(0, limit), { ...more, firstHidden: first.key }]
}

export function firstCollectionRowKey(
  collections: readonly PanelDockMenu[],
  menuId: string
): string | null {
  const collection = collections.find(({ id }) => id === menuId)
  const item = orderActiveItems(collection?.items ?? []).find((item) => item.onSelect)
  return item ? itemRow(menuSectionId(menuId), item).key : null
}

export interface HistoryCount {
  readonly status: string | null
  readonly count: number
}

/** How many of the finished items ended in which way. */
export function countHistory(items: readonly PanelDockMenuItem[]): readonly HistoryCount[] {
  const counts = new Map<string | null, number>()
  for (const { isFinished, status = null } of items) {
    if (isFinished) counts.set(status, (counts.get(status) ?? 0) + 1)
  }
  return [...counts].map(([status, count]) => ({ status, count }))
}
