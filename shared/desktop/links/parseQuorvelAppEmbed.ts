/** One part of a host's name. */
const APP_LABEL = /^[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?$/

export interface QuorvelAppEmbed {
  readonly url: URL
  /** The app's own part of the host's name. */
  readonly label: string
}

/** An address of an app that is served right below the domain for apps; null for any other. */
export function parseQuorvelAppEmbed(value: unknown, appsDomain: string): QuorvelAppEmbed | null {
  if (typeof value !== "string" || !appsDomain) return null
  const url = URL.parse(value)
  if (url?.protocol !== "https:" || url.port || url.username || url.password) return null
  const label = url.hostname.slice(0, -(appsDomain.length + 1))
  const isBelow = url.hostname === `${label}.${appsDomain}` && APP_LABEL.test(label)
  return isBelow ? { url, label } : null
}
