import type { Protocol } from "devtools-protocol"
import type { BrowserProcess } from "../browser/BrowserProcess.ts"
import { describeUserAgent } from "../browser/describeUserAgent.ts"
import type { Permission } from "../interface/Session.ts"
import { PageTargets, ignore } from "../pages/PageTargets.ts"
import type { LoopbackServer } from "../server/LoopbackServer.ts"
import { permissionNames } from "./permissionNames.ts"
import { watchRequests, type RequestRules } from "./watchRequests.ts"

/** Settles whether a document may load in a frame; null when the frame is of no page that it knows. */
export type DecideNavigation = (frameId: string, url: string) => Promise<boolean> | null

/**
 * One browser of a session, from its launch on: what is sent while it still starts waits in its
 * pipe. No document loads before the browser is admitted to our hosts.
 */
export class RunningBrowser {
  readonly process: BrowserProcess
  readonly targets: PageTargets
  /** What servers hear of the browser. */
  readonly userAgent: Promise<Protocol.Emulation.SetUserAgentOverrideRequest>
  #decideNavigation: DecideNavigation
  #isAdmitted: Promise<void> = Promise.resolve()
  #rules: RequestRules | null = null

  constructor(
    process: BrowserProcess,
    userAgentSuffix: string,
    decideNavigation: DecideNavigation
  ) {
    this.process = process
    this.userAgent = process.version.then((version) => describeUserAgent(version, userAgentSuffix))
    this.userAgent.catch(ignore)
    this.targets = new PageTargets(process.protocol)
    this.#decideNavigation = decideNavigation
    this.#guardNavigation()
    // Nothing is asked of the user: what no origin was granted is denied.
    this.permit(undefined, []).catch(ignore)
  }

  /** Gives the browser the cookies that our server wants to see. */
  admit(cookies: LoopbackServer["admissionCookies"]): Promise<void> {
    const isStored = this.process.protocol.send("Storage.setCookies", { cookies })
    this.#isAdmitted = isStored.catch(ignore)
    return this.#isAdmitted
  }

  /** Without an origin for all that have no rights of their own. */
  async permit(origin: string | undefined, permissions: readonly Permission[]): Promise<void> {
    await this.process.protocol.send("Browser.grantPermissions", {
      ...(origin !== undefined && { origin }),
      permissions: permissions.flatMap((name) => permissionNames[name])
    })
  }

  /** From now on the rules also hold for what documents load. */
  watchRequests(rules: RequestRules): void {
    if (!this.#rules) watchRequests(this.process.protocol, rules.askForPassword)
    this.#rules = rules
  }

  #guardNavigation(): void {
    const { protocol } = this.process
    void protocol
      .send("Fetch.enable", { patterns: [{ urlPattern: "*", resourceType: "Document" }] })
      .catch(ignore)
    protocol.on("Fetch.requestPaused", (paused) => {
      const { requestId } = paused
      void this.#findRefusal(paused)
        .then((errorReason) =>
          errorReason
            ? protocol.send("Fetch.failRequest", { requestId, errorReason })
            : protocol.send("Fetch.continueRequest", { requestId })
        )
        // The load may have ended meanwhile.
        .catch(ignore)
    })
  }

  async #findRefusal({
    frameId,
    request: { url },
    resourceType
  }: Protocol.Fetch.RequestPausedEvent): Promise<Protocol.Network.ErrorReason | null> {
    if (this.#rules?.isRefused(url)) return "BlockedByClient"
    if (resourceType !== "Document") return null
    return (await this.#mayLoad(frameId, url)) ? null : "Aborted"
  }

  async #mayLoad(frameId: string, url: string): Promise<boolean> {
    const decision = this.#decideNavigation(frameId, url) ?? this.targets.isOurs(frameId, url)
    await this.#isAdmitted
    return decision
  }
}
