/*
 * Finds the connector that is meant by a word that need not be its id. Ids, names, titles,
 * translated names and aliases are normalized into one map, a few prioritized words then override
 * it, and each requested id is looked up there and added to a map by id. Callers can thus look up
 * with the very string that was requested.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { getConnectorLocaleMap } from "../../model/connectorTexts.ts"

/** What the assistant also calls some connectors, by their names. */
const CONNECTOR_ALIASES_BY_DB_NAME: ReadonlyMap<string, readonly string[]> = new Map([
  ["github_app", ["github"]],
  ["linear_app", ["linear"]],
  ["slack_app", ["slack"]],
  ["google_drive", ["drive"]],
  ["google_calendar", ["calendar"]]
])

/** Where several connectors go by the same word, the names that are meant first. */
const PRIORITIZED_CONNECTOR_DB_NAMES_BY_LOOKUP_KEY: Readonly<Record<string, readonly string[]>> = {
  github: ["github_app", "github"],
  linear: ["linear_app", "linear"],
  slack: ["slack_app", "slack"]
}

export type ConnectorsByKey = ReadonlyMap<string, Connector>

/** By what the assistant may ask for a connector. */
export const getConnectorLookupKeys = (connector: Connector): readonly string[] =>
  [
    connector.id,
    connector.name,
    connector.title ?? "",
    ...Object.values(getConnectorLocaleMap(connector, "name")),
    ...(CONNECTOR_ALIASES_BY_DB_NAME.get(connector.name) ?? [])
  ].filter(Boolean)

/**
 * The first connector in the list keeps a key that several share, so the list's order decides: the
 * titles "Harbour mail" and "Harbour Mail" both give "harbour_mail", which leads to the earlier
 * one.
 */
export function buildConnectorByLookupKey(connectors: readonly Connector[]): ConnectorsByKey {
  const connectorByKey = new Map<string, Connector>()
  for (const connector of connectors) {
    for (const key of getConnectorLookupKeys(connector).map(normalizeConnectorLookupKey)) {
      // A title of nothing but spaces or dashes passes the filter before, but normalizes to an
      // empty key.
      if (key && !connectorByKey.has(key)) connectorByKey.set(key, connector)
    }
  }
  return connectorByKey
}

export function addPrioritizedLookupKeys({
  connectorByLookupKey,
  connectors
}: {
  readonly connectorByLookupKey: ConnectorsByKey
  readonly connectors: readonly Connector[]
}): ConnectorsByKey {
  const connectorByKey = new Map(connectorByLookupKey)
  // Overrides what the list's order chose: "github" leads to "github_app" even when a connector
  // named "github" comes first, and to that one only when "github_app" is absent.
  for (const [key, names] of Object.entries(PRIORITIZED_CONNECTOR_DB_NAMES_BY_LOOKUP_KEY)) {
    const connector = names
      .map((name) => connectors.find((other) => other.name === name))
      .find((found) => found !== undefined)
    if (connector) connectorByKey.set(key, connector)
  }
  return connectorByKey
}

/** By id, and by whatever else the assistant has asked for them. */
export function buildConnectorByIdWithRequestedAliases({
  connectors,
  requestedConnectorIds
}: {
  readonly connectors: readonly Connector[]
  readonly requestedConnectorIds: readonly string[]
}): ConnectorsByKey {
  const connectorById = new Map(connectors.map((connector) => [connector.id, connector]))
  const connectorByLookupKey = addPrioritizedLookupKeys({
    connectorByLookupKey: buildConnectorByLookupKey(connectors),
    connectors
  })
  for (const id of requestedConnectorIds) {
    const connector = connectorByLookupKey.get(normalizeConnectorLookupKey(id))
    // The key stays as it was asked, not normalized, and another connector's name never displaces
    // an id. A word that matches nothing gets no entry.
    if (connector && !connectorById.has(id)) connectorById.set(id, connector)
  }
  return connectorById
}

/** "Google Drive", "google-drive" and "google_drive" are the same. */
const normalizeConnectorLookupKey = (key: string): string =>
  key
    .normalize("NFKC")
    .toLowerCase()
    .replaceAll(/[\s_-]+/g, "_")
    .replaceAll(/^_|_$/g, "")
