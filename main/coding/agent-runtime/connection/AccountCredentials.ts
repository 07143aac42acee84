import { Effect, Stream } from "effect"
import type { PlatformCredentials } from "#shared/desktop/agent-runtime/appRequests.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFault } from "../../../base/telemetry/index.ts"
import {
  AuthService,
  resolveWendleBearer,
  runtimeConfig,
  type WendleBearer
} from "../../../service/account/index.ts"
import type { CredentialBroker } from "./startOptions.ts"

export interface SignIn {
  /** Another one for each sign-in; null while nobody is signed in. */
  readonly getVersion: () => number | null
  readonly resolveBearer: () => Promise<WendleBearer>
}

const unavailable = { status: "unavailable", reason: "transient" } as const

/**
 * What a runtime speaks with the service with, for the account that it works for. After another sign-in
 * it gets nothing until `confirmAccount` says that it was the same person.
 */
export class AccountCredentials implements CredentialBroker {
  readonly #signIn: SignIn
  readonly #listeners = new Listeners(logFault)
  #version: number | null
  /** Of the sign-in that was there last, whosever it is. */
  #lastVersion: number | null

  constructor(signIn: SignIn) {
    this.#signIn = signIn
    this.#version = signIn.getVersion()
    this.#lastVersion = this.#version
  }

  /** The server in use: no other one may see the account's token. */
  get audience(): string {
    return new URL(runtimeConfig.resolved.wendleURL).origin
  }

  confirmAccount(): void {
    this.#version = this.#signIn.getVersion()
  }

  async resolve({ audience = this.audience }): Promise<PlatformCredentials> {
    if (!this.#isFor(audience)) return unavailable
    const { token } = await this.#signIn.resolveBearer()
    // Meanwhile somebody else may have come, or the server changed.
    if (token === null || !this.#isFor(audience)) return unavailable
    return { status: "available", credential: token }
  }

  onInvalidated(listener: () => void): () => void {
    return this.#listeners.subscribe(listener)
  }

  onAudienceChanged(listener: () => void): () => void {
    return runtimeConfig.subscribeToOrigin(listener)
  }

  /** Called whenever a sign-in may have begun or ended. */
  noticeSignIn(): void {
    const version = this.#signIn.getVersion()
    if (version === this.#lastVersion) return
    this.#lastVersion = version
    this.#listeners.tell()
  }

  #isFor(audience: string): boolean {
    const version = this.#signIn.getVersion()
    return version !== null && version === this.#version && audience === this.audience
  }
}

/** Those of whoever is signed in now. They follow the sign-in for as long as the scope is open. */
export const makeAccountCredentials = Effect.gen(function* () {
  const { getSessionUnsafe, snapshots } = yield* AuthService
  const credentials = new AccountCredentials({
    getVersion: () => getSessionUnsafe()?.version ?? null,
    resolveBearer: resolveWendleBearer
  })
  yield* Effect.forkScoped(
    Stream.runForEach(snapshots, () => Effect.sync(() => credentials.noticeSignIn()))
  )
  return credentials
})
