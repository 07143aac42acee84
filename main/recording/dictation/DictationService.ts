import { Effect, Match, Stream, SubscriptionRef } from "effect"
import { randomUUID } from "node:crypto"
import type { App, TypingPlace } from "#desktop-shell"
import {
  type CaptureFailure,
  type DictatedSound,
  type DictationCommand,
  type DictationOutcome,
  type DictationSnapshot,
  type DictationSurface,
  hasEnded,
  isBusy,
  isRecording,
  isTranscribed
} from "#shared/desktop/dictation/index.ts"
import { needsSpaceBetween } from "#shared/helpers/values/needsSpaceBetween.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { OfferedDictation } from "../../desktop/dictation-controls/index.ts"
import { takeMicrophone } from "../voice-input/index.ts"
import {
  type DictationState,
  firstState,
  isEnabled,
  isOffered,
  toSnapshot
} from "./DictationState.ts"
import type { OwnKeyboard, TextAtCaret } from "./findOwnKeyboard.ts"
import {
  type DictatedClip,
  type DictationHistory,
  RetryUnavailable
} from "./history/DictationHistory.ts"
import { toRecentDictation } from "./history/toRecentDictation.ts"
import type { StoredPreferences } from "./preferences.ts"
import type { DictationMode } from "./transcription/outcomeProperties.ts"
import type { DictationToTranscribe } from "./transcription/transcribeDictation.ts"

/** Who lets go sooner has only tapped the keys, and speaks until the next press. */
const TAP_MS = 300
/** Whoever adds another key by then wanted another shortcut. */
const OTHER_SHORTCUT_MS = 1000
const LONGEST_DICTATION_MS = 10 * 60_000
/** The system may ask whether the app may listen. */
const OPENING_LIMIT_MS = 60_000
/** An overlay that still runs hands over its last second at once. */
const CLIP_LIMIT_MS = 10_000
/** Nobody is silent for so long with the keys held. If the service heard nothing, it may next time. */
const SURELY_SPOKEN_MS = 10_000

/** How long it stands there. What there is to do takes longer to read. */
const OUTCOME_MS: Readonly<Record<DictationOutcome, number>> = {
  pasted: 1000,
  copied: 4000,
  kept: 10_000,
  silent: 3000,
  not_transcribed: 10_000,
  refused: 8000,
  no_microphone: 8000,
  failed: 8000
}

const log = getLogger("dictation")

/** Whose dictations these are, and their way to the service. */
export interface DictationAccount {
  readonly history: DictationHistory
  /** Empty when nobody says a word. Fails with `TranscriptionFailed`. */
  readonly transcribe: (dictation: DictationToTranscribe) => Promise<string>
}

/** One for each dictation, from the press until its text is where it belongs. */
interface DictationSession {
  readonly id: string
  readonly mode: DictationMode
  readonly account: DictationAccount
  readonly startedAtMs: number
  /** Null: the text is only copied. */
  readonly place: TypingPlace | null
  startDelayMs: number | null
  /** The overlay still listens, or hands its sound over. */
  isCapturing: boolean
  /** The screen was locked meanwhile: the text would go into the field of its password. */
  isLeft: boolean
  limit?: NodeJS.Timeout
}

export interface DictationSurroundings {
  readonly app: Pick<App, "clipboard" | "findTypingPlace">
  readonly preferences: StoredPreferences
  readonly canUseBuiltInMicrophone: () => boolean
  readonly findOwnKeyboard: () => Promise<OwnKeyboard>
  readonly pasteFailedAlert: { readonly show: () => void; readonly close: () => void }
}

/** People speak instead of typing: from the press of the shortcut to the text. */
export class DictationService {
  readonly #surroundings: DictationSurroundings
  readonly #state: SubscriptionRef.SubscriptionRef<DictationState>
  readonly #sessions = new Map<string, DictationSession>()
  #account: DictationAccount | null = null
  #surfaceTimer: NodeJS.Timeout | undefined
  #giveMicrophoneBack: (() => void) | undefined
  /** Until somebody speaks again, though nobody may tell that it is unlocked. */
  #isLocked = false
  /** Texts land in the order in which they were written down. */
  #lastDelivery: Promise<unknown> = Promise.resolve()

  constructor(surroundings: DictationSurroundings) {
    this.#surroundings = surroundings
    const state = firstState(surroundings.preferences.get())
    this.#state = Effect.runSync(SubscriptionRef.make(state))
  }

  getUnsafe(): DictationSnapshot {
    return toSnapshot(this.#now)
  }

  get changes(): Stream.Stream<DictationSnapshot> {
    return Stream.map(SubscriptionRef.changes(this.#state), toSnapshot)
  }

  /** Somebody is there who may dictate, and has not switched it off. */
  isEnabledUnsafe(): boolean {
    return isEnabled(this.#now)
  }

  get enabledChanges(): Stream.Stream<boolean> {
    return Stream.changes(Stream.map(SubscriptionRef.changes(this.#state), isEnabled))
  }

  /** For menus, which also show that it is switched off. */
  get offers(): Stream.Stream<OfferedDictation | null> {
    const run = this.handle.bind(this)
    return Stream.map(SubscriptionRef.changes(this.#state), (state) =>
      isOffered(state) ? { snapshot: toSnapshot(state), isOn: state.preferences.isOn, run } : null
    )
  }

  /** What is known from outside. */
  note(known: Partial<Pick<DictationState, "isAllowed" | "isLaunched" | "shortcut">>): void {
    this.#update(known)
    if (!isOffered(this.#now)) this.#fallSilent()
  }

  /** Nothing of the one before stays in sight, and their sound stays theirs. */
  setAccount(account: DictationAccount | null): void {
    if (account === this.#account) return
    this.#fallSilent()
    this.#show({ _tag: "Idle" })
    this.#account?.history.close()
    this.#account = account
    this.#surroundings.pasteFailedAlert.close()
    this.#update({ isSignedIn: account !== null })
    this.handleHistoryChange()
  }

  handleHistoryChange(): void {
    const entries = this.#account?.history.getUnsafe() ?? []
    // What is being written down is no failure yet.
    const isPending = (id: string): boolean => {
      const session = this.#sessions.get(id)
      return session !== undefined && session.mode !== "retry"
    }
    const recent = entries.filter(({ id, text }) => text !== null || !isPending(id))
    this.#update({ recent: recent.map(toRecentDictation) })
  }

  /** `toldMs`: how long the keys were down, where that is known. */
  handleShortcut(event: "Pressed" | "Released" | "Interrupted", toldMs?: number): void {
    const { surface, pressed } = this.#now
    if (event === "Pressed") {
      if (isRecording(surface)) this.#stop()
      else {
        const session = this.#start("hold")
        if (session) this.#update({ pressed: { sessionId: session.id, atMs: Date.now() } })
      }
      return
    }
    if (!pressed) return
    this.#update({ pressed: null })
    if (!isRecording(surface) || surface.sessionId !== pressed.sessionId) return
    const heldMs = toldMs ?? Date.now() - pressed.atMs
    if (event === "Released" && heldMs >= TAP_MS) this.#stop()
    if (event === "Interrupted") {
      if (heldMs < OTHER_SHORTCUT_MS) this.#discard()
      else this.#stop()
    }
  }

  /** Who comes back finds out then what has become of their last words. */
  setLocked(isLocked: boolean): void {
    this.#isLocked = isLocked
    const { surface } = this.#now
    if (isLocked) this.leave()
    else if (hasEnded(surface)) this.#hideOutcomeLater(surface.outcome)
  }

  /** Nobody sits here any more. What they have said waits in the history. */
  leave(): void {
    for (const session of this.#sessions.values()) session.isLeft = true
    this.#update({ pressed: null })
    this.#stop()
  }

  handle(command: DictationCommand): void {
    const { preferences } = this.#surroundings
    const prefer = (choose: () => void): void => {
      choose()
      this.#update({ preferences: preferences.get() })
      if (!this.isEnabledUnsafe()) this.#fallSilent()
    }
    Match.valueTags(command, {
      Copy: ({ entryId }) => void this.#copy(entryId),
      Retry: ({ entryId }) => void this.#retry(entryId),
      ClearRecent: () => this.clearRecent(),
      Start: () => void this.#start("hands_free"),
      Stop: () => this.#stop(),
      Discard: () => this.#discard(),
      SetOn: ({ isOn }) => prefer(() => preferences.setOn(isOn)),
      SetAlwaysShowButton: ({ isShown }) => prefer(() => preferences.setAlwaysShowButton(isShown)),
      SetMicrophone: ({ microphoneId }) => prefer(() => preferences.setMicrophone(microphoneId)),
      HoldSettingsPicker: ({ isHeld }) => this.#update({ isSettingsPickerHeld: isHeld }),
      AudioInputsChanged: ({ audioInputs }) => this.#update({ audioInputs }),
      CaptureStarted: ({ sessionId }) => this.#handleCaptureStart(sessionId),
      CaptureFailed: ({ sessionId, reason }) => this.#handleCaptureFailure(sessionId, reason),
      CaptureEnded: ({ sessionId, durationMs }) => this.#takeClip(sessionId, durationMs)
    })
  }

  /** Only what people see there: what is being written down has still to reach them. */
  clearRecent(): void {
    this.#account?.history.discard(...this.#now.recent.map(({ id }) => id))
  }

  /** Settles when it is written down. */
  async saveSound({ sessionId, index, bytes }: DictatedSound): Promise<void> {
    await this.#sessions.get(sessionId)?.account.history.append(sessionId, index, bytes)
  }

  /** The overlay can't say any more: what it has heard until then counts. */
  handlePageGone(): void {
    this.#update({ isSettingsPickerHeld: false })
    for (const { id } of this.#sessions.values()) this.#takeClip(id, null)
  }

  close(): void {
    this.setAccount(null)
    clearTimeout(this.#surfaceTimer)
  }

  get #now(): DictationState {
    return SubscriptionRef.getUnsafe(this.#state)
  }

  #update(change: Partial<DictationState>): void {
    Effect.runSync(SubscriptionRef.set(this.#state, { ...this.#now, ...change }))
  }

  #start(mode: DictationMode): DictationSession | null {
    const account = this.#account
    if (!account || !this.isEnabledUnsafe() || isRecording(this.#now.surface)) return null
    const { app, canUseBuiltInMicrophone } = this.#surroundings
    const session: DictationSession = {
      id: randomUUID(),
      mode,
      account,
      startedAtMs: Date.now(),
      place: app.findTypingPlace(),
      startDelayMs: null,
      isCapturing: true,
      isLeft: false
    }
    this.#sessions.set(session.id, session)
    this.#isLocked = false
    account.history.begin(session.id)
    this.#limit(session, OPENING_LIMIT_MS, () => this.#handleCaptureFailure(session.id, "failed"))
    this.#update({ canUseBuiltInMicrophone: canUseBuiltInMicrophone() })
    this.#giveMicrophoneBack = takeMicrophone(() => this.#stop())
    this.#show({ _tag: "Recording", sessionId: session.id, startedAtMs: null })
    return session
  }

  #handleCaptureStart(sessionId: string): void {
    const session = this.#sessions.get(sessionId)
    if (!session || !isRecording(this.#now.surface) || !this.#isShown(session)) return
    const startedAtMs = Date.now()
    session.startDelayMs = startedAtMs - session.startedAtMs
    this.#limit(session, LONGEST_DICTATION_MS, () => this.#stop())
    this.#show({ _tag: "Recording", sessionId, startedAtMs })
  }

  #handleCaptureFailure(sessionId: string, reason: CaptureFailure): void {
    const session = this.#sessions.get(sessionId)
    if (!session?.isCapturing) return
    log.warn("Nobody can be heard", { reason })
    session.account.history.discard(sessionId)
    this.#end(session, reason)
  }

  #stop(): void {
    const { surface } = this.#now
    const session = isRecording(surface) ? this.#sessions.get(surface.sessionId) : null
    if (!session) return
    this.#show({ _tag: "Transcribing", sessionId: session.id, awaitsClip: true })
    this.#limit(session, CLIP_LIMIT_MS, () => this.#takeClip(session.id, null))
  }

  /** Of a retry, the sound stays where it was. */
  #discard(): void {
    const { surface } = this.#now
    const session = isBusy(surface) ? this.#sessions.get(surface.sessionId) : null
    if (!session) return
    this.#forget(session)
    if (session.mode !== "retry") session.account.history.discard(session.id)
    this.#show({ _tag: "Idle" })
  }

  /** Nobody is listened to any more. What has been said stays in the history. */
  #fallSilent(): void {
    for (const session of this.#sessions.values()) {
      if (!session.isCapturing) continue
      this.#forget(session)
      session.account.history.end(session.id, null)
    }
    if (!hasEnded(this.#now.surface)) this.#show({ _tag: "Idle" })
  }

  #takeClip(sessionId: string, durationMs: number | null): void {
    const session = this.#sessions.get(sessionId)
    if (!session?.isCapturing) return
    session.isCapturing = false
    clearTimeout(session.limit)
    session.account.history.end(sessionId, durationMs)
    void this.#finish(session)
  }

  async #retry(entryId: string): Promise<void> {
    const account = this.#account
    if (!account || isBusy(this.#now.surface)) return
    const clip = await this.#readClip(account, entryId)
    if (!clip || account !== this.#account || isBusy(this.#now.surface)) return
    const session: DictationSession = {
      id: entryId,
      mode: "retry",
      account,
      startedAtMs: Date.now(),
      place: null,
      startDelayMs: null,
      isCapturing: false,
      isLeft: false
    }
    this.#sessions.set(entryId, session)
    this.#show({ _tag: "Transcribing", sessionId: entryId, awaitsClip: false })
    await this.#transcribe(session, clip)
  }

  async #finish(session: DictationSession): Promise<void> {
    const { id, account } = session
    const clip = await this.#readClip(account, id)
    if (!clip) {
      this.#end(session, "silent")
      return
    }
    if (this.#isShown(session)) {
      this.#show({ _tag: "Transcribing", sessionId: id, awaitsClip: false })
    }
    await this.#transcribe(session, clip)
  }

  async #readClip({ history }: DictationAccount, entryId: string): Promise<DictatedClip | null> {
    try {
      return await history.resume(entryId)
    } catch (error) {
      if (!(error instanceof RetryUnavailable)) throw error
      const { reason } = error
      log.warn("Dictation retry unavailable", { reason })
      if (reason === "audio_missing") history.discard(entryId)
      return null
    }
  }

  async #transcribe(session: DictationSession, clip: DictatedClip): Promise<void> {
    const { id, mode, account, startDelayMs } = session
    let text: string
    try {
      text = await account.transcribe({ id, mode, startDelayMs, ...clip })
    } catch (error) {
      log.warn("A dictation could not be transcribed, and is kept", { error })
      this.#end(session, "not_transcribed")
      return
    }
    if (this.#sessions.get(id) !== session) return
    if (text) {
      void account.history.keepText(id, text)
      this.#end(session, await this.#deliverInTurn(session, text))
    } else if (clip.durationMs >= SURELY_SPOKEN_MS) this.#end(session, "not_transcribed")
    else {
      account.history.discard(id)
      this.#end(session, "silent")
    }
  }

  #deliverInTurn(session: DictationSession, text: string): Promise<DictationOutcome> {
    const delivery = this.#lastDelivery.then(() => this.#deliver(session, text))
    this.#lastDelivery = delivery
    return delivery
  }

  async #deliver(
    { account, place, isLeft }: DictationSession,
    text: string
  ): Promise<"pasted" | "copied" | "kept"> {
    const { app, findOwnKeyboard, pasteFailedAlert } = this.#surroundings
    // Whoever sits here now is somebody else.
    if (isLeft || account !== this.#account) return "kept"
    try {
      if (!place) {
        await app.clipboard.write({ text })
        return "copied"
      }
      const keyboard = await findOwnKeyboard()
      if (keyboard === "nowhere") return "kept"
      const outcome = await place.paste(addSpaces(text, keyboard), {
        isInTerminal: keyboard?.isInTerminal === true
      })
      if (outcome === "copied") pasteFailedAlert.show()
      return outcome === "elsewhere" ? "kept" : outcome
    } catch (error) {
      log.error("A dictated text could not be handed over", { error })
      return "kept"
    }
  }

  async #copy(entryId: string): Promise<void> {
    const entry = this.#now.recent.find(({ id }) => id === entryId)
    if (!entry || !isTranscribed(entry)) return
    try {
      await this.#surroundings.app.clipboard.write({ text: entry.text })
      if (this.#isShown(entry)) this.#showOutcome(entryId, "copied")
    } catch (error) {
      log.error("A dictated text could not be copied", { error })
    }
  }

  #isShown({ id }: { readonly id: string }): boolean {
    const { surface } = this.#now
    return "sessionId" in surface && surface.sessionId === id
  }

  #end(session: DictationSession, outcome: DictationOutcome): void {
    const isShown = this.#isShown(session)
    this.#forget(session)
    if (isShown) this.#showOutcome(session.id, outcome)
  }

  #showOutcome(sessionId: string, outcome: DictationOutcome): void {
    this.#show({ _tag: "Ended", sessionId, outcome })
    if (!this.#isLocked) this.#hideOutcomeLater(outcome)
  }

  #hideOutcomeLater(outcome: DictationOutcome): void {
    clearTimeout(this.#surfaceTimer)
    this.#surfaceTimer = setTimeout(() => this.#show({ _tag: "Idle" }), OUTCOME_MS[outcome])
  }

  #forget(session: DictationSession): void {
    clearTimeout(session.limit)
    if (this.#sessions.get(session.id) === session) this.#sessions.delete(session.id)
    this.handleHistoryChange()
  }

  #show(surface: DictationSurface): void {
    clearTimeout(this.#surfaceTimer)
    if (isRecording(surface)) this.#update({ surface })
    else {
      this.#giveMicrophoneBack?.()
      // Nothing that follows has the button that closes it, or has to stay in sight for it.
      this.#update({ surface, isSettingsPickerHeld: false })
    }
  }

  #limit(session: DictationSession, limitMs: number, act: () => void): void {
    clearTimeout(session.limit)
    session.limit = setTimeout(act, limitMs)
  }
}

/** At the end of a text, the next sentence goes on from there. */
function addSpaces(text: string, place: TextAtCaret | null): string {
  const spaceBefore = needsSpaceBetween(place?.before ?? "", text) ? " " : ""
  const spaceAfter = needsSpaceBetween(text, place?.after || "A") ? " " : ""
  return `${spaceBefore}${text}${spaceAfter}`
}
