import type { Events, Preventable } from "./Events.ts"
import type { Rectangle } from "./geometry.ts"
import type { Page } from "./Page.ts"
import type { View } from "./View.ts"

export interface WindowOptions {
  /** Without a position the system places the window. */
  readonly bounds: Partial<Rectangle> & Pick<Rectangle, "width" | "height">
  /** A hidden window loads like any other and appears with `show`. */
  readonly isHidden?: boolean
  /** For pages without a title of their own. */
  readonly title?: string
  /** Text of a script that runs in each of the window's own documents before the page's scripts. */
  readonly bridgeScript?: string
  /** A child stays above its owner and closes with it. */
  readonly owner?: AppWindow
  /**
   * A small window without a frame, above those of all programs. Its buttons hear clicks, and whoever types elsewhere
   * goes on typing there. Without an X server it is a window like the others.
   */
  readonly isFloating?: boolean
}

export interface WindowEvents {
  close: [event: Preventable]
  closed: []
  show: []
  hide: []
  minimize: []
  restore: []
  maximize: []
  unmaximize: []
  focus: []
  blur: []
  "enter-full-screen": []
  "leave-full-screen": []
  /** The bounds changed, by the user or by `setBounds`. */
  moved: [bounds: Rectangle]
  "view-opened": [view: View]
  /** The first picture of the page is on the screen. */
  "first-paint": []
  /**
   * The system logs off or shuts down; on Linux every program gets a signal then. Who prevents it has half a minute, and
   * quits the app when all is saved.
   */
  "session-end": [event: Preventable]
}

/**
 * A window with one page. It exists at once; the browser opens it with the page's first load, so
 * that nobody sees it empty. States are plain values, since they are asked for inside event handlers.
 */
export interface AppWindow extends Events<WindowEvents> {
  readonly id: number
  readonly page: Page

  show(): void
  /** Shows the window and leaves the focus where it is. */
  showInactive(): void
  /** Without an X server a hidden window is a minimized one. */
  hide(): void
  minimize(): void
  maximize(): void
  unmaximize(): void
  /** Back from minimized. */
  restore(): void
  focus(): void
  /** Asks first: "close" can be prevented. */
  close(): void
  /** Closes without asking. */
  destroy(): void
  setFullScreen(isFullScreen: boolean): void
  setBounds(bounds: Partial<Rectangle>): void
  setTitle(title: string): void
  /** With an X server only; elsewhere it does nothing. */
  setAlwaysOnTop(isOnTop: boolean): void
  /** With an X server only; elsewhere it does nothing. */
  setVisibleOnAllWorkspaces(isVisible: boolean): void
  /**
   * Cuts a floating window to what its page draws, in the page's own pixels. Clicks beside it reach what lies below,
   * and so do all clicks if they are to go through. With an X server only; elsewhere it does nothing.
   */
  cutOut(boxes: readonly Rectangle[], isClickThrough?: boolean): void

  isVisible(): boolean
  isMinimized(): boolean
  isMaximized(): boolean
  isFullScreen(): boolean
  isFocused(): boolean
  isDestroyed(): boolean
  getBounds(): Rectangle
  /** The bounds that `restore` and `unmaximize` come back to. */
  getNormalBounds(): Rectangle
  getTitle(): string
}
