/*
 * Binds the dictation service, its overlay and the account that is signed in. Snapshots flow from
 * the service to the overlay through one background fiber, while sign-in and permission come in
 * through setIdentity and setAllowed. Each change of identity replaces the network client, but the
 * history is replaced only when the account's key changes. Once the overlay has given up,
 * dictation stays disallowed for the life of the instance.
 */
import { Effect, Fiber, Stream } from "effect"
import { join } from "node:path"
import type { App, AppWindow, Session } from "#desktop-shell"
import { type AccountIdentity, isSameAccount } from "#shared/desktop/account/index.ts"
import type { SettingsStore } from "../../base/settings/index.ts"
import type { Alerts } from "../../desktop/alerts/index.ts"
import {
  accountKey,
  type AccountReads,
  fetchForUser,
  resolveProceduresURL,
  type TrpcClientOptions
} from "../../service/account/index.ts"
import { createRecordingProcedureClient } from "../unsaved-meetings/index.ts"
import { type DictationAccount, DictationService } from "./DictationService.ts"
import { findOwnKeyboard } from "./findOwnKeyboard.ts"
import { DictationHistory } from "./history/DictationHistory.ts"
import { isLidClosed } from "./isLidClosed.ts"
import { makeOverlay, type Overlay } from "./makeOverlay.ts"
import { PasteFailedAlert } from "./PasteFailedAlert.ts"
import { StoredPreferences } from "./preferences.ts"
import {
  type ServiceForDictation,
  transcribeDictation
} from "./transcription/transcribeDictation.ts"
import { TranscriptionFailed } from "./transcription/TranscriptionFailed.ts"

export interface RunningDictationOptions {
  readonly app: App
  readonly mainWindow: AppWindow
  readonly settings: SettingsStore
  readonly alerts: Pick<Alerts, "isShowing" | "raise">
  readonly service: Omit<TrpcClientOptions, "url"> & Pick<Session, "fetch">
  readonly readAccount: AccountReads["readAccount"]
  readonly getSessionVersion: () => string | null
  /** Has one for each account. */
  readonly folder: string
}

/** Dictation for whoever is signed in, with its overlay. */
export class RunningDictation {
  readonly service: DictationService
  readonly overlay: Overlay
  readonly #options: RunningDictationOptions
  readonly #following: Fiber.Fiber<void>
  /** Whose organization wants no dictation needs no window for it. */
  readonly #firstEnabled = Promise.withResolvers<void>()
  #identity: AccountIdentity | null = null
  /**
   * Names the history folder that is open. It can stay the same while the identity changes, which
   * is why both are kept.
   */
  #key: string | null = null
  #client: ServiceForDictation | null = null
  /**
   * Covers the requests of the current identity: replaced together with the client, so that
   * aborting it can't reach the next identity's requests.
   */
  #asking = new AbortController()
  /**
   * Nothing sets it back, so a later setAllowed(true) has no effect.
   */
  #isBroken = false

  constructor(options: RunningDictationOptions) {
    const { app, settings, alerts } = options
    this.#options = options
    const service = new DictationService({
      app,
      preferences: new StoredPreferences(settings),
      canUseBuiltInMicrophone: () => !isLidClosed(),
      findOwnKeyboard: () => findOwnKeyboard(options.mainWindow),
      pasteFailedAlert: new PasteFailedAlert(alerts)
    })
    this.service = service
    service.note({ isLaunched: true })
    // The overlay gets a promise that settles at the first snapshot with dictation enabled. It
    // stays pending in a headless app, or if dictation is never enabled.
    const overlay = makeOverlay({
      app,
      after: this.#firstEnabled.promise,
      saveSound: (sound) => service.saveSound(sound),
      onPageGone: () => service.handlePageGone(),
      onGivenUp: () => {
        this.#isBroken = true
        service.note({ isAllowed: false })
      }
    })
    this.overlay = overlay
    this.#following = Effect.runFork(
      Stream.runForEach(service.changes, (snapshot) =>
        Effect.sync(() => {
          // Runs for each snapshot. Resolving the promise again does nothing, so no flag is
          // needed.
          if (service.isEnabledUnsafe() && !app.isHeadless) this.#firstEnabled.resolve()
          overlay.apply(snapshot)
        })
      )
    )
  }

  setAllowed(isAllowed: boolean): void {
    this.service.note({ isAllowed: isAllowed && !this.#isBroken })
  }

  /** A history belongs to a person in an organization, whichever workspace is open. */
  setIdentity(identity: AccountIdentity | null): void {
    // Keeps the client and its running requests when the same account is announced again.
    if (identity && this.#identity && isSameAccount(identity, this.#identity)) return
    this.#identity = identity
    // The old signal is aborted before a new controller takes its place; afterwards there would be
    // no handle left to stop the previous identity's requests.
    this.#asking.abort()
    this.#asking = new AbortController()
    this.#client = identity && this.#openClient(identity, this.#asking.signal)
    const key = identity && accountKey(identity)
    // An equal key means the same history on disk. The service keeps its account, whose transcribe
    // reads #client at each call and so picks up the new client.
    if (key === this.#key) return
    this.#key = key
    this.service.setAccount(key === null ? null : this.#openAccount(key))
  }

  close(): void {
    this.#asking.abort()
    this.service.close()
    this.overlay.close()
    Effect.runFork(Fiber.interrupt(this.#following))
  }

  #openAccount(key: string): DictationAccount {
    const { folder } = this.#options
    return {
      history: new DictationHistory(join(folder, key), () => this.service.handleHistoryChange()),
      transcribe: async (dictation) => {
        // The account object can outlive the sign-in it was made for. If key A was opened and B is
        // current by now, A's dictation fails as expired instead of going out with B's client.
        if (this.#key === key && this.#client) return transcribeDictation(dictation, this.#client)
        throw new TranscriptionFailed({ reason: "session_expired", detail: "Its owner has gone" })
      }
    }
  }

  #openClient(user: AccountIdentity, signal: AbortSignal): ServiceForDictation {
    const { service, readAccount, getSessionVersion } = this.#options
    const fetch = fetchForUser({ fetch: service.fetch, user, readAccount, signal })
    return {
      client: createRecordingProcedureClient(
        { ...service, fetch, url: resolveProceduresURL },
        getSessionVersion
      ),
      fetch
    }
  }
}
