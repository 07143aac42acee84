/*
 * Draws one terminal with xterm and ties its screen, keys, mouse and clipboard to the shell behind
 * the client. After construction, start() opens the emulator in a host that is already in the
 * page, registers the listeners and calls join(), which can run again after a failure. Input
 * leaves through one shared writer, and output comes back through joinShell. The panel is fetched
 * through a function at each use, so showIn() can hand the same view to another element. dispose()
 * ends the view for good.
 */
import { UnicodeGraphemesAddon } from "@xterm/addon-unicode-graphemes"
import { Terminal } from "@xterm/xterm"
import {
  TerminalError,
  type ModuleSettings,
  type PrefillRejection,
  type terminalModule,
  type TerminalReplay
} from "#shared/desktop/modules/index.ts"
import "@xterm/xterm/css/xterm.css"
import { onThemeChange } from "../../../base/design-system/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { copyText, registerCopyCommand } from "../clipboard/copy.ts"
import { pasteSystemClipboard } from "../clipboard/pasteSystemClipboard.ts"
import { pasteText } from "../clipboard/pasteText.ts"
import { registerContextMenu } from "../clipboard/registerContextMenu.ts"
import { registerImagePaste, registerTextPaste } from "../clipboard/registerPaste.ts"
import { bindToFocus } from "../keys/bindToFocus.ts"
import { registerKeymap, type KeymapHandlers } from "../keys/registerKeymap.ts"
import { readUserKeybindings, type TerminalKeybinding } from "../keys/TerminalKeybinding.ts"
import { registerLinkClick } from "../links/registerLinkClick.ts"
import { showLinks } from "../links/showLinks.ts"
import { drawWithGraphicsCard } from "../look/drawWithGraphicsCard.ts"
import { terminalTheme } from "../look/terminalTheme.ts"
import { registerSelection } from "../selection/registerSelection.ts"
import { TerminalSelection } from "../selection/TerminalSelection.ts"
import { createInputWriter } from "./createInputWriter.ts"
import { createTerminalResizeQueue, type TerminalSize } from "./createTerminalResizeQueue.ts"
import { fitTerminalToHost } from "./fitTerminalToHost.ts"
import { joinShell } from "./joinShell.ts"
import type { TerminalClient } from "./TerminalClient.ts"
import type { TerminalPanel } from "./TerminalPanel.ts"

export type TerminalSettings = ModuleSettings<typeof terminalModule>

/** The screen of one terminal. It outlives the elements that show it, with all that was scrolled away. */
export class TerminalView {
  readonly host = document.createElement("div")
  readonly client: TerminalClient
  readonly selection: TerminalSelection
  /** Elements that show the view now. */
  activeMounts = 0
  /** Runs while nobody shows the view. */
  disposeTimer: ReturnType<typeof setTimeout> | undefined
  /** The user has not seen it yet. */
  pendingPrefillRejection: PrefillRejection | null = null
  /** Its rejection is nobody's any more. */
  interrupted = false
  /**
   * Set when the shell ends, even while nobody shows the view. attachTerminalView then builds a
   * new view instead of showing this one again.
   */
  hasExited = false
  /** Programs choose their colours for a dark screen, so the emulator mends what could not be read. */
  readonly #emulator = new Terminal({ allowProposedApi: true, minimumContrastRatio: 4.5 })
  readonly #writeInput: (data: string) => Promise<void>
  /**
   * Key events that belong to the app: the keymap handlers add them, and the emulator's key
   * handler looks them up. The set is weak, so it keeps no event alive.
   */
  readonly #passedOn = new WeakSet<KeyboardEvent>()
  #settings: TerminalSettings
  #userKeybindings: readonly TerminalKeybinding[] = []
  /** As it is now: the tab's texts and input change. */
  #panel: () => TerminalPanel
  /** Once there is a shell to tell. */
  #sizes: ReturnType<typeof createTerminalResizeQueue> | null = null
  /**
   * Never goes back to false. start() looks at it after waiting for the font and join() before
   * connecting, since disposal can come in between.
   */
  #isDisposed = false
  /**
   * Set by the first input that joinShell passes on, and kept when the view joins again.
   */
  #wasUsed = false
  /**
   * Parts the present connection from the emulator; does nothing before the first join.
   */
  #part = (): void => {}
  #stops: readonly (() => void)[] = []

  constructor(client: TerminalClient, settings: TerminalSettings, panel: () => TerminalPanel) {
    this.client = client
    this.#settings = settings
    this.#panel = panel
    this.selection = new TerminalSelection(this.#emulator)
    this.#writeInput = createInputWriter(client)
    this.host.className =
      "size-full overflow-clip px-3 py-2 font-mono [font-variant-ligatures:none]"
    // The keys of the app's menu are the shell's here.
    this.host.setAttribute("data-desktop-shell-unpressed", "")
  }

  /** Begins to draw, once the host is in the page, and then joins the shell. */
  async start(): Promise<void> {
    const emulator = this.#emulator
    // The emulator takes its font as an option, so the family is read from the host's computed
    // style, which needs the host to be in the page.
    const { fontFamily } = getComputedStyle(this.host)
    emulator.options.fontFamily = fontFamily
    // The cells are measured once, with the letters of that moment.
    await document.fonts.load(`13px ${fontFamily}`).catch(() => {})
    // dispose() may have run during the wait. Going on would register listeners after #stops was
    // already worked through, and nothing would remove them.
    if (this.#isDisposed) return
    emulator.loadAddon(new UnicodeGraphemesAddon())
    emulator.open(this.host)
    emulator.textarea?.setAttribute("aria-label", this.#panel().inputLabel)
    // Settings that came before open() could not reach the screen. This call also fits the grid,
    // so join() reads a size that suits the host.
    this.applySettings(this.#settings)
    showLinks(emulator, (target) => this.#panel().onLinkHover(target))
    // A false answer makes the emulator skip the event, so a shortcut of the app is not typed into
    // the shell as well.
    emulator.attachCustomKeyEventHandler((event) => !this.#passedOn.has(event))
    // Stored before the next wait, so that a dispose() during it finds the listeners.
    this.#stops = [...this.#takeMouse(), ...this.#takeClipboard(), this.#takeKeys(), this.#follow()]
    await drawWithGraphicsCard(emulator).catch((error: unknown) =>
      logFailure("A terminal is drawn without the graphics card", error)
    )
    this.join()
  }

  /** Also tries again after a failure. */
  join(): void {
    // The old connection goes first; with two of them, the same output would be drawn twice and
    // typing sent twice.
    this.#part()
    if (this.#isDisposed) return
    // Taken once and used both to open the shell and as the first size of the queue. The grid may
    // change while the shell opens.
    const size: TerminalSize = { cols: this.#emulator.cols, rows: this.#emulator.rows }
    // Resizes are dropped from here until the shell has joined; onJoined makes up for them.
    this.#sizes = null
    this.#part = joinShell(this.#emulator, this.client, {
      open: () => this.#open(size),
      writeInput: (data) => {
        this.#wasUsed = true
        this.selection.clear()
        return this.#writeInput(data)
      },
      onJoined: (replay) => {
        const resize = (cols: number, rows: number) => this.client.resize(cols, rows)
        this.#sizes = createTerminalResizeQueue({ initialSize: size, resize })
        // Sends the size of now. Opened with 80x24 and grown to 100x30 meanwhile, the shell hears
        // 100x30; if nothing changed, the queue skips it. joinShell also calls onJoined after a
        // lost connection, which gets a new queue and the same catching up.
        void this.#sizes.enqueue(this.#emulator)
        if (replay.prefillRejected) this.#reject(replay.prefillRejected)
        this.#panel().onJoined(replay)
      },
      onFailed: (error) => this.#panel().onFailed(error),
      onExit: () => {
        // Recorded before the check for mounts: a hidden view tells no panel, but must still not
        // be shown again.
        this.hasExited = true
        if (this.activeMounts > 0) this.#panel().onExit(this.#wasUsed)
      }
    })
  }

  /** Another element shows the view. */
  showIn(panel: () => TerminalPanel): void {
    this.#panel = panel
    // Taken out before it is delivered, so a rejection that came while the view was hidden is told
    // once, and to the new panel.
    const unseen = this.pendingPrefillRejection
    this.pendingPrefillRejection = null
    if (unseen) panel().onPrefillRejected(unseen)
  }

  applySettings(settings: TerminalSettings): void {
    this.#settings = settings
    this.#userKeybindings = readUserKeybindings(settings["keybindings"])
    const { options, element } = this.#emulator
    // The emulator has no element before open(). The settings and keybindings are stored by now,
    // and start() calls this again for the rest.
    if (!element) return
    options.fontSize = settings.fontSize
    options.scrollback = settings.scrollback
    const theme = terminalTheme(this.host, settings.theme)
    options.theme = theme
    const { background = "", selectionBackground = "var(--border-focus)" } = theme
    this.host.style.background = background
    this.host.style.setProperty("--terminal-selection", selectionBackground)
    // A new font size changes how many cells fit although the host keeps its size, so the
    // ResizeObserver alone would not notice.
    fitTerminalToHost(this.#emulator, this.host)
  }

  focus(): void {
    this.#emulator.focus()
  }

  clear(): void {
    this.selection.clear()
    this.#emulator.clear()
  }

  readonly copy = (): void => {
    const { text } = this.selection
    // Without a selection the clipboard keeps what it has.
    if (text !== "") void copyText(this.#emulator.textarea, text)
  }

  readonly paste = (): void =>
    void pasteSystemClipboard({ paste: this.#pasteText }, this.client, this.#writeInput)

  async dispose(): Promise<void> {
    // Comes first, so that a start() that is still waiting stops. Parting before the emulator goes
    // keeps late output from reporting an exit.
    this.#isDisposed = true
    this.#part()
    for (const stop of this.#stops) stop()
    this.#emulator.dispose()
    this.host.remove()
  }

  async #open(size: TerminalSize): Promise<TerminalReplay> {
    // Read at each opening rather than kept, since the tab's input can change between two joins.
    const request = this.#panel().request()
    try {
      return await this.client.open(size, request)
    } catch (error) {
      const wasClosed = error instanceof TerminalError && error.code === "not_running"
      // Only a closed terminal whose tab is on show is opened again, with `again` set, and only
      // once. Other errors, a hidden view and a second refusal reach the caller as rejections.
      if (!wasClosed || this.activeMounts === 0) throw error
      return this.client.open(size, { ...request, again: true })
    }
  }

  readonly #pasteText = (text: string): void =>
    pasteText(this.#emulator, text, (lines, goOn) => this.#panel().askToRunLines(lines, goOn))

  #takeMouse(): readonly (() => void)[] {
    const { host, selection } = this
    const emulator = this.#emulator
    return [
      registerSelection(host, emulator, { selection, onSelected: this.#offerForMiddleButton }),
      registerLinkClick(host, emulator, (url) => this.#panel().openUri(url)),
      registerContextMenu(host, {
        open: (at) => this.#panel().openMenu(at),
        // A plain right click counts as the program's while it tracks the mouse; with Shift held
        // it does not.
        isTaken: ({ button, shiftKey }) =>
          button === 2 && !shiftKey && emulator.modes.mouseTrackingMode !== "none"
      })
    ]
  }

  /** On Linux the middle button pastes what is selected somewhere, and only real inputs count. */
  readonly #offerForMiddleButton = (text: string): void => {
    const { textarea } = this.#emulator
    if (this.client.platform !== "linux" || !textarea) return
    textarea.value = text
    textarea.select()
    // The offered text stays until the selection next changes. The listener removes itself then,
    // so each offer is emptied once.
    const stop = this.selection.subscribe(() => {
      stop()
      textarea.value = ""
    })
  }

  #takeClipboard(): readonly (() => void)[] {
    const { host, client } = this
    return [
      registerImagePaste(host, client, this.#writeInput, this.#pasteText),
      registerTextPaste(host, this.#pasteText),
      registerCopyCommand(host, () => this.selection.text)
    ]
  }

  /** Only the terminal with the focus hears the keys of the page. */
  #takeKeys(): () => void {
    const { host, client } = this
    const handlers: KeymapHandlers = {
      keybindings: () => this.#userKeybindings,
      // The panel decides whether a shortcut is the app's. The event is remembered here because
      // the emulator asks about the same object in its own handler.
      markShortcutPassThrough: (event) => {
        const isOfApp = this.#panel().markShortcutPassThrough(event)
        if (isOfApp) this.#passedOn.add(event)
        return isOfApp
      },
      runApplicationCommand: (commandId) => this.#panel().runApplicationCommand(commandId),
      send: (text) => void this.#writeInput(text),
      run: (command) => this.#panel().run(command),
      copy: this.copy,
      paste: this.paste
    }
    let stopKeymap: (() => void) | null = null
    const update = (): void => {
      const isFocused = host.contains(document.activeElement)
      // Runs on each change of focus. The `??=` keeps a single registration when focus moves
      // within the host, and setting null on leaving lets the next focus register again.
      if (isFocused) stopKeymap ??= registerKeymap(host, client.platform, handlers)
      else {
        stopKeymap?.()
        stopKeymap = null
      }
    }
    const stopFocus = bindToFocus(host, update)
    // The host may already have the focus, in which case no change would come to register the
    // keys.
    update()
    return () => {
      stopFocus()
      stopKeymap?.()
    }
  }

  /** Follows what changes around the terminal. */
  #follow(): () => void {
    const fit = new ResizeObserver(() => fitTerminalToHost(this.#emulator, this.host))
    fit.observe(this.host)
    // Before the shell has joined there is no queue, and the size is left for onJoined to send.
    const sizes = this.#emulator.onResize((size) => void this.#sizes?.enqueue(size))
    // The colours are worked out from the host and the theme, so the same settings give other
    // colours after a change.
    const stopTheme = onThemeChange(() => this.applySettings(this.#settings))
    const stopRejections = this.client.onPrefillRejected((rejection) => this.#reject(rejection))
    return () => {
      fit.disconnect()
      sizes.dispose()
      stopTheme()
      stopRejections()
    }
  }

  #reject(rejection: PrefillRejection): void {
    // A hidden view keeps the latest rejection for showIn(). If the view is disposed of first,
    // releaseTerminalView keeps it for the next view of that tab.
    if (this.activeMounts > 0) this.#panel().onPrefillRejected(rejection)
    else this.pendingPrefillRejection = rejection
  }
}
