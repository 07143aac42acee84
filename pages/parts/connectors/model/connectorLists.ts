/*
 * Groups, splits, sorts and searches connectors for the pages that list them, leaving the given
 * arrays unchanged. Grouping and splitting rest on the status rules of connectorStatus.ts. Both
 * sorts go through sortBy, which finds each key once and then compares. Names are resolved for the
 * locale passed in, so order and search results fit only a list shown in that same locale.
 */
import type { Connector, ConnectorComputedInfo } from "#shared/records/connectors/Connector.ts"
import {
  getConnectorStatus,
  isConnectorBlocked,
  isConnectorEnabledForUser,
  type ConnectorPreferences,
  type ConnectorStatus
} from "./connectorStatus.ts"
import { getLocalizedConnectorDescription, getLocalizedConnectorName } from "./connectorTexts.ts"

/** By what lists are sorted, with the field of the record that tells it. */
export const ConnectorSortKey = {
  name: "name",
  createdAt: "created_at",
  modifiedAt: "modified_at"
} as const

export type ConnectorSortKey = (typeof ConnectorSortKey)[keyof typeof ConnectorSortKey]

export const CONNECTORS_OVERVIEW_VIEWS = ["personal", "shared", "all"] as const

export type ConnectorsOverviewView = (typeof CONNECTORS_OVERVIEW_VIEWS)[number]

export const isConnectorsOverviewView = (value: unknown): value is ConnectorsOverviewView =>
  CONNECTORS_OVERVIEW_VIEWS.some((view) => view === value)

export function categorizeConnectors<Item>(
  items: readonly Item[],
  getInfo: (item: Item) => ConnectorComputedInfo
): Readonly<Record<ConnectorStatus, readonly Item[]>> {
  // Each status has its list from the start, so a group without items is empty and not missing.
  // Items keep their given order within a group.
  const lists: Record<ConnectorStatus, Item[]> = {
    needsAttention: [],
    connected: [],
    notConnected: []
  }
  for (const item of items) lists[getConnectorStatus(getInfo(item))].push(item)
  return lists
}

/** By name, or the newest first and those without a date last. */
export function sortConnectors(
  connectors: readonly Connector[],
  sortKey: ConnectorSortKey,
  locale: string
): readonly Connector[] {
  if (sortKey === ConnectorSortKey.name) {
    // The compare of a collator is bound to it, so it can be taken out and called alone.
    const { compare } = new Intl.Collator(locale)
    return sortBy(
      connectors,
      (connector) => getLocalizedConnectorName(connector, locale),
      (a, b) => compare(a, b)
    )
  }
  return sortBy(
    connectors,
    (connector) => toTime(connector[sortKey]),
    // Two without a date are equal, though their difference is no number.
    (a, b) => b - a || 0
  )
}

/** Those that can be used first, then those that everybody knows. */
export function sortIntegrations(
  connectors: readonly Connector[],
  locale: string
): readonly Connector[] {
  // With base sensitivity, names that differ only in case or accent are equal and keep the order
  // they came in.
  const { compare } = new Intl.Collator(locale, { sensitivity: "base" })
  return sortBy(
    connectors,
    (connector) => ({
      rank: rankOf(connector),
      name: getLocalizedConnectorName(connector, locale)
    }),
    (a, b) => a.rank - b.rank || compare(a.name, b.name)
  )
}

/**
 * A blank query returns a copy of the whole list without resolving a name.
 */
export const filterUnifiedConnectors = (
  connectors: readonly Connector[],
  query: string,
  locale: string
): readonly Connector[] =>
  query.trim() === ""
    ? [...connectors]
    : connectors.filter((connector) => matchesConnectorSearch(connector, query, locale))

export function matchesConnectorSearch(
  connector: Connector,
  search: string,
  locale: string
): boolean {
  // Trimmed and lowered once here; each text is lowered as it is compared, so case never matters.
  const query = search.trim().toLowerCase()
  if (query === "") return true
  const has = (text: string) => text.toLowerCase().includes(query)
  return (
    has(connector.name) ||
    has(getLocalizedConnectorName(connector, locale)) ||
    has(getLocalizedConnectorDescription(connector, locale))
  )
}

export function partitionUnifiedConnectors(
  connectors: readonly Connector[],
  preferences: ConnectorPreferences
): { readonly installed: readonly Connector[]; readonly sharedWithYou: readonly Connector[] } {
  const installed: Connector[] = []
  const sharedWithYou: Connector[] = []
  for (const connector of connectors) {
    const isInstalled = isConnectorEnabledForUser(connector, preferences)
    ;(isInstalled ? installed : sharedWithYou).push(connector)
  }
  return { installed, sharedWithYou }
}

function toTime(date: string | undefined): number {
  // A missing date becomes "", which parses to NaN just as unreadable text does. -Infinity is
  // older than each real date and so lands last when the newest come first.
  const time = Date.parse(date ?? "")
  return Number.isNaN(time) ? -Infinity : time
}

/** Each later question counts only among those that are equal before it. */
function rankOf(connector: Connector): number {
  // The answers are read as binary digits worth 8, 4, 2 and 1. A blocked custom connector that can
  // be called gets 8 + 2 = 10 and comes after an unblocked one that can't be called, with 4.
  // Changing the order of the array changes which question weighs more.
  const { canCallConnector, isCustomConnector, isMCPConnector } = connector.computedInfo
  return [
    isConnectorBlocked(connector),
    !canCallConnector,
    isCustomConnector,
    isMCPConnector
  ].reduce((rank, isLater) => rank * 2 + Number(isLater), 0)
}

/** Asks for the key of each item once: names are costly to find. */
function sortBy<Item, Key>(
  items: readonly Item[],
  keyOf: (item: Item) => Key,
  compare: (a: Key, b: Key) => number
): readonly Item[] {
  // toSorted works on a copy and is stable, so items with equal keys stay in their given order.
  return items
    .map((item) => ({ item, key: keyOf(item) }))
    .toSorted((a, b) => compare(a.key, b.key))
    .map(({ item }) => item)
}
