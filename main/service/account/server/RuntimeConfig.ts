import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { getLogger, logFault } from "../../../base/telemetry/index.ts"
import type { DestinationOrigins } from "../web-session/authDestinations.ts"
import { BUILD_HOME_SERVER } from "./hostedService.ts"
import { parseServerURL } from "./parseServerURL.ts"
import { getSignInScope, isWithinScope } from "./signInScope.ts"

const logger = getLogger("account")

/** The service that the app works with. */
export interface DesktopConfig extends DestinationOrigins {
  /** Its base address. */
  readonly wendleURL: string
  /** Where it speaks over websockets, if that is elsewhere. */
  readonly wendleWsURL: string | null
}

/** The app's settings, as far as a server is remembered there. */
export interface ServerSettings {
  readonly getSetting: (key: string) => unknown
  readonly setSettings: (values: Readonly<Record<string, unknown>>) => boolean
  readonly deleteSetting: (key: string) => void
}

interface OriginNotice {
  /** Whether the page shows what belongs to the server that was left. */
  readonly reloadPage: boolean
}

const homeServerOriginSetting = "homeServerOrigin"
const lastTrustedRuntimeWendleURLSetting = "lastTrustedRuntimeWendleURL"
const lastTrustedRuntimeWendleURLLearnedOnSetting = "lastTrustedRuntimeWendleURLLearnedOn"

/**
 * Two servers: the home server, which stays until the app ends, and the one in use, which is another
 * one when the open organization has the service under a domain of its own.
 */
export class RuntimeConfig {
  #home = BUILD_HOME_SERVER
  #resolved = BUILD_HOME_SERVER
  #settings: ServerSettings | null = null
  readonly #originSubscribers = new Listeners(logFault)
  #changeOrigin: ((notice: OriginNotice) => void) | null = null
  /** The server that was left last, until an account has been loaded from the present one. */
  #lastDeparture: string | null = null

  /**
   * Before anything asks the service. Goes on where the last run was, if it had the same home; else
   * `forgetAccount` runs first, as no server may get what another one gave.
   */
  start(home: DesktopConfig, settings: ServerSettings, forgetAccount: () => void): void {
    this.#home = home
    this.#settings = settings
    const origin = originOf(home.wendleURL)
    const lastOrigin = settings.getSetting(homeServerOriginSetting)
    if (lastOrigin !== undefined && lastOrigin !== origin) forgetAccount()
    if (lastOrigin !== origin) settings.setSettings({ [homeServerOriginSetting]: origin })
    const learnedOn = settings.getSetting(lastTrustedRuntimeWendleURLLearnedOnSetting)
    const stored = settings.getSetting(lastTrustedRuntimeWendleURLSetting)
    const isOfThisHome = learnedOn === origin && typeof stored === "string"
    const wendleURL = isOfThisHome ? this.toTrustedRuntimeWendleURL(stored) : null
    this.#resolved = wendleURL ? { ...home, wendleURL } : home
  }

  get home(): DesktopConfig {
    return this.#home
  }

  get resolved(): DesktopConfig {
    return this.#resolved
  }

  /** Called at once when the server in use is another one. Gives the function that ends it. */
  subscribeToOrigin(subscriber: () => void): () => void {
    return this.#originSubscribers.subscribe(subscriber)
  }

  /** Does what has to follow when the app moves from one server to another. */
  setOriginChangeHandler(handler: (notice: OriginNotice) => void): void {
    this.#changeOrigin = handler
  }

  /** False when it is the same server. */
  setResolvedDesktopConfig(next: DesktopConfig, notice: OriginNotice | null): boolean {
    const last = this.#resolved
    if (next.wendleURL === last.wendleURL && next.wendleWsURL === last.wendleWsURL) return false
    this.#resolved = next
    const [from, to] = [originOf(last.wendleURL), originOf(next.wendleURL)]
    if (from === to) return true
    this.#originSubscribers.tell()
    if (notice && from && to) this.#changeOrigin?.(notice)
    return true
  }

  /** Null for an organization without a domain of its own. False when the domain is not trusted. */
  moveToOrganizationDomain(customDomain: string | null, notice: OriginNotice): boolean {
    const home = this.#home.wendleURL
    const target = customDomain === null ? home : this.toTrustedRuntimeWendleURL(customDomain)
    if (target === null) {
      const rejectedHost = loggableHost(customDomain)
      logger.error("desktop_origin", { stage: "organization_domain_rejected", rejectedHost })
      return false
    }
    const from = this.#resolved.wendleURL
    if (customDomain === null) this.deletePersistedRuntimeWendleURL()
    else this.persistRuntimeWendleURL(target)
    if (target !== from) this.#lastDeparture = from
    const changed = this.setResolvedDesktopConfig({ ...this.#home, wendleURL: target }, notice)
    logger.info("desktop_origin", {
      stage: "organization_domain_used",
      fromHost: loggableHost(from),
      toHost: loggableHost(target),
      changed
    })
    return true
  }

  /**
   * For a request that the service wants at another domain. True when requests go there now. Nothing
   * leads back to the server that was left last: what it says belongs to the account's old place.
   */
  readonly applyResolvedRuntimeDomain = (domain: string): boolean => {
    const target = this.toTrustedRuntimeWendleURL(domain)
    if (target !== null) {
      if (target === this.#resolved.wendleURL) return true
      if (target === this.#lastDeparture) return false
    }
    return this.moveToOrganizationDomain(domain, { reloadPage: true })
  }

  /** An account has been loaded from the server in use, so what it says from now on counts. */
  settleRuntimeOrigin(): void {
    this.#lastDeparture = null
  }

  /** Back to the home server, for `source`. False when the app was there. */
  resetDesktopRuntimeConfig(source: string): boolean {
    const from = this.#resolved.wendleURL
    this.#lastDeparture = null
    this.deletePersistedRuntimeWendleURL()
    const changed = this.setResolvedDesktopConfig(this.#home, null)
    logger.info("desktop_origin", {
      stage: "reset",
      source,
      fromHost: loggableHost(from),
      toHost: loggableHost(this.#home.wendleURL),
      changed
    })
    return changed
  }

  persistRuntimeWendleURL(url: string): void {
    const trusted = this.toTrustedRuntimeWendleURL(url)
    if (trusted === null) return
    const learnedOn = originOf(this.#home.wendleURL)
    this.#settings?.setSettings({
      [lastTrustedRuntimeWendleURLSetting]: trusted,
      ...(learnedOn && { [lastTrustedRuntimeWendleURLLearnedOnSetting]: learnedOn })
    })
  }

  deletePersistedRuntimeWendleURL(): void {
    this.#settings?.deleteSetting(lastTrustedRuntimeWendleURLSetting)
    this.#settings?.deleteSetting(lastTrustedRuntimeWendleURLLearnedOnSetting)
  }

  /**
   * A domain as a server of the account, or null. Whoever manages an organization names its domain, and
   * the account's token would go there: so it has to lie where the home server's own sign-in does.
   */
  toTrustedRuntimeWendleURL(domain: string): string | null {
    const url = parseServerURL(domain)
    const home = URL.parse(this.#home.wendleURL)
    if (!url || !home) return null
    const { hostname, port } = new URL(url)
    const scope = getSignInScope(home.hostname, new URL(BUILD_HOME_SERVER.wendleURL).hostname)
    return scope && isWithinScope(hostname, scope) && port === home.port ? url : null
  }
}

/** The one that the whole main process uses. */
export const runtimeConfig = new RuntimeConfig()

const originOf = (url: string): string | null => URL.parse(url)?.origin ?? null

/** Of an address, or of what was to be one, no more than may stand in a log. */
export function loggableHost(text: string | null): string | null {
  if (!text) return null
  return URL.parse(text.includes("://") ? text : `https://${text}`)?.host || null
}
