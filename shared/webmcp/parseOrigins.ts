/** The origins of addresses that a page names, which must be of the kind that nobody can pose as. */
export function parseOrigins(origins: readonly string[]): readonly string[] {
  return origins.map((text) => {
    const origin = URL.parse(text)?.origin
    if (origin === undefined) throw new DOMException("Invalid origin", "SecurityError")
    const url = URL.parse(origin)
    if (!url || !isPotentiallyTrustworthy(url)) {
      throw new DOMException("Origin is not potentially trustworthy", "SecurityError")
    }
    return origin
  })
}

export function isPotentiallyTrustworthy({ protocol, hostname }: URL): boolean {
  if (protocol === "https:" || protocol === "wss:") return true
  return (protocol === "http:" || protocol === "ws:") && isThisMachine(hostname)
}

const isThisMachine = (host: string): boolean =>
  host === "[::1]" || /^127(?:\.\d{1,3}){3}$/.test(host) || /^(?:.+\.)?localhost\.?$/.test(host)
