import { randomBytes } from "node:crypto"

/** Stands for the host "." of a scheme, which no https address can have. */
const dotHost = "pages"

/**
 * The browser opens no schemes but its own, so a page at `scheme://host/path` lives on an https host
 * of ours. Only this class knows which one; everybody else speaks of `scheme://`.
 *
 * Own hosts share one site: `https://HOST.SCHEME.DOMAIN`. Hosts whose content others made get a site
 * each, so that they share neither process nor cookies with the app. Their names are secret and new
 * with every start: knowing one proves to our server that the browser asks, where no cookie does.
 */
export class Addresses {
  readonly domain: string
  #guestSuffix: string
  #guestHosts = new Map<string, ReadonlySet<string>>()

  constructor(domain: string) {
    this.domain = domain
    this.#guestSuffix = `-${randomBytes(12).toString("hex")}-${domain}`
  }

  addScheme(scheme: string, guestHosts: readonly string[] = []): void {
    this.#guestHosts.set(scheme, new Set(guestHosts))
  }

  /** The names that lead to our server, as patterns. */
  get hostPatterns(): readonly string[] {
    return [`*.${this.domain}`, `*-${this.domain}`]
  }

  /** Addresses of other schemes stay as they are. */
  toPage(url: string): string {
    const [, scheme = "", host = "", rest = ""] = /^([^:/]+):\/\/([^/?#]*)(.*)$/s.exec(url) ?? []
    if (!this.#guestHosts.has(scheme)) return url
    return `https://${this.#pageHost(scheme, host === "." ? dotHost : host)}${rest}`
  }

  fromPage(url: string): string {
    const [, pageHost = "", rest = ""] = /^https:\/\/([^/?#]*)(.*)$/s.exec(url) ?? []
    for (const scheme of this.#guestHosts.keys()) {
      const [host = ""] = pageHost.split(pageHost.endsWith(this.#guestSuffix) ? `-${scheme}-` : ".")
      if (!host || pageHost !== this.#pageHost(scheme, host)) continue
      return `${scheme}://${host === dotHost ? "." : host}${rest}`
    }
    return url
  }

  /**
   * A content-security policy in which the schemes are our hosts. The bridge's socket is always
   * allowed: a page with `connect-src 'none'` has its port to the main process all the same. Guests have
   * no bridge.
   */
  policyToPage(policy: string, pageHost: string): string {
    const directives = new Map(
      policy.split(";").map((directive) => {
        const [name = "", ...sources] = directive.trim().split(/\s+/)
        return [name, sources.flatMap((source) => this.#policySources(source))]
      })
    )
    const connections = directives.get("connect-src") ?? directives.get("default-src")
    if (connections && !this.isGuestHost(pageHost)) {
      const allowed = connections.filter((source) => source !== "'none'")
      directives.set("connect-src", [...allowed, `wss://${pageHost}`])
    }
    return Array.from(directives, ([name, sources]) => [name, ...sources].join(" ")).join("; ")
  }

  isOwnOrigin(origin: string): boolean {
    return URL.parse(this.toPage(origin))?.hostname.endsWith(`.${this.domain}`) ?? false
  }

  isGuestHost(pageHost: string): boolean {
    return pageHost.endsWith(this.#guestSuffix)
  }

  #pageHost(scheme: string, host: string): string {
    const isGuest = this.#guestHosts.get(scheme)?.has(host)
    return isGuest ? `${host}-${scheme}${this.#guestSuffix}` : `${host}.${scheme}.${this.domain}`
  }

  #policySources(source: string): readonly string[] {
    const scheme = source.slice(0, -1)
    const guestHosts = this.#guestHosts.get(scheme)
    if (!guestHosts || !source.endsWith(":")) return [source]
    const guests = Array.from(guestHosts, (host) => `https://${this.#pageHost(scheme, host)}`)
    return [`https://*.${scheme}.${this.domain}`, ...guests]
  }
}
