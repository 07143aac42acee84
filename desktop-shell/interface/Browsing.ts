import type { ProtocolMapping } from "devtools-protocol/types/protocol-mapping.d.ts"
import type { Events } from "./Events.ts"
import type { Page } from "./Page.ts"

type Commands = ProtocolMapping.Commands

export interface HistoryEntry {
  readonly url: string
  readonly title: string
}

/** The pages between which a view goes back and forward. */
export interface PageHistory {
  readonly entries: readonly HistoryEntry[]
  /** Of the entry that is shown. */
  readonly index: number
}

/** A script asks the user something, and its page stands still until then. */
export interface PageDialog {
  readonly type: "alert" | "confirm" | "prompt"
  readonly message: string
  /** What a prompt proposes. */
  readonly defaultText: string
  /** Of the document that asks. */
  readonly url: string
  /** Aborted when an answer comes too late. */
  readonly signal: AbortSignal
  /** Once. `text` is for prompts. */
  readonly answer: (isAccepted: boolean, text?: string) => void
}

/** A server, or a proxy on the way to it, wants to know who asks. */
export interface PasswordRequest {
  /** Who will have the answer. */
  readonly origin: string
  readonly isProxy: boolean
  /** Aborted when an answer comes too late. */
  readonly signal: AbortSignal
  /** Once. Null shows what the server has for strangers. */
  readonly answer: (
    credentials: { readonly username: string; readonly password: string } | null
  ) => void
}

export interface BrowsingEvents {
  /** The main frame is on its way to an address, or to another place in the same document. */
  "navigation-started": [url: string, isSameDocument: boolean]
  "loading-stopped": []
  /** Also when an entry has another title. */
  "history-changed": [history: PageHistory]
  /** The addresses of the icons that the document names, in its order. */
  "favicons-changed": [urls: readonly string[]]
  /** Without a listener the answer is no. */
  "dialog-opened": [dialog: PageDialog]
  /** Without a listener the page shows what the server has for strangers. */
  "password-wanted": [request: PasswordRequest]
}

/**
 * The way of a program into a page, in the words of the browser's protocol: scripts in worlds of their own,
 * and input that nobody takes for the user's. It is a pipe of ours, which no other program finds.
 */
export interface PageProtocol {
  /** Of the page's main frame: its documents come and go, and the frame stays. */
  readonly frameId: string
  /** Fails once the page has gone. */
  send<Name extends keyof Commands>(
    method: Name,
    params?: Commands[Name]["paramsType"][0]
  ): Promise<Commands[Name]["returnType"]>
  /** Tells that the page's process or its browser has ended; gives what ends the telling. */
  onEnded(listener: () => void): () => void
}

/** What the window of a browser does for whoever sits in front of it, here for the page of a view. */
export interface Browsing extends Events<BrowsingEvents> {
  readonly page: Page
  /** Null before the first page. */
  readonly history: PageHistory | null
  /** For a view without a page: loads the current entry, and the others once somebody goes there. */
  restore(history: PageHistory): Promise<void>
  /** By so many entries. Does nothing where the history ends. */
  go(steps: number): Promise<void>
  /** 1 is the page's own size. */
  setZoomFactor(factor: number): void
  /** Null while no browser shows the page. */
  protocol(): PageProtocol | null
}
