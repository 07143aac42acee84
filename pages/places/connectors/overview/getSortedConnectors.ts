/*
 * Sorts lists of connectors and remembers each order by list, sort key and locale.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { sortConnectors, type ConnectorSortKey } from "../../../parts/connectors/index.ts"

/**
 * Goes by the identity of the array, so a list changed in place would keep its old order. The weak
 * keys let orders go with their list.
 */
const known = new WeakMap<readonly Connector[], Map<string, readonly Connector[]>>()

/** Sorts an answer of the service once, however often its list is opened. */
export function getSortedConnectors(
  connectors: readonly Connector[],
  sortKey: ConnectorSortKey,
  locale: string
): readonly Connector[] {
  const orders = known.get(connectors) ?? new Map<string, readonly Connector[]>()
  known.set(connectors, orders)
  const order = `${sortKey} ${locale}`
  const sorted = orders.get(order) ?? sortConnectors(connectors, sortKey, locale)
  orders.set(order, sorted)
  return sorted
}
