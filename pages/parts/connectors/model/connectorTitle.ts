import { toTitleCase, withCapital } from "#shared/records/connectors/toTitleCase.ts"

interface TitleSources {
  /** The connector's id in the steps of an answer, such as "google_drive". */
  readonly connector: string | null
  readonly directoryName: string | null
  readonly connectorName: string | null
}

/** What a connector is called where little is known of it. */
export function connectorTitle({
  connector,
  directoryName,
  connectorName
}: TitleSources): string | null {
  if (directoryName !== null) return directoryName
  if (connectorName !== null && connectorName !== connector) return connectorName
  return connector === null ? null : toTitleCase(connector)
}

/** "Example" for a server at mcp.example.com. */
export function tryToExtractConnectorTitleFromUrl(serverUrl: string): string | null {
  const labels = URL.parse(serverUrl)?.hostname.split(".").filter(Boolean) ?? []
  const label = labels.at(-2)
  // The numbers of an address are no name.
  return label === undefined || /^\d+$/.test(label) ? null : withCapital(label)
}
