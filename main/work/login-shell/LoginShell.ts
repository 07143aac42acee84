import { Context, Effect, Layer } from "effect"
import { setTimeout as wait } from "node:timers/promises"
import type { App } from "#desktop-shell"
import { getLogger } from "../../base/telemetry/index.ts"
import { keepShellEnvironment, readKeptShellEnvironment } from "./kept/KeptShellEnvironment.ts"
import {
  loginShellEnvironmentCache,
  type LoginShellEnvironmentCache
} from "./kept/loginShellEnvironmentCache.ts"
import { profileFingerprint } from "./kept/profileFingerprint.ts"
import { mergeHostCommandEnvironment } from "./mergeHostCommandEnvironment.ts"
import type { Environment } from "./mergeProcessEnv.ts"
import { probeLoginShell } from "./probeLoginShell.ts"
import { resolveDefaultShell } from "./resolveDefaultShell.ts"
import { withoutPackageScript } from "./withoutPackageScript.ts"

export interface LoginShellOptions {
  readonly cache: LoginShellEnvironmentCache
  readonly appEnvironment?: Environment
  readonly shell?: string
  readonly platform?: NodeJS.Platform
}

/** How long a known environment is used before somebody looks whether it is still true. */
const REFRESH_AFTER_MS = 10 * 60 * 1000

/** When the shell does not tell, and the kept environment is all there is. */
const KEY_RING_PATIENCE_MS = 2000

const logger = getLogger("LoginShell")

/** The environment that programs get which are run for the user: as in a terminal of theirs. */
export class LoginShellEnvironment {
  readonly #cache: LoginShellEnvironmentCache
  readonly #appEnvironment: Environment
  readonly #shell: string
  readonly #hasLoginShell: boolean
  #current: Promise<Environment> | null = null
  #probe: Promise<Environment | null> | null = null
  #probedAt = 0

  constructor({
    cache,
    appEnvironment = process.env,
    shell = resolveDefaultShell(),
    platform = process.platform
  }: LoginShellOptions) {
    this.#cache = cache
    this.#appEnvironment = withoutPackageScript({ ...appEnvironment })
    this.#shell = shell
    this.#hasLoginShell = platform !== "win32"
  }

  /** Never fails: the app's own environment is better than none. */
  read = (): Promise<Environment> => {
    if (!this.#hasLoginShell) return (this.#current ??= Promise.resolve(this.#appEnvironment))
    // A profile may read files that no fingerprint knows of, so there is a new reading behind a kept one.
    if (Date.now() - this.#probedAt > REFRESH_AFTER_MS) void this.#refresh()
    return (this.#current ??= this.#readFirst())
  }

  /** Whichever comes first: a key ring may wait for its user, and a profile may take its time. */
  async #readFirst(): Promise<Environment> {
    const probe = this.#refresh()
    const kept = this.#readKept()
    const first = (await Promise.race([kept, probe])) ?? (await probe)
    return (
      first ??
      (await Promise.race([kept, wait(KEY_RING_PATIENCE_MS, null, { ref: false })])) ??
      this.#appEnvironment
    )
  }

  async #readKept(): Promise<Environment | null> {
    const fingerprint = await profileFingerprint(this.#appEnvironment, this.#shell)
    if (fingerprint === null) return null
    const env = await readKeptShellEnvironment(this.#cache, fingerprint, Date.now())
    return env && this.#merge(env)
  }

  /** Null when the shell does not tell. */
  #refresh(): Promise<Environment | null> {
    this.#probedAt = Date.now()
    this.#probe ??= this.#readAnew().finally(() => {
      this.#probe = null
    })
    return this.#probe
  }

  async #readAnew(): Promise<Environment | null> {
    try {
      // Taken before: who changes a profile meanwhile gets another reading.
      const fingerprint = await profileFingerprint(this.#appEnvironment, this.#shell)
      const env = await probeLoginShell({ shell: this.#shell, env: this.#appEnvironment })
      const merged = this.#merge(env)
      this.#current = Promise.resolve(merged)
      if (fingerprint !== null) void this.#keep({ fingerprint, capturedAt: Date.now(), env })
      return merged
    } catch (error) {
      logger.warn("The login shell does not tell its environment", { error })
      return null
    }
  }

  async #keep(kept: Parameters<typeof keepShellEnvironment>[1]): Promise<void> {
    try {
      await keepShellEnvironment(this.#cache, kept)
    } catch (error) {
      logger.info("The shell's environment is not kept", { error })
    }
  }

  #merge(shellEnvironment: Environment): Environment {
    return Object.freeze(mergeHostCommandEnvironment(this.#appEnvironment, shellEnvironment))
  }
}

export class LoginShell extends Context.Service<
  LoginShell,
  { readonly environment: () => Promise<Environment> }
>()("login-shell/LoginShell") {
  static readonly layer = (app: Pick<App, "paths" | "secrets">) =>
    Layer.effect(
      LoginShell,
      Effect.sync(() => {
        const environment = new LoginShellEnvironment({ cache: loginShellEnvironmentCache(app) })
        return LoginShell.of({ environment: environment.read })
      })
    )
}
