import type { Channels } from "./App.ts"
import type { Events, Preventable } from "./Events.ts"

/** Who sent a request, as far as the browser vouches for it. */
export interface RequestSource {
  readonly origin: string
  /** The address of the document that asked, or null when it is gone or keeps it to itself. */
  readonly documentURL: string | null
}

export interface WebRequest {
  readonly url: string
  readonly method: string
  readonly headers: Headers
  /** What the browser wants it for, such as "document" or "image"; empty for calls of a script. */
  readonly resourceType: string
  /** None for the first document of a window. */
  readonly source: RequestSource | null
}

export type ServeHost = (
  request: Request,
  source: RequestSource | null
) => Promise<Response> | Response

export interface Cookie {
  readonly name: string
  readonly value: string
  readonly url: string
  readonly domain?: string
  readonly path?: string
  readonly isSecure?: boolean
  readonly isHttpOnly?: boolean
  readonly sameSite?: "Strict" | "Lax" | "None"
  /** Seconds since 1970; without it the cookie ends with the session. */
  readonly expires?: number
}

export interface Download {
  readonly url: string
  /** Of the page that it comes from. Null when that has gone. */
  readonly pageId: number | null
  readonly suggestedName: string
  cancel(): void
  /** Settles with the file's final path; fails when the download was cut or cancelled. */
  saveTo(path: string, onProgress?: (received: number, total: number) => void): Promise<string>
}

export type Permission =
  | "microphone"
  | "camera"
  | "notifications"
  | "clipboard"
  | "geolocation"
  | "display-capture"

export interface SessionEvents {
  /** Without a listener, and when prevented, the download is refused. */
  "will-download": [download: Download, event: Preventable]
  /** A request of a page failed; the error is named as the browser names it, "net::ERR_…". */
  "request-failed": [
    failure: { readonly pageId: number; readonly url: string; readonly error: string }
  ]
  /**
   * A handler given to `serve` threw, and the page sees a server out of reach; or what hears a page's
   * messages threw, and `url` is the page's.
   */
  "answer-failed": [failure: { readonly url: string; readonly error: unknown }]
}

/** Runs in the page's world, inside a function that gets a `FrameScriptHost` as `desktopShell`. */
export interface FrameScript {
  readonly id: string
  readonly source: string
}

/** Cookies, storage, rights and hosts of one profile: one folder and one browser process. */
export interface Session extends Events<SessionEvents> {
  /**
   * Answers every request to an origin under the app's own name, `https://HOST.NAME`, or to a host of
   * a registered scheme, `SCHEME://HOST`.
   */
  serve(origin: string, answer: ServeHost): void
  /** Where pages find an address of a registered scheme: what the main process hands to them. */
  toPageURL(url: string): string
  /**
   * Runs before a request to a served host is answered; the first that cancels ends it. `pattern` is
   * an address with `*` for any text.
   */
  beforeRequest(
    pattern: string,
    decide: (request: WebRequest) => "allow" | "cancel" | Promise<"allow" | "cancel">
  ): () => void
  /**
   * No request of a page leaves for an address of which this is true: not at first, and not after a
   * redirect. Only for sessions of views.
   */
  refuseRequests(isRefused: (url: string) => boolean): void
  /** For every frame of the session's pages, before the page's scripts. Only for sessions of views. */
  readonly frameScripts: readonly FrameScript[]
  /** Pages that are open already go on without it. */
  addFrameScript(script: FrameScript): void
  /** Hears what the session's bridge and frame scripts send. */
  readonly channels: Channels
  readonly cookies: {
    get(url: string): Promise<readonly Cookie[]>
    set(cookie: Cookie): Promise<void>
    remove(url: string, name: string): Promise<void>
  }
  /** Grants these rights to an origin and denies it all others, without asking the user. */
  permit(origin: string, permissions: readonly Permission[]): Promise<void>
  /** Decides for all origins that `permit` says nothing about. Without it they may do nothing. */
  setPermissionHandler(isAllowed: (permission: Permission) => boolean): void
  /** A request of the main process with this session's cookies; it stores those that come back. */
  fetch(url: string, init?: RequestInit): Promise<Response>
  /** Lets the next requests of the main process go over new connections. Those that run go on. */
  reconnect(): void
  /** Drops the answers that the browser would give a page again. A window has to be open. */
  clearCache(): Promise<void>
  /** Storage, databases, caches and cookies of the app's own origins. A window has to be open. */
  clearData(): Promise<void>
  /**
   * Erases all that pages of any site have kept. Those that are open are empty until their next load. Only
   * for sessions of views.
   */
  forget(): Promise<void>
}
