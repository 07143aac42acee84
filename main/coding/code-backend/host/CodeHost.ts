import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { getLogger, logFault } from "../../../base/telemetry/index.ts"
import {
  NotificationHub,
  setOskaAppServerUnlimitedSessionsByDefaultUnsafe
} from "../../agent-runtime/index.ts"
import type { LocalCodeProvider } from "../contract/CodeRequestContext.ts"
import { forwardLocalBackendEvents } from "../local/provider/createLocalCodeProvider.ts"
import type { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"
import type { StorageUpdate } from "../local/storage/AppServerStorage.ts"
import { CodeBackend } from "./CodeBackend.ts"

const MAX_PENDING_BROWSER_DOMAINS = 100

const logger = getLogger("CodeLocal")

/** Who is signed in, as the service says. */
export interface CodeAccount {
  readonly identity: AccountIdentity
  /** Of their organization: one process of the runtime may hold any number of sessions. */
  readonly hasUnlimitedSessions: boolean
}

export interface CodeHostOptions {
  /** Another one for each sign-in; null while nobody is signed in. */
  readonly sessionVersion: () => number | null
  readonly resolveAccount: () => Promise<CodeAccount | null>
  readonly isLocalCodeEnabled: () => Promise<boolean>
  /** Drops what the rest of the app keeps of coding: from now on it shows another account or service. */
  readonly forgetPrevious: () => void
  /** Null when there is no runtime on this machine, or it does not start. */
  readonly startBackend: (
    account: AccountIdentity,
    onSpawning: (kill: () => void) => void
  ) => Promise<RunningAppServerCodeBackend | null>
}

export const sameAccount = (one: AccountIdentity | null, other: AccountIdentity | null): boolean =>
  one?.userId === other?.userId && one?.organizationId === other?.organizationId

/**
 * Keeps coding on this machine in step with the rest of the app: who is signed in, at which service, and
 * what they may do. It runs for one account only, and each has its sessions to itself.
 */
export class CodeHost {
  readonly localCodeProvider: LocalCodeProvider
  /** What changes on this machine, whichever backend runs. */
  readonly notifications = new NotificationHub()
  readonly #options: CodeHostOptions
  readonly #backendChangeListeners = new Listeners(logFault)
  readonly #hostSettingListeners = new Listeners(logFault)
  /** In the order in which they were allowed. */
  readonly #pendingBrowserDomains = new Set<string>()
  #backend: CodeBackend | null = null
  #stopForwarding: () => void = () => {}
  #quitting = false
  /** What was begun for an earlier one comes too late. */
  #originRestartGeneration = 0
  #backendAccount: AccountIdentity | null = null
  #reportedAccount: AccountIdentity | null = null

  constructor(options: CodeHostOptions) {
    this.#options = options
    this.localCodeProvider = {
      getOrStart: async () => this.#getBackend()?.provider.getOrStart() ?? null,
      getRunningBackend: () => this.activeRunningBackend,
      canOfferLocalHost: () => this.#isAllowed(),
      supportsAnnotations: () =>
        this.activeRunningBackend?.connectionPool.liveCatalogue()?.server()?.capabilities
          .annotations ?? false,
      isClosed: () => this.#quitting
    }
  }

  get backend(): CodeBackend | null {
    return this.#backend
  }

  get activeRunningBackend(): RunningAppServerCodeBackend | null {
    return this.#backend?.provider.getRunningBackend() ?? null
  }

  /** So that the first session doesn't wait. */
  async prewarmCodeBackend(sessionVersion: number | null): Promise<void> {
    const generation = this.#originRestartGeneration
    if (!(await this.#options.isLocalCodeEnabled())) return
    const isStale =
      this.#quitting ||
      sessionVersion === null ||
      this.#options.sessionVersion() !== sessionVersion ||
      this.#originRestartGeneration !== generation
    if (!isStale) await this.#getBackend()?.prewarm()
  }

  /** The service has moved. `refreshAccountSettings` says whether it told what the account may do there. */
  async restartCodeBackendForOrigin(refreshAccountSettings: () => Promise<boolean>): Promise<void> {
    const sessionVersion = this.#options.sessionVersion()
    const generation = ++this.#originRestartGeneration
    this.stopCodeBackendSync()
    this.#reportedAccount = null
    this.#options.forgetPrevious()
    if (sessionVersion === null) {
      this.#notifyHostSettingsChanged()
      return
    }
    const isStale = () =>
      this.#quitting ||
      this.#originRestartGeneration !== generation ||
      this.#options.sessionVersion() !== sessionVersion
    const isRefreshed = await refreshAccountSettings()
    if (isStale()) return
    if (isRefreshed) await this.#backend?.settingsChanged()
    if (isStale()) return
    this.#notifyHostSettingsChanged()
    if (isRefreshed) await this.prewarmCodeBackend(sessionVersion)
  }

  async serverSettingsChanged(): Promise<void> {
    if (!this.#quitting) await this.#backend?.settingsChanged()
    this.#notifyHostSettingsChanged()
  }

  /** The pages show this account. Turns of the previous one wait on the disk for its return. */
  reportLocalCodeAccount(identity: AccountIdentity): void {
    const previous = this.#reportedAccount ?? this.#backendAccount
    this.#reportedAccount = identity
    if (!previous || sameAccount(previous, identity)) return
    this.#pendingBrowserDomains.clear()
    this.#options.forgetPrevious()
    this.#restartIfOtherAccount()
  }

  /** Nobody is signed in any more, or somebody else soon. */
  forgetLocalCodeAccount(): void {
    this.#reportedAccount = null
    this.#pendingBrowserDomains.clear()
    setOskaAppServerUnlimitedSessionsByDefaultUnsafe(false)
    this.stopCodeBackendSync()
  }

  /** The agent's browser may go there from now on, also when no runtime runs yet. */
  async allowBrowserDomain(origin: string): Promise<void> {
    const sessionVersion = this.#options.sessionVersion()
    if (this.#quitting || !(await this.#options.isLocalCodeEnabled())) return
    if (this.#options.sessionVersion() !== sessionVersion) return
    this.enqueuePendingBrowserDomain(origin)
    await this.#flushPendingBrowserDomains()
  }

  enqueuePendingBrowserDomain(origin: string): void {
    const pending = this.#pendingBrowserDomains
    if (pending.has(origin)) return
    if (pending.size >= MAX_PENDING_BROWSER_DOMAINS) pending.delete(pending.values().next().value!)
    pending.add(origin)
  }

  /** Null once a backend has ended whose figures were told. */
  followLocalStorage(listener: (update: StorageUpdate | null) => void): () => void {
    let followed: CodeBackend | null = null
    let stop: (() => void) | undefined
    let hasTold = false
    const sync = (): void => {
      if (this.#backend === followed) return
      stop?.()
      followed = this.#backend
      if (followed) {
        stop = followed.followStorage((update) => {
          hasTold = true
          listener(update)
        })
        return
      }
      stop = undefined
      if (hasTold) listener(null)
      hasTold = false
    }
    const stopFollowing = this.#backendChangeListeners.subscribe(sync)
    sync()
    return () => {
      stopFollowing()
      stop?.()
    }
  }

  /** The running one now, then each change, whichever account or service it is for. */
  followRunningBackend(
    listener: (running: RunningAppServerCodeBackend | null) => void
  ): () => void {
    let told: RunningAppServerCodeBackend | null | undefined
    const sync = (): void => {
      const running = this.activeRunningBackend
      if (running === told) return
      told = running
      listener(running)
    }
    const stops = [
      this.#backendChangeListeners.subscribe(sync),
      this.followHostSettingChanges(sync)
    ]
    sync()
    return () => stops.forEach((stop) => stop())
  }

  followHostSettingChanges(listener: () => void): () => void {
    return this.#hostSettingListeners.subscribe(listener)
  }

  /** Ends the runtime at once. What it was doing goes on at the next start. */
  stopCodeBackendSync(): void {
    const backend = this.#backend
    this.#setBackend(null)
    backend?.provider.closeSync()
  }

  /** For the app's end. */
  async close(): Promise<void> {
    this.#quitting = true
    const backend = this.#backend
    this.#setBackend(null)
    await backend?.provider.close()
  }

  #getBackend(): CodeBackend | null {
    if (this.#quitting) return null
    if (!this.#backend) {
      const backend = new CodeBackend({
        isAllowed: () => this.#isAllowed(),
        spawn: (onSpawning) => this.#spawn(onSpawning)
      })
      this.#setBackend(backend)
      let stopSettings: (() => void) | undefined
      backend.provider.followRunningBackend((running) => {
        stopSettings?.()
        stopSettings = running?.settings.onHostSettingsChanged(() =>
          this.#notifyHostSettingsChanged()
        )
        this.#notifyHostSettingsChanged()
        if (running) void this.#flushPendingBrowserDomains()
      })
    }
    return this.#backend
  }

  #setBackend(backend: CodeBackend | null): void {
    if (backend === this.#backend) return
    this.#stopForwarding()
    this.#backend = backend
    this.#backendAccount = null
    this.#stopForwarding = backend
      ? forwardLocalBackendEvents(backend.provider, this.notifications)
      : () => {}
    this.#backendChangeListeners.tell()
  }

  async #isAllowed(): Promise<boolean> {
    return this.#options.sessionVersion() !== null && (await this.#options.isLocalCodeEnabled())
  }

  /** Before it is known whose sessions to show, there are none. */
  async #spawn(
    onSpawning: (kill: () => void) => void
  ): Promise<RunningAppServerCodeBackend | null> {
    const sessionVersion = this.#options.sessionVersion()
    const backend = this.#backend
    const account = await this.#options.resolveAccount()
    const isStale = backend !== this.#backend || this.#options.sessionVersion() !== sessionVersion
    // The service can be ahead of the pages, or be away: what they show counts.
    const identity = this.#reportedAccount ?? account?.identity
    if (!identity || isStale) return null
    setOskaAppServerUnlimitedSessionsByDefaultUnsafe(
      sameAccount(identity, account?.identity ?? null) && account!.hasUnlimitedSessions
    )
    this.#backendAccount = identity
    const running = await this.#options.startBackend(identity, onSpawning)
    queueMicrotask(() => this.#restartIfOtherAccount())
    return running
  }

  #restartIfOtherAccount(): void {
    const reported = this.#reportedAccount
    if (!reported || !this.#backendAccount || sameAccount(reported, this.#backendAccount)) return
    logger.info("The coding backend starts anew for another account")
    this.stopCodeBackendSync()
    void this.prewarmCodeBackend(this.#options.sessionVersion()).catch((error: unknown) =>
      logger.warn("The coding backend did not start for the account", { error })
    )
  }

  async #flushPendingBrowserDomains(): Promise<void> {
    const backend = this.activeRunningBackend
    if (!backend) return
    for (const origin of this.#pendingBrowserDomains) {
      try {
        await backend.settings.allowBrowserDomain(origin)
        this.#pendingBrowserDomains.delete(origin)
      } catch (error) {
        logger.warn("A website was not allowed to the agent's browser", { error })
      }
    }
  }

  #notifyHostSettingsChanged(): void {
    this.#hostSettingListeners.tell()
  }
}
