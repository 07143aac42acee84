import type { KeyInput } from "../in-page/messages.ts"
import type { Events, Preventable } from "./Events.ts"
import type { Port } from "./Port.ts"
import type { Session } from "./Session.ts"

export type { KeyInput }

/** Codes of failed loads that callers tell apart. */
export const ERR_ABORTED = -3

export class LoadError extends Error {
  override readonly name = "LoadError"
  /** The network stack's number, such as `ERR_ABORTED` for a load replaced by a later one. */
  readonly code: number
  readonly url: string

  constructor(description: string, code: number, url: string, cause?: unknown) {
    super(description, { cause })
    this.code = code
    this.url = url
  }
}

/** One document in a frame. A frame that navigates is another `Frame` from then on. */
export interface Frame {
  /** Of the place in the page: the document that comes after this one has the same. */
  readonly frameId: string
  /** The address at this moment, in the app's own terms (`wendle://…` where that is its scheme). */
  readonly url: string
  readonly origin: string
  readonly parent: Frame | null
  isDestroyed(): boolean
  /**
   * Reaches the listeners of the page's bridge script; the ports are real MessagePorts there. Where it has
   * none, the session's frame scripts get the data alone.
   */
  post(channel: string, data: unknown, ports?: readonly Port[]): void
}

export interface WindowRequest {
  readonly url: string
  readonly referrer: string
  readonly disposition: "foreground-tab" | "background-tab" | "new-window"
}

export interface NavigationRequest extends Preventable {
  readonly url: string
  readonly isMainFrame: boolean
  /** The document that would make way, or null when it is the frame's first one. */
  readonly frame: Frame | null
  /** The document that asked, or null when the user or the app did. */
  readonly initiator: Frame | null
}

export interface ProcessEnding {
  readonly reason: "crashed" | "killed"
  readonly exitCode: number
}

/** What the page's own scripts have written to its console. */
export interface ConsoleMessage {
  readonly level: "verbose" | "info" | "warning" | "error"
  readonly message: string
  /** The script's address. Empty for one of ours. */
  readonly sourceId: string
  readonly lineNumber: number
}

export interface PageSearch {
  readonly text: string
  /** To the place before the current one. */
  readonly isBackwards?: boolean
}

/** How many places were found, and which of them is shown, from 1. */
export interface FoundInPage {
  readonly activeMatchOrdinal: number
  readonly matches: number
}

export interface PageEvents {
  "did-fail-load": [code: number, description: string, url: string, isMainFrame: boolean]
  /** A new document is shown. */
  "did-navigate": [url: string]
  /** The same document has another address. */
  "did-navigate-in-page": [url: string]
  "dom-ready": []
  "did-finish-load": []
  /** No answer to the regular question for some seconds; then the page answers again. */
  unresponsive: []
  responsive: []
  /** The page's process ended, alone or with the browser. `load` and `reload` bring the page back. */
  "render-process-gone": [ending: ProcessEnding]
  /** The page asked for a window. None opens; the listener decides what happens instead. */
  "window-requested": [request: WindowRequest]
  "will-navigate": [request: NavigationRequest]
  /** A key went down or up. The page has it too: the main process learns of it too late to stop it. */
  "before-input-event": [input: KeyInput]
  /** The page left the key alone, so that it may run a command of the menu. */
  "unhandled-input-event": [input: KeyInput]
  "found-in-page": [found: FoundInPage]
  "console-message": [message: ConsoleMessage]
  destroyed: []
}

export interface Page extends Events<PageEvents> {
  /** Small and never used again. */
  readonly id: number
  readonly session: Session
  /** Of the document that is shown; none before the first load and after a crash. */
  readonly mainFrame: Frame | null

  /** Settles when the document and what it needs have loaded; fails with a `LoadError`. */
  load(url: string): Promise<void>
  reload(options?: { readonly ignoreCache?: boolean }): Promise<void>
  stop(): void
  getURL(): string
  isLoading(): boolean
  isDestroyed(): boolean

  /** The value of an expression in the page, as far as it can be cloned. */
  evaluate(expression: string, options?: { readonly timeoutMs?: number }): Promise<unknown>
  /** Gives the key that removes the sheet again. A navigation removes all sheets. */
  insertStyleSheet(css: string): Promise<string>
  removeStyleSheet(key: string): Promise<void>
  /**
   * Marks all places with the text and shows one: the next at each call. "found-in-page" follows. What is in
   * an element with the attribute `data-desktop-shell-unsearched` is left out.
   */
  findInPage(search: PageSearch): void
  stopFindInPage(): void
  /** Ends the page's process, also when it hangs; "render-process-gone" follows. */
  kill(): Promise<void>
  /** Does nothing before the first load. */
  toggleDevTools(): void
}
