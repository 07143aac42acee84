import { Effect, SubscriptionRef } from "effect"
import { setTimeout as wait } from "node:timers/promises"
import type { Secrets } from "#desktop-shell"
import type { KeyRingState } from "#shared/desktop/account/index.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"

/** The app's settings, as far as the sign-in uses them. */
export interface KeptValues {
  readonly getSetting: (key: string) => unknown
  /** False when the disk did not take it. */
  readonly setSetting: (key: string, value: unknown) => boolean
  readonly deleteSetting: (key: string) => void
}

export type StoredMethod = "ory" | "oidc"
/** "memory_only": the user has to sign in again after a restart. */
export type Durability = "persistent" | "memory_only"

export interface TokenRotation {
  /** Milliseconds since 1970. */
  readonly since: number
  /** What became of the answer, by the network stack's name; "unknown" when the app ended first. */
  readonly netError: string
}

const keys = {
  method: "signInMethod",
  token: "signInToken",
  oidc: "signInTokens",
  rotation: "signInTokenRenewal",
  logout: "isSigningOut"
} as const

/**
 * A key store may ask its user to open it, who may be away. The sign-in goes on, and what is sealed later
 * is kept then.
 */
const SEAL_PATIENCE_MS = 5000

/** A key ring that needs its user takes longer than this. */
const OPENING_DELAY_MS = 500

const logger = getLogger("desktop_auth_storage")

/**
 * What of a session outlives the app: sealed with a key from the system's own store, or not at all.
 */
export class SessionStore {
  readonly #values: KeptValues
  readonly #secrets: Secrets
  /** By key, what was to be stored last: an older text that is sealed late must not win. */
  readonly #latest = new Map<string, string>()
  #hasFailed = false
  readonly keyRing = Effect.runSync(SubscriptionRef.make<KeyRingState>("ready"))

  constructor(values: KeptValues, secrets: Secrets) {
    this.#values = values
    this.#secrets = secrets
  }

  /** A session is stored that nobody can open. */
  get hasFailed(): boolean {
    return this.#hasFailed
  }

  /** Keeps the identity service's token. */
  set = (token: string): Effect.Effect<Durability> => this.#seal(keys.token, token)
  /** Keeps what the issuer's tokens are renewed with. */
  setOidc = (tokens: string): Effect.Effect<Durability> => this.#seal(keys.oidc, tokens)

  /** Null when there is none, or none that can be opened. */
  load: Effect.Effect<string | null> = Effect.suspend(() => this.#open(keys.token))
  loadOidc: Effect.Effect<string | null> = Effect.suspend(() => this.#open(keys.oidc))

  setMethod(method: StoredMethod): boolean {
    return this.#values.setSetting(keys.method, method)
  }

  loadMethod(): StoredMethod | null {
    const method = this.#values.getSetting(keys.method)
    return method === "ory" || method === "oidc" ? method : null
  }

  hasSession = (): boolean => typeof this.#values.getSetting(keys.token) === "string"
  hasOidcSession = (): boolean => typeof this.#values.getSetting(keys.oidc) === "string"

  hasPendingLogout = (): boolean => this.#values.getSetting(keys.logout) === true
  /** From here to `clear`, nothing that is stored counts any more. */
  markLogout(): void {
    this.#values.setSetting(keys.logout, true)
  }

  clear(): void {
    this.clearOrySecret()
    this.clearOidcPersistence()
    this.#values.deleteSetting(keys.method)
    this.#values.deleteSetting(keys.logout)
    this.#tell("ready")
  }
  clearOrySecret(): void {
    this.#forget(keys.token)
  }
  clearOidcPersistence(): void {
    this.#forget(keys.oidc)
    this.#values.deleteSetting(keys.rotation)
  }

  /**
   * A refresh token is on its way to the issuer, who takes it once: until the next one is stored, the
   * session hangs by the answer. Null when it has come.
   */
  markRotation(rotation: TokenRotation | null): void {
    if (rotation) this.#values.setSetting(keys.rotation, rotation)
    else this.#values.deleteSetting(keys.rotation)
  }

  /** One that never ended. */
  readRotation(): TokenRotation | null {
    const { since, netError } = (this.#values.getSetting(keys.rotation) ?? {}) as Partial<
      Record<keyof TokenRotation, unknown>
    >
    return typeof since === "number" && typeof netError === "string" ? { since, netError } : null
  }

  #tell(state: KeyRingState): void {
    Effect.runFork(SubscriptionRef.set(this.keyRing, state))
  }

  #forget(key: string): void {
    this.#latest.delete(key)
    this.#values.deleteSetting(key)
  }

  #seal(key: string, text: string): Effect.Effect<Durability> {
    this.#latest.set(key, text)
    this.#hasFailed = false
    const keep = async (): Promise<Durability> => {
      try {
        const sealed = Buffer.from(await this.#secrets.seal(text)).toString("base64")
        if (this.#latest.get(key) !== text) return "memory_only"
        if (this.#values.setSetting(key, sealed)) {
          this.#tell("ready")
          return "persistent"
        }
      } catch (error) {
        logger.warn("The session cannot be kept", { operation: "set", error: nameOf(error) })
        if (this.#latest.get(key) === text) this.#tell("absent")
      }
      // An older one would sign in somebody else, or end the session at its issuer.
      if (this.#latest.get(key) === text) this.#values.deleteSetting(key)
      return "memory_only"
    }
    return Effect.promise(() => Promise.race([keep(), giveUp()]))
  }

  #open(key: string): Effect.Effect<string | null> {
    const sealed = this.#values.getSetting(key)
    if (typeof sealed !== "string") return Effect.succeed(null)
    return Effect.promise(async () => {
      const timer = setTimeout(() => this.#tell("opening"), OPENING_DELAY_MS)
      try {
        return await this.#secrets.open(Buffer.from(sealed, "base64"))
      } catch (error) {
        logger.warn("The session cannot be read", { operation: "load", error: nameOf(error) })
        this.#hasFailed = true
        return null
      } finally {
        clearTimeout(timer)
        this.#tell("ready")
      }
    })
  }
}

const giveUp = (): Promise<Durability> =>
  wait(SEAL_PATIENCE_MS, "memory_only" as const, { ref: false })

/** Its message could quote what was sealed. */
const nameOf = (error: unknown): string => (error instanceof Error ? error.name : typeof error)
