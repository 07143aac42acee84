import type { PanelDockMenu } from "../bar/PanelDockMenu.ts"
import { matchRank } from "./matchRank.ts"
import {
  foldRows,
  itemRow,
  menuSectionId,
  orderActiveItems,
  type NewTabItemRow,
  type NewTabRow
} from "./newTabRows.ts"

export interface NewTabSection {
  readonly id: string
  readonly label: string
  readonly rows: readonly NewTabRow[]
}

export interface NewTabOffer {
  readonly id: string
  readonly label: string
  readonly rows: readonly NewTabItemRow[]
  /** Nobody sees them before they search. */
  readonly isFoundOnly?: boolean
  /** Another offer has them, too: a search finds them there. */
  readonly isListedOnly?: boolean
}

/** The best of what a search finds. */
const MAX_FOUND = 50

/** How many rows a section shows before it is asked for the rest. */
const ROW_LIMIT = 6

export function collectionOffer({ id, label, items }: PanelDockMenu): NewTabOffer {
  const sectionId = menuSectionId(id)
  return {
    id: sectionId,
    label,
    rows: orderActiveItems(items).map((item) => itemRow(sectionId, item))
  }
}

/** Without a search each offer is a section; a search gathers what it finds, the best first. */
export function buildNewTabSections(
  offers: readonly NewTabOffer[],
  query: string,
  expanded: ReadonlySet<string>
): readonly NewTabSection[] {
  if (query.trim() === "") {
    return offers
      .filter(({ rows, isFoundOnly = false }) => rows.length > 0 && !isFoundOnly)
      .map(({ id, label, rows }) => ({
        id,
        label,
        rows: foldRows(id, rows, expanded.has(id), ROW_LIMIT)
      }))
  }
  const found = offers
    .flatMap(({ rows, isListedOnly = false }) => (isListedOnly ? [] : rows))
    .flatMap((row) => {
      const rank = matchRank(query, row.fullTitle ?? row.title, row.subtitle)
      return rank === null ? [] : [{ row, rank }]
    })
    .toSorted((a, b) => a.rank - b.rank)
    .slice(0, MAX_FOUND)
  return found.length > 0 ? [{ id: "found", label: "", rows: found.map(({ row }) => row) }] : []
}

export function isSelectable(row: NewTabRow): boolean {
  return row.type === "more" || row.onSelect !== undefined
}

/** The next row that can be chosen, around the ends. */
export function moveActiveKey(
  sections: readonly NewTabSection[],
  activeKey: string | null,
  step: 1 | -1
): string | null {
  const keys = sections.flatMap(({ rows }) => rows.filter(isSelectable).map(({ key }) => key))
  const place = activeKey === null ? -1 : keys.indexOf(activeKey)
  if (place === -1) return (step === 1 ? keys[0] : keys.at(-1)) ?? null
  return keys[(place + step + keys.length) % keys.length] ?? null
}
