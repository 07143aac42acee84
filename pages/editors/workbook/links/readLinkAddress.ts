const PROTOCOLS: ReadonlySet<string> = new Set(["https:", "http:", "mailto:"])

/** Null for what leads to files of this machine, into the app, or nowhere: a workbook may come from anybody. */
export function readLinkAddress(address: string | undefined): URL | null {
  const url = address === undefined ? null : URL.parse(address)
  return url && PROTOCOLS.has(url.protocol) ? url : null
}
