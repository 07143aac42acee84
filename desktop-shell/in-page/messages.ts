import type { FrameReport } from "./frame-scripts/messages.ts"
import type { MenuRequest } from "./menu/PopupMenus.ts"
import type { ContextTarget } from "./menu/watchContextMenus.ts"
import type {
  FileRequest,
  PickerRequest,
  ViewPicture,
  ViewPlace,
  ViewReport
} from "./views/messages.ts"

/** What travels between a document's bridge and the main process. Ports are numbers on the way. */
export type MessageToMain =
  | readonly ["send", channel: string, args: readonly unknown[]]
  | readonly ["invoke", call: number, channel: string, args: readonly unknown[]]
  | readonly ["post", port: number, data: unknown]
  | readonly ["close", port: number]

export type MessageToPage =
  | readonly ["event", channel: string, data: unknown, ports: readonly number[]]
  | readonly ["answer", call: number, value: unknown]
  | readonly ["failure", call: number, message: string]
  | readonly ["post", port: number, data: unknown]
  | readonly ["close", port: number]

/** The shell's world keeps the pictures, and passes the rest on to the page's. */
export type MessageToDocument = MessageToPage | readonly ["picture", picture: ViewPicture]

/** What a page posted to a port of its own, when it cannot be carried. The port gives it back. */
export interface UndeliveredMessage {
  readonly undelivered: unknown
  readonly reason: string
}

/** What documents of any site tell the main process through the protocol, as JSON. */
export type Report =
  /** The document opened a socket and named it so. */
  | { readonly type: "hello"; readonly token: string }
  /** Focus, place, size or visibility may have changed. */
  | { readonly type: "look" }
  | { readonly type: "key"; readonly isUnhandled: boolean; readonly key: KeyInput }
  /** A click on a link that leaves the page. */
  | { readonly type: "link"; readonly url: string; readonly disposition: Disposition }
  /** A secondary press that the page left alone. */
  | { readonly type: "context-menu"; readonly target: ContextTarget }
  | SystemReport
  | ViewReport
  | FrameReport

export type Disposition = "foreground-tab" | "background-tab" | "new-window"

export interface KeyInput {
  readonly type: "keydown" | "keyup"
  readonly key: string
  readonly code: string
  readonly meta: boolean
  readonly ctrl: boolean
  readonly alt: boolean
  readonly shift: boolean
  readonly isRepeat: boolean
}

/** What a page sees of the user's system. */
export interface SystemReport {
  readonly type: "system"
  readonly theme: "light" | "dark"
  readonly locale: string
  /** Code and character of each key. */
  readonly keyboardLayout: readonly (readonly [string, string])[]
}

export interface MenuChoice {
  /** The number of the entry. */
  readonly item: number
  /** The view that had the focus. Null when the page itself had it. */
  readonly view: number | null
  /** Whether keys mean something else where the focus is, see `MenuRole`. */
  readonly isUnpressed: boolean
}

/** What the main process calls in a document, as the global `shellWorld` of the shell's world. */
export interface ShellWorld {
  /** Null when nothing was chosen. */
  openMenu(request: MenuRequest): Promise<MenuChoice | null>
  /** The next thing that unloads the document is a navigation and not the window's end. */
  leave(): void
  insertStyleSheet(css: string): string
  removeStyleSheet(key: string): void
  /** Gives the screen's pixels for each of the page's. Null takes the view away. */
  placeView(view: number, place: ViewPlace | null): number
  clearView(view: number): void
  focusView(view: number): void
  setViewCursor(view: number, cursor: string): void
  /** Where people write in the view. */
  moveViewField(view: number, x: number, y: number): void
  openPicker(view: number, request: PickerRequest): void
  pickFiles(request: FileRequest): Promise<readonly File[]>
}

export const socketPath = "/__desktop-shell"
/** A longer message ends the socket, and the document is cut off. */
export const maxMessageBytes = 256 * 1024 * 1024
/** The event that hands the bridge's port from the shell's world to the page's world. */
export const handOverEvent = "desktop-shell"

/** Whether others made what a frame in a page of ours shows, or what is around it. */
export function isGuest(domain: string): boolean {
  const areOwn = [location.origin, ...location.ancestorOrigins].map((origin) =>
    origin.endsWith(`.${domain}`)
  )
  return areOwn.at(-1) === true && areOwn.includes(false)
}

/** Only top documents of the app's own hosts have a bridge. */
export function hasBridge(domain: string): boolean {
  const { protocol, hostname } = location
  return window.top === window && protocol === "https:" && hostname.endsWith(`.${domain}`)
}
