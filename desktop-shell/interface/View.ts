import type { AppWindow } from "./AppWindow.ts"
import type { Browsing } from "./Browsing.ts"
import type { Events } from "./Events.ts"
import type { Rectangle } from "./geometry.ts"
import type { Page } from "./Page.ts"
import type { Session } from "./Session.ts"

export interface ViewOptions {
  /** Its page has to be one of the app's own. */
  readonly window: AppWindow
  /** Of `App.sessionOf`: what a view shows has nothing in common with the app's own pages. */
  readonly session: Session
}

export interface ViewEvents {
  /** By the app, with its window, or by the page itself. */
  closed: []
  /** The user has pressed, typed, scrolled or pasted; not a program, by the protocol. */
  "user-input": []
}

/** The top left corner first, then clockwise. In pixels of the window's page. */
export type CornerRadii = readonly number[]

/**
 * A page of its own over a part of a window's page: above its content, and below its menus and
 * dialogs. It shows up with `setBounds` and `show`. The page's events tell where it goes, what it
 * wants to open, and that its process has ended: then the view is empty until the next load.
 */
export interface View extends Events<ViewEvents> {
  readonly page: Page

  /** From the corner of the window's page, in its pixels. What lies outside the window is cut off. */
  setBounds(bounds: Rectangle): void
  /** Square until then. */
  setCornerRadii(radii: CornerRadii): void
  show(): void
  /** The page goes on, and nobody sees it. */
  hide(): void
  /** Keys go to the view's page from now on. */
  focus(): void
  /** Without asking the page. */
  close(): void
  isVisible(): boolean
  /**
   * Makes a place to browse the web of the view: without it, a page has no history, and nobody hears its
   * questions. Call it before the first load. Gives the same each time.
   */
  browse(): Browsing
}
