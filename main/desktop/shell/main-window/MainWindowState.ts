import type { AppWindow, ChannelEvent, Page } from "#desktop-shell"
import { mainReveal, type MainReveal } from "./mainReveal.ts"

/** The one record of the main window, shared by all that reveal it, hide it or speak to its page. */
export class MainWindowState {
  /** Still here after its end, when it is destroyed. */
  readonly window: AppWindow
  #isHidePending = false
  readonly #reveal: MainReveal

  constructor(window: AppWindow) {
    this.window = window
    this.#reveal = mainReveal(window)
  }

  /** A hide waits until the window has left full screen; any reveal cancels it. */
  get pendingHide(): boolean {
    return this.#isHidePending
  }
  beginPendingHide(): void {
    this.#isHidePending = true
  }
  cancelPendingHide(): void {
    this.#isHidePending = false
  }

  isOutOfSight(): boolean {
    return !this.window.isVisible() || this.window.isMinimized()
  }
  isFocused(): boolean {
    return !this.window.isDestroyed() && this.window.isFocused()
  }
  getMainWindow(): MainReveal | null {
    return this.window.isDestroyed() ? null : this.#reveal
  }
  getWebContents(): Page | null {
    return this.window.page.isDestroyed() ? null : this.window.page
  }
  isPageSender({ sender }: Pick<ChannelEvent, "sender">): boolean {
    return sender === this.window.page
  }
}
