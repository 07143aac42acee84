/*
 * Keeps one app window in step with three parties: the app that commands it, the browser window
 * that shows its page, and the X server where there is one. Commands go out without waiting, and
 * the state is mostly learned afterwards: a look asks the browser, `#recognize` adds what the X
 * server knows, and `#see` stores the result and tells the app. Wishes made before the browser
 * window exists are kept in fields, and `#arrange` carries them out once it does. The same path
 * serves a window that returns after a crash, so these fields must hold enough to rebuild it.
 */
import type { Displays } from "../displays/Displays.ts"
import { Emitter, PreventableEvent } from "../Emitter.ts"
import type { AppWindow, WindowEvents, WindowOptions } from "../interface/AppWindow.ts"
import type { Rectangle } from "../interface/geometry.ts"
import type { ShellMenus } from "../menus/ShellMenus.ts"
import { ignore, type AdoptTarget, type PageTarget } from "../pages/PageTargets.ts"
import { ShellPage } from "../pages/ShellPage.ts"
import type { ProfileSession } from "../session/ProfileSession.ts"
import type { SystemAppearance } from "../system/SystemAppearance.ts"
import type { ShellView } from "../views/ShellView.ts"
import type { X11Desktop } from "../x11/X11Desktop.ts"
import type { X11Window } from "../x11/X11Window.ts"
import { BrowserWindow, type WindowLook, type WindowState } from "./BrowserWindow.ts"
import type { Focus } from "./Focus.ts"
import { stateEvents } from "./stateEvents.ts"

/** What all windows of the app share. */
export interface Desktop {
  readonly focus: Focus
  readonly x11: X11Desktop
  readonly displays: Displays
  readonly menus: ShellMenus
  readonly appearance: SystemAppearance
}

let lastId = 0

/**
 * Calls that change the window return at once and drop failures of the browser; callers learn the
 * outcome from events or by asking again.
 */
export class ShellWindow extends Emitter<WindowEvents> implements AppWindow {
  readonly id = ++lastId
  readonly page: ShellPage
  /** Pages of their own over this one, by number. */
  readonly views = new Map<number, ShellView>()
  #session: ProfileSession
  #desktop: Desktop
  #owner: ShellWindow | null
  /**
   * Null until `#arrange` has found it. Until then `#setState` and `setBounds` only remember what
   * is wanted.
   */
  #browserWindow: BrowserWindow | null = null
  /** Hides, where there is an X server; elsewhere a hidden window is a minimized one. */
  #x11Window: Promise<X11Window | null> = Promise.resolve(null)
  #title: string
  /**
   * Before there is a browser window this is the state wished for, afterwards the one last seen.
   */
  #state: WindowState = "normal"
  /**
   * Last seen by the app, and partial because the options may leave sides out; the getters put 0
   * in their place.
   */
  #bounds: Partial<Rectangle>
  /**
   * Where the window belongs in its normal state. `#arrange` places it by these, and they choose
   * the display whose scale counts.
   */
  #normalBounds: Partial<Rectangle>
  /**
   * Turns true after the first opening and stays so through a crash, so that "show" is not told
   * again for a window that comes back.
   */
  #isOpen = false
  /** Until then the browser's window is still on its way to its place. */
  #isArranged = false
  #isHidden: boolean
  #hasPainted = false
  #isDestroyed = false
  readonly #isFloating: boolean

  constructor(session: ProfileSession, desktop: Desktop, options: WindowOptions) {
    super()
    this.#session = session
    this.#desktop = desktop
    // Another kind of owner has no X window to stay above, but its end still closes this one,
    // through the listener below.
    this.#owner = options.owner instanceof ShellWindow ? options.owner : null
    this.#title = options.title ?? ""
    this.#bounds = options.bounds
    this.#normalBounds = options.bounds
    this.#isHidden = options.isHidden ?? false
    this.#isFloating = options.isFloating ?? false
    this.page = new ShellPage(session, {
      bridgeScript: options.bridgeScript ?? "",
      open: (address, adopt) => this.#open(address, adopt),
      look: () => this.#look(),
      rename: (title) => {
        this.#title = title
      },
      paint: () => this.#paint(),
      seeSystem: (report) => desktop.appearance.follow(report),
      openTextMenu: (frame, target) => void desktop.menus.popupTextMenu(this, frame, target),
      hearView: (report) => this.views.get(report.view)?.hear(report),
      askToClose: () => this.close(),
      end: () => this.destroy()
    })
    const { title } = options
    if (title) {
      // `||=` leaves a title that the document brought itself.
      const giveTitle = `void (document.title ||= ${JSON.stringify(title)})`
      this.page.on("dom-ready", () => void this.page.evaluate(giveTitle).catch(ignore))
    }
    const closeWithOwner = (): void => this.destroy()
    options.owner?.once("closed", closeWithOwner)
    // Taken off again, or an owner that outlives many windows would keep a listener for each of
    // them.
    this.once("closed", () => options.owner?.off("closed", closeWithOwner))
  }

  /** The same window for the X server; null where there is none. */
  get x11Window(): Promise<X11Window | null> {
    return this.#x11Window
  }

  show(): void {
    this.showInactive()
    this.focus()
  }

  showInactive(): void {
    if (!this.#isHidden) return
    this.#isHidden = false
    // Too early for the browser: the flag is enough, and `#open` reads it when it decides about
    // "show".
    if (!this.#isOpen) return
    void this.#setHidden(false)
    this.emit("show")
  }

  hide(): void {
    if (this.#isHidden) return
    this.#isHidden = true
    if (!this.#isOpen) return
    void this.#setHidden(true)
    // Gives up the focus first, so a focused window tells "blur" before "hide".
    this.#desktop.focus.leave(this)
    this.emit("hide")
  }

  minimize(): void {
    this.#setState("minimized")
  }

  maximize(): void {
    this.#setState("maximized")
  }

  unmaximize(): void {
    // Judged by the state last seen: straight after `maximize()` it may still be the old one, and
    // then nothing happens.
    if (this.isMaximized()) this.#setState("normal")
  }

  restore(): void {
    if (this.isMinimized()) this.#setState("normal")
  }

  setFullScreen(isFullScreen: boolean): void {
    if (isFullScreen !== this.isFullScreen()) this.#setState(isFullScreen ? "fullscreen" : "normal")
  }

  focus(): void {
    void this.page.target?.session.send("Page.bringToFront").catch(ignore)
    if (this.#isOpen && !this.#isHidden) this.#look()
  }

  close(): void {
    if (this.#isDestroyed) return
    const event = new PreventableEvent()
    this.emit("close", event)
    // Read as soon as the listeners return, so one that has to wait before it decides must prevent
    // the closing first and call `destroy()` later.
    if (!event.defaultPrevented) this.destroy()
  }

  destroy(): void {
    if (this.#isDestroyed) return
    // Set before anything else, because ending the page can lead back here through its `end`
    // callback; "closed" is thus told once.
    this.#isDestroyed = true
    // Taken before the page is destroyed, as closing the browser's target still needs it.
    const target = this.page.target
    void target?.protocol.send("Target.closeTarget", { targetId: target.targetId }).catch(ignore)
    this.#desktop.focus.leave(this)
    this.page.destroy()
    this.emit("closed")
  }

  setBounds(bounds: Partial<Rectangle>): void {
    // {x: 30, y: 40, width: 700, height: 500} with {x: 50, width: 640} becomes {x: 50, y: 40,
    // width: 640, height: 500}. Kept even without a browser window, for `#arrange` to apply.
    this.#normalBounds = { ...this.#normalBounds, ...bounds }
    if (this.#isHidden && this.#isFloating) void this.#moveHidden()
    else void this.#browserWindow?.setBounds(bounds).catch(ignore)
  }

  setTitle(title: string): void {
    this.#title = title
    void this.page.evaluate(`void (document.title = ${JSON.stringify(title)})`).catch(ignore)
  }

  setAlwaysOnTop(isOnTop: boolean): void {
    void this.#x11Window.then((window) => window?.setAlwaysOnTop(isOnTop))
  }

  setVisibleOnAllWorkspaces(isVisible: boolean): void {
    void this.#x11Window.then((window) => window?.setVisibleOnAllWorkspaces(isVisible))
  }

  cutOut(boxes: readonly Rectangle[], isClickThrough = false): void {
    const scaled = boxes.map((box) => this.#toScreenPixels(box))
    void this.#x11Window.then((window) => window?.cutOut(scaled, isClickThrough))
  }

  isVisible(): boolean {
    return this.#isOpen && !this.#isHidden && !this.#isDestroyed
  }

  isMinimized(): boolean {
    return this.#state === "minimized"
  }

  isMaximized(): boolean {
    return this.#state === "maximized"
  }

  isFullScreen(): boolean {
    return this.#state === "fullscreen"
  }

  isFocused(): boolean {
    return this.#desktop.focus.window === this
  }

  isDestroyed(): boolean {
    return this.#isDestroyed
  }

  getBounds(): Rectangle {
    return { x: 0, y: 0, width: 0, height: 0, ...this.#bounds }
  }

  getNormalBounds(): Rectangle {
    return { x: 0, y: 0, width: 0, height: 0, ...this.#normalBounds }
  }

  getTitle(): string {
    return this.#title
  }

  async #open(address: string, adopt: AdoptTarget): Promise<void> {
    const { x11 } = this.#desktop
    const name = windowClass(address)
    // Must be in force before the browser opens the window, so it is awaited first. `#findWindow`
    // lifts it.
    const stopWatching = this.#isFloating ? await x11.keepKeyboardFrom(name) : null
    await this.#session.openWindow(address, (target) => {
      adopt(target)
      // Replaced before the two calls below that wait for it; they would otherwise get the null,
      // or the lost window, of before.
      this.#x11Window = this.#findWindow(name, stopWatching)
      void this.#arrange(target).catch(ignore)
      void this.#desktop.displays.follow(target.protocol).catch(ignore)
      void this.#stayAboveOwner()
    })
    // After a crash of the browser the window only comes back.
    if (this.#isOpen) return
    this.#isOpen = true
    if (!this.#isHidden) this.emit("show")
  }

  async #findWindow(name: string, stopWatching: (() => void) | null): Promise<X11Window | null> {
    const window = await this.#desktop.x11.findWindow(name)
    // The window floats before the watch on the keyboard ends, so there is no gap between the two.
    if (this.#isFloating) await window?.float()
    stopWatching?.()
    return window
  }

  /** Puts the new window where it belongs; after a crash of the browser that is where it was. */
  async #arrange(target: PageTarget): Promise<void> {
    // Each change of the browser window is followed by a look. While this is false `#see` drops
    // them, and the app does not hear of places on the way.
    this.#isArranged = false
    const wantedState = this.#state
    // The new browser window starts out normal. `#see` then compares with that, and `#enter` does
    // not take full screen for already reached.
    this.#state = "normal"
    const browserWindow = await BrowserWindow.of(target, (look) => void this.#recognize(look))
    this.#browserWindow = browserWindow
    // Bounds before state, as the browser moves windows in their normal state only.
    await browserWindow.setBounds(this.#normalBounds)
    if (wantedState !== "normal") await this.#enter(wantedState, browserWindow)
    // Before the last look below, which is the first that may count.
    this.#isArranged = true
    void this.#x11Window.then((window) => window?.onStateChange(() => this.#look()))
    if (this.#isHidden) await this.#setHidden(true)
    else await browserWindow.look()
  }

  async #stayAboveOwner(): Promise<void> {
    const [window, owner] = await Promise.all([this.#x11Window, this.#owner?.x11Window])
    if (window && owner) await window.setOwner(owner, { isModal: false })
  }

  #setState(state: WindowState): void {
    // With a browser window the field stays as it is until a look confirms the change.
    if (this.#browserWindow) void this.#enter(state, this.#browserWindow).catch(ignore)
    else this.#state = state
  }

  /**
   * Full screen is the window manager's affair where there is one: the browser ends its own when the
   * first page comes, and does not hear what the user does with the window manager's keys.
   */
  async #enter(state: WindowState, browserWindow: BrowserWindow): Promise<void> {
    const native = await this.#x11Window
    if (native && state === "fullscreen") await native.setFullScreen(true)
    else if (native && state === "normal" && this.isFullScreen()) {
      await native.setFullScreen(false)
      // The browser may hold a full screen of its own besides the window manager's; without one
      // this changes nothing.
      await browserWindow.leaveFullScreen()
    } else await browserWindow.setState(state)
  }

  /** A window without a frame is where the X server has it. */
  async #moveHidden(): Promise<void> {
    const window = await this.#x11Window
    await window?.setBounds(this.#toScreenPixels(this.getNormalBounds()))
  }

  #toScreenPixels({ x, y, width, height }: Rectangle): Rectangle {
    // At a scale factor of 1.5 a width of 700 becomes 1050, and an x of 31 becomes 47, rounded
    // from 46.5.
    const { scaleFactor } = this.#desktop.displays.nearest(this.getNormalBounds())
    const scale = (length: number): number => Math.round(length * scaleFactor)
    return { x: scale(x), y: scale(y), width: scale(width), height: scale(height) }
  }

  async #setHidden(isHidden: boolean): Promise<void> {
    const window = await this.#x11Window
    if (window) await (isHidden ? window.hide() : window.show())
    else await this.#browserWindow?.setState(isHidden ? "minimized" : "normal").catch(ignore)
  }

  /** Something changed; what it was, only the browser can tell. */
  #look(): void {
    void this.#browserWindow?.look().catch(ignore)
    void this.#checkFocus().catch(ignore)
  }

  async #checkFocus(): Promise<void> {
    const hasFocus = await this.page.hasFocus()
    // Visibility is checked after the answer, so a window hidden in the meantime does not take the
    // focus.
    if (hasFocus && this.isVisible()) this.#desktop.focus.take(this)
    else this.#desktop.focus.leave(this)
  }

  async #recognize(look: WindowLook): Promise<void> {
    const native = await this.#x11Window
    const isFullScreen = native ? await native.isFullScreen() : look.state === "fullscreen"
    // With an X server its word on full screen decides. The browser's "normal" becomes
    // "fullscreen" if the X server says so, and the browser's "fullscreen" becomes "normal" if it
    // does not. "minimized" wins over both.
    const state = look.state === "fullscreen" ? "normal" : look.state
    this.#see({ ...look, state: isFullScreen && state !== "minimized" ? "fullscreen" : state })
  }

  #see({ state, bounds }: WindowLook): void {
    // A hidden window is minimized for the browser; for the app it is hidden and nothing else.
    if (this.#isHidden || !this.#isArranged) return
    const before = this.#state
    // Stored before the events go out, so listeners that ask the window get the new state.
    this.#state = state
    for (const event of stateEvents(before, state)) this.emit(event)
    // The bounds of a minimized window are not taken over, and unchanged ones cause no "moved".
    if (state === "minimized" || isSame(bounds, this.#bounds)) return
    this.#bounds = bounds
    // A window that leaves full screen may have its old size again a moment later.
    if (state === "normal" && before !== "fullscreen") this.#normalBounds = bounds
    this.emit("moved", bounds)
  }

  #paint(): void {
    // Told once in the window's life; a return after a crash does not repeat it.
    if (this.#hasPainted) return
    this.#hasPainted = true
    this.emit("first-paint")
  }
}

/**
 * A side missing from `other` is undefined and equals no number, so partial bounds count as
 * different.
 */
function isSame(one: Rectangle, other: Partial<Rectangle>): boolean {
  return (
    one.x === other.x &&
    one.y === other.y &&
    one.width === other.width &&
    one.height === other.height
  )
}

/** The name by which the system knows a browser window for its whole life. */
function windowClass(address: string): string {
  // Host "localhost" with path "/view/7" gives "localhost__view_7". Port and query are left out,
  // so windows to be told apart need different paths.
  const { hostname, pathname } = new URL(address)
  return `${hostname}_${pathname}`.replaceAll("/", "_")
}
