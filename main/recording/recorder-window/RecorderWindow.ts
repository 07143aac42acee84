/*
 * Keeps one small window in step with a recording: what it shows, how large it is, where it stands
 * and when it may vanish. Callers set a state or a prompt, which is remembered, sent to the page
 * and turned into bounds by the placement functions before the window is shown. The remembered
 * state also restores a page that reloads, and decides which clicks still count and whether the
 * window may hide. In the other direction, channel messages pass only from this window's own page
 * and reach subscribers as events. `close` ends the subscriptions before it closes the window.
 */
import { EventEmitter } from "node:events"
import type { App, ChannelEvent, Point, Rectangle } from "#desktop-shell"
import { RecordingChannels } from "#shared/desktop/recording/channels.ts"
import {
  recorderActions,
  type PillLevels,
  type RecorderAction
} from "#shared/desktop/recording/recorderAPI.ts"
import type { PillState, PromptContext } from "#shared/desktop/recording/states.ts"
import { WindowControlChannels, WindowDragReports } from "#shared/desktop/shell/channels.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { SettingsStore } from "../../base/settings/index.ts"
import { getLogger, trackUnsafe } from "../../base/telemetry/index.ts"
import { handleWindowDragReport, isPoint, SmallWindow } from "../../desktop/shell/index.ts"
import { getAudioLevels, type RecorderWindowLink } from "../sound-capture/index.ts"
import {
  getPillBounds,
  getRecorderWindowWidth,
  getRedesignWindowBounds,
  isCard,
  WINDOW
} from "./placement.ts"

const log = getLogger("recorder-window")

/**
 * The delay handed to `setSettingDebounced`, since one drag can report many positions.
 */
const SAVE_POSITION_MS = 500
const IS_REDESIGN_KEY = "recorderIsNub"

/** What the page's sound comes on. */
const captureChannels = [
  RecordingChannels.MIC_CHUNK,
  RecordingChannels.SYSTEM_CHUNK,
  RecordingChannels.MIC_STREAM_STARTED,
  RecordingChannels.MICROPHONES,
  RecordingChannels.CAPTURE_READY,
  RecordingChannels.SYSTEM_CAPTURE_ERROR
]

/** The page says there why it hears nothing. */
const CONSOLE_LOG_METHODS = {
  verbose: "debug",
  info: "info",
  warning: "warn",
  error: "error"
} as const

/** Nothing is recorded in these. In all others people have to see that the app listens. */
const hideableStates: ReadonlySet<PillState> = new Set([
  "prompt",
  "success",
  "audio_missing",
  "max_duration_reached",
  "rate_limited",
  "error"
])

/** A click can arrive after what was clicked has gone. */
const askedBy: Readonly<Partial<Record<RecorderAction, PillState>>> = {
  start: "prompt",
  dismiss: "prompt",
  prompt_timeout: "prompt",
  menu: "prompt",
  mute_app: "prompt",
  timeout: "auto_end_confirmation"
}

export interface RecorderWindowOptions {
  readonly app: Pick<
    App,
    "channels" | "cursorPosition" | "displayNearest" | "displays" | "off" | "on" | "openWindow"
  >
  readonly settings: Pick<SettingsStore, "getSetting" | "setSetting" | "setSettingDebounced">
  /** Opens only then. */
  readonly after?: Promise<unknown>
}

/**
 * `reloaded` comes right after `loaded` when a page loads again. `action` never carries `close` or
 * `menu`, which the class deals with itself.
 */
interface RecorderWindowEvents {
  action: [action: RecorderAction, calendarEventId: string | null]
  message: [channel: string, payload: unknown]
  reloaded: []
  loaded: []
}

/** The small window that says that the app listens, and offers to. */
export class RecorderWindow implements RecorderWindowLink {
  readonly #options: RecorderWindowOptions
  readonly #window: SmallWindow
  readonly #events = new EventEmitter<RecorderWindowEvents>()
  readonly #stops: readonly (() => void)[]
  readonly #lookListeners = new Listeners()
  /**
   * Null while nothing is to be seen, and for a moment in `showPrompt`. A reveal that waits for
   * the cursor reads it again afterwards, so clearing it cancels that reveal.
   */
  #shownState: PillState | null = null
  /**
   * Belongs to the state `prompt` alone: `showPillState` clears it for any other.
   */
  #shownPromptContext: PromptContext | null = null
  #isPromptMenuOpen = false
  #durationSeconds = 0
  /**
   * Where the window goes without a usable saved position. It starts as the area nearest to 0, 0,
   * and a reveal from hidden replaces it once the cursor is known.
   */
  #workArea: Rectangle
  /**
   * True from a drag report until the next resize, so that moves made by `setBounds` are not saved
   * as the user's choice.
   */
  #isHeld = false

  /** Opens it hidden, so that it is there at the first key press. */
  constructor(options: RecorderWindowOptions) {
    const { app, after } = options
    this.#options = options
    this.#workArea = app.displayNearest({ x: 0, y: 0 }).workArea
    this.#window = new SmallWindow({
      app,
      page: "recorder",
      title: "Recording",
      bridge: "recorder",
      size: { width: WINDOW.WIDTH, height: WINDOW.HEIGHT },
      ...(after && { after })
    })
    // The page gets its state back before anyone hears `loaded` or `reloaded`, so what listeners
    // send then comes after it.
    this.#window.on("loaded", (isAgain) => {
      if (isAgain) log.info("Recorder page reloaded", { state: this.#shownState })
      else log.info("Recorder page loaded successfully")
      this.#restoreReloadedPage()
      this.#events.emit("loaded")
      if (isAgain) this.#events.emit("reloaded")
    })
    this.#window.on("console", ({ level, message, sourceId, lineNumber }) =>
      log[CONSOLE_LOG_METHODS[level]](`[Recorder Console] ${message} (${sourceId}:${lineNumber})`)
    )
    this.#window.on("moved", ({ x, y }) => this.#stageRecordingWindowPosition({ x, y }))
    // Kept in a constant because `off` needs the same function that `on` was given.
    const followDisplays = (): void => this.#followDisplays()
    app.on("displays-changed", followDisplays)
    this.#stops = [
      () => void app.off("displays-changed", followDisplays),
      this.#hear(RecordingChannels.ACTION, (action, id) =>
        this.#handleAction(action, typeof id === "string" ? id : null)
      ),
      this.#hear(WindowControlChannels.WINDOW_DRAG, (report, cursor) =>
        this.#handleDrag(report, cursor)
      ),
      ...captureChannels.map((channel) =>
        this.#hear(channel, (payload) => this.#events.emit("message", channel, payload))
      )
    ]
  }

  showPillState(state: PillState): void {
    const before = this.#shownState
    this.#shownState = state
    if (state !== "prompt") this.#shownPromptContext = null
    // A new recording counts from zero. Other states keep the last duration, for a page that
    // reloads.
    if (state === "starting") this.#durationSeconds = 0
    // Repeating a visible state sends nothing. A hidden window goes on, since it still has to be
    // revealed.
    if (before === state && this.#window.isVisible) return
    this.closePromptMenu()
    this.sendToRecordingWindow(RecordingChannels.STATE_CHANGE, state)
    void this.#revealRecordingWindow()
  }

  showDuration(seconds: number): void {
    this.#durationSeconds = seconds
    this.sendToRecordingWindow(RecordingChannels.DURATION_UPDATE, seconds)
  }

  /** Without `system` the others can't be heard. */
  showLevels(mic: Uint8Array | null, system: Uint8Array | null): void {
    // A missing `mic` still goes through `getAudioLevels`, while a missing `system` stays null,
    // which the page can tell from silence.
    const levels: PillLevels = {
      mic: getAudioLevels(mic),
      system: system && getAudioLevels(system)
    }
    this.sendToRecordingWindow(RecordingChannels.AUDIO_LEVELS, levels)
  }

  /** False where it shows a recording, also one of which the last words are still to come. */
  showPrompt(context: PromptContext): boolean {
    // A visible `success` gives way to the prompt, a visible `recording` does not.
    if (this.#window.isVisible && !this.#isHideable()) return false
    this.#shownPromptContext = context
    // Without this, a second prompt in a row would count as a repeated state, and `showPillState`
    // would return before it resized for the new context.
    this.#shownState = null
    // Sent ahead of the state, so that the page knows what to ask when it hears `prompt`.
    this.sendToRecordingWindow(RecordingChannels.PROMPT_CONTEXT, context)
    this.showPillState("prompt")
    if (context.offersMeetingChoices && !this.isRedesign) {
      trackUnsafe("meeting.meeting_choices.rendered", { trigger: context.trigger })
    }
    return true
  }

  /** Does nothing while something is recorded: then people have to see it. */
  concealRecordingWindow(): void {
    if (!this.#isHideable()) return
    this.closePromptMenu()
    this.#shownState = null
    this.#shownPromptContext = null
    this.#window.hide()
  }

  closePromptMenu(): void {
    if (this.#isPromptMenuOpen) this.#setPromptMenuOpen(false)
  }

  /** Whether it is a small nub with cards, in place of the pill. */
  get isRedesign(): boolean {
    return this.#options.settings.getSetting(IS_REDESIGN_KEY) === true
  }

  setRedesign(isRedesign: boolean): void {
    if (this.isRedesign === isRedesign) return
    this.#options.settings.setSetting(IS_REDESIGN_KEY, isRedesign)
    this.sendToRecordingWindow(RecordingChannels.REDESIGN_CHANGE, isRedesign)
    // It is visible already, so this only applies the size and saved position of the other look,
    // without asking for the cursor.
    if (this.#window.isVisible) void this.#revealRecordingWindow()
    this.#lookListeners.tell()
  }

  /** Tells of each change of `isRedesign`. Returns how to end it. */
  followRedesign(listener: () => void): () => void {
    return this.#lookListeners.subscribe(listener)
  }

  /** What people choose there. It closes itself. */
  onAction(listener: (action: RecorderAction, calendarEventId: string | null) => void): () => void {
    this.#events.on("action", listener)
    return () => void this.#events.off("action", listener)
  }

  isThere(): boolean {
    return this.#window.isLoaded
  }

  whenLoaded(): Promise<void> {
    return this.isThere()
      ? Promise.resolve()
      : new Promise((resolve) => this.#events.once("loaded", resolve))
  }

  sendToRecordingWindow(channel: string, payload?: unknown): void {
    this.#window.send(channel, payload)
  }

  onMessage(listener: (channel: string, payload: unknown) => void): () => void {
    this.#events.on("message", listener)
    return () => void this.#events.off("message", listener)
  }

  onReloaded(listener: () => void): () => void {
    this.#events.on("reloaded", listener)
    return () => void this.#events.off("reloaded", listener)
  }

  focusRecordingWindowForCaptureStart(): () => void {
    log.info("Temporarily focusing recorder window for system capture")
    this.#window.window?.focus()
    return () => {
      // Only a window that goes gives the keyboard back to another program.
      this.#window.window?.hide()
      // `SmallWindow` decides this, not the native window hidden just above. Without it, a
      // recording in progress would stay out of sight.
      if (this.#window.isVisible) this.#window.show()
      log.info("Restored recorder window focus behavior")
    }
  }

  close(): void {
    this.#stops.forEach((stop) => stop())
    this.#window.close()
  }

  #isHideable(): boolean {
    return this.#shownState === null || hideableStates.has(this.#shownState)
  }

  #hear(channel: string, listener: (...args: unknown[]) => void): () => void {
    // What another page sends on the same channel is dropped here, before a listener sees it.
    return this.#options.app.channels.on(channel, (event: ChannelEvent, ...args) => {
      if (this.#window.isFromPage(event)) listener(...args)
    })
  }

  /**
   * Runs at the first load too, so a state set before the page was there still reaches it. The
   * look is sent in any case, the rest only when there is a state, with the context ahead of it as
   * in `showPrompt`.
   */
  #restoreReloadedPage(): void {
    this.closePromptMenu()
    this.sendToRecordingWindow(RecordingChannels.REDESIGN_CHANGE, this.isRedesign)
    if (!this.#shownState) return
    this.sendToRecordingWindow(RecordingChannels.PROMPT_CONTEXT, this.#shownPromptContext)
    this.sendToRecordingWindow(RecordingChannels.STATE_CHANGE, this.#shownState)
    this.sendToRecordingWindow(RecordingChannels.DURATION_UPDATE, this.#durationSeconds)
  }

  async #revealRecordingWindow(): Promise<void> {
    // Only a hidden window looks for the cursor. A visible one stays on its display while states
    // change, wherever the cursor has gone.
    if (!this.#window.isVisible) {
      const cursor = await this.#options.app.cursorPosition()
      if (cursor) this.#workArea = this.#options.app.displayNearest(cursor).workArea
      // It may have been concealed during the wait, and must not come up after that.
      if (!this.#shownState) return
    }
    this.#resizeForState(this.#shownState)
    this.#window.show()
  }

  /** The one that it stands on may have gone, and then nobody could end the recording there. */
  #followDisplays(): void {
    this.#workArea = this.#options.app.displayNearest(this.#workArea).workArea
    if (this.#window.isVisible) this.#resizeForState(this.#shownState)
  }

  #resizeForState(state: PillState | null): void {
    if (!state) return
    const { app } = this.#options
    const getBounds = this.isRedesign ? getRedesignWindowBounds : getPillBounds
    const place = {
      displays: app.displays,
      // Wrapped, so that the method keeps `app` as its `this`.
      displayNearest: (near: Point | Rectangle) => app.displayNearest(near),
      workArea: this.#workArea,
      savedPosition: this.#readPosition()
    }
    const bounds = getBounds(state, this.#shownPromptContext, place, this.#isPromptMenuOpen)
    // Cleared before the bounds change, so that a `moved` that follows from it is not taken for a
    // drag.
    this.#isHeld = false
    this.#window.setBounds(bounds)
  }

  #handleAction(action: unknown, calendarEventId: string | null): void {
    if (!isRecorderAction(action)) return
    const asked = askedBy[action]
    // A late `dismiss` is dropped once the state is `success`. Actions without an entry, such as
    // `stop`, pass in any state.
    if (asked && asked !== this.#shownState) return
    if (action === "close") this.concealRecordingWindow()
    else if (action === "menu") this.#setPromptMenuOpen(!this.#isPromptMenuOpen)
    else this.#events.emit("action", action, calendarEventId)
  }

  #setPromptMenuOpen(isOpen: boolean): void {
    // Set before the resize, which reads it for the height: for a mic prompt with two choices the
    // pill's card grows from 96 to 96 + 2 × 32 = 160. The page hears of it last, when the room has
    // been asked for.
    this.#isPromptMenuOpen = isOpen
    if (this.#shownPromptContext?.offersMeetingChoices) this.#resizeForState(this.#shownState)
    this.sendToRecordingWindow(RecordingChannels.PROMPT_MENU_CHANGE, isOpen)
  }

  #handleDrag(report: unknown, cursor: unknown): void {
    const window = this.#window.window
    // A double click would fill the screen with it.
    if (!window || !isPoint(cursor) || report === WindowDragReports.DOUBLE_CLICK) return
    // Set before the report is acted on, so that the moves it causes already count as the user's.
    this.#isHeld = true
    handleWindowDragReport(this.#options.app, window, report, cursor)
  }

  #stageRecordingWindowPosition({ x, y }: Point): void {
    const state = this.#shownState
    if (!state || !this.#isPositionWorthSaving(state)) return
    // The pill's position is saved as if it were 340 wide, whatever the state. While recording it
    // is 360 wide, so x 490 is saved as 500, and `getPillBounds` takes the 10 off again. Without
    // this the pill would creep sideways from one recording to the next.
    const centred = this.isRedesign
      ? x
      : x + Math.round((getRecorderWindowWidth(state, null) - WINDOW.WIDTH) / 2)
    this.#options.settings.setSettingDebounced(
      this.#positionKey,
      { x: centred, y },
      SAVE_POSITION_MS
    )
  }

  /** Only where somebody has put it, and not where the window manager or the next state has. */
  #isPositionWorthSaving(state: PillState): boolean {
    // A card that is dragged is not remembered either: the next resize goes back to the saved
    // position.
    return this.#isHeld && !isCard(state)
  }

  #readPosition(): Point | null {
    // Anything stored that is not a point counts as no position, and the default place is used.
    const position = this.#options.settings.getSetting(this.#positionKey)
    return isPoint(position) ? position : null
  }

  /**
   * Each look has its own key because the two count `x` differently: the nub's includes the 300 of
   * room for its words, the pill's belongs to a width of 340.
   */
  get #positionKey(): string {
    return this.isRedesign ? "recorderNubPosition" : "recorderPillPosition"
  }
}

/**
 * The page's message arrives as `unknown`. The cast only lets `includes` accept such a value; the
 * check itself happens at run time.
 */
const isRecorderAction = (action: unknown): action is RecorderAction =>
  (recorderActions as readonly unknown[]).includes(action)
