import type { Events } from "./Events.ts"
import type { MenuEntry } from "./Menu.ts"

export type ThemeName = "light" | "dark"

export interface AppearanceEvents {
  theme: [ThemeName]
  locale: [string]
  "keyboard-layout": [KeyboardLayout]
}

/** The system's look, language and keyboard, each with its changes. */
export interface Appearance extends Events<AppearanceEvents> {
  readonly theme: ThemeName
  /** "system" follows the system again. */
  setTheme(theme: ThemeName | "system"): void
  /** A language tag, such as "de-CH". */
  readonly locale: string
  readonly keyboardLayout: KeyboardLayout
}

/** Code of a key ("KeyQ") to the character that it types alone. */
export type KeyboardLayout = ReadonlyMap<string, string>

/** Only Linux tells of "suspend" and of a locked screen; elsewhere a clock that jumped is a "resume". */
export interface PowerEvents {
  suspend: []
  resume: []
  lock: []
  unlock: []
}

export interface Power extends Events<PowerEvents> {
  /** The system does not go to sleep by itself until the returned function is called. */
  keepAwake(reason: string): () => void
}

/** Seals texts with the key store of the user's system. */
export interface Secrets {
  isAvailable(): Promise<boolean>
  /** Fails with `NoKeychain` when the system has none: a secret never goes into a plain file. */
  seal(text: string): Promise<Uint8Array>
  open(sealed: Uint8Array): Promise<string>
}

export class NoKeychain extends Error {
  override readonly name = "NoKeychain"

  constructor(cause?: unknown) {
    super("No keychain can seal it", { cause })
  }
}

export interface ClipboardContent {
  readonly text?: string
  readonly html?: string
  readonly png?: Uint8Array
}

export interface Clipboard {
  read(): Promise<ClipboardContent>
  /** All formats at once, so that the pasting program can choose. */
  write(content: ClipboardContent): Promise<void>
}

export interface Links {
  /** Opens a link in the user's own program for it. Never a file. */
  openExternal(url: string): Promise<void>
  /** The name of the program that would open a scheme's links. Null where the system tells of none. */
  applicationFor(scheme: string): Promise<string | null>
  /**
   * Makes the system start this app for links of a scheme, with the link as last argument. False
   * where it offers no way to, and on Linux, where the app's desktop entry says it.
   */
  claimScheme(scheme: string): Promise<boolean>
}

/** Files and folders of this machine, by their whole path. Each fails when nothing opened it. */
export interface Files {
  /** Opens it with the program that the system has for it. That can be the file itself. */
  open(path: string): Promise<void>
  /** Shows it in the file manager. */
  reveal(path: string): Promise<void>
  /** Moves it to the user's Trash, with all that it holds. */
  trash(path: string): Promise<void>
  /**
   * The icon of an installed program, about so large, as an address that holds the picture. Null for one
   * without, and on Linux, where programs don't hold their icons.
   */
  readProgramIcon(path: string, sizePx: number): Promise<string | null>
}

/** What a notification says, as plain text. */
export interface Notice {
  readonly title: string
  readonly body: string
  /** The path of a picture, for desktops that show one. */
  readonly icon?: string
  /** Takes it from the screen again. */
  readonly signal?: AbortSignal
  readonly onClick?: () => void
}

export interface Notifications {
  /** Whether the user lets the app show notifications. */
  authorization(): Promise<"granted" | "not-determined">
  /** False where nothing can be shown. */
  show(notice: Notice): Promise<boolean>
}

export type AccessStatus = "granted" | "denied" | "restricted" | "not-determined" | "unknown"

/** What the system lets the app hear, see and steer. Linux asks nobody. */
export interface Privacy {
  mediaAccess(medium: "microphone" | "screen"): AccessStatus
  /** Whether the app may steer other programs and hear their keys. */
  isTrustedForAccessibility(): boolean
  /** Has the system ask the user; fails where it cannot. */
  request(right: string): Promise<AccessStatus>
}

export interface LoginItemSettings {
  readonly openAtLogin: boolean
  /** What the app is started with then; Windows only. */
  readonly args?: readonly string[]
}

/** The system's own list of what starts when its user logs in. */
export interface LoginItem {
  status(): "enabled" | "not-registered" | "unsupported"
  set(settings: LoginItemSettings): void
}

/** Whether the desktop shows tray icons: "unknown" when it does not say. */
export type TrayHost = "none" | "unknown" | "present"

export interface TrayIconOptions {
  /** What the desktop calls the icon. */
  readonly name: string
  /** A PNG with four channels of eight bits. */
  readonly picture: Uint8Array
}

export interface TrayEvents {
  click: []
  /** The desktop's tray has ended, and the icon with it, until there is another tray. */
  lost: []
}

/** An icon in the desktop's tray. It is there while the desktop has a tray, and comes back with it. */
export interface TrayIcon extends Events<TrayEvents> {
  setTooltip(text: string): void
  /** Entries with a role are for windows and do nothing here. */
  setMenu(entries: readonly MenuEntry[]): void
  destroy(): void
}

export interface HelperEvents {
  spawn: []
  message: [message: unknown]
  /** The process died of its own fault; `type` names the signal or the exception. */
  error: [error: HelperError]
  /** After the last message. A process ended by a signal has 128 and the signal's number. */
  exit: [code: number]
}

export interface HelperError {
  readonly type: string
  /** File, line and column, where the exception came from a script. */
  readonly location: string | null
}

/** A process of the app that does heavy or risky work. It never outlives the app. */
export interface Helper extends Events<HelperEvents> {
  readonly pid: number | undefined
  /** Throws when the message cannot be cloned. A process that has gone hears nothing. */
  post(message: unknown): void
  kill(): boolean
}

export interface HelperOptions {
  /** What the process list shows. */
  readonly name: string
  /** All variables that the process gets; the app's own without it. */
  readonly env?: Readonly<Record<string, string | undefined>>
  readonly args?: readonly string[]
}
