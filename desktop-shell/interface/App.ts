import type { FolderTexts } from "../in-page/folder-list/messages.ts"
import type { AppWindow, WindowOptions } from "./AppWindow.ts"
import type { Events, Preventable } from "./Events.ts"
import type { Display, Point, Rectangle } from "./geometry.ts"
import type { GlobalKeys } from "./GlobalKeys.ts"
import type { Menus, MenuTexts, MessageBox, TextQuestion } from "./Menu.ts"
import type { Frame, Page } from "./Page.ts"
import type { Port } from "./Port.ts"
import type { ServeHost, Session } from "./Session.ts"
import type {
  Appearance,
  Clipboard,
  Files,
  Helper,
  HelperOptions,
  Links,
  LoginItem,
  Notifications,
  Power,
  Privacy,
  Secrets,
  TrayHost,
  TrayIcon
} from "./System.ts"
import type { TypingPlace } from "./TypingPlace.ts"
import type { Updater } from "./Updater.ts"
import type { View, ViewOptions } from "./View.ts"

/** A host that neither name servers nor certificate authorities know. */
export interface PrivateHost {
  readonly name: string
  /** Where it is, as "HOST:PORT". */
  readonly address: string
  /** The certificate, in PEM, whose word for the host is good. It vouches for its own key alone. */
  readonly authority: string
  /**
   * A certificate and its key, in PEM, with which `session.fetch` says who it is. Pages have none: the
   * host decides what it answers them.
   */
  readonly identity?: string
}

export interface AppOptions {
  readonly name: string
  readonly version: string
  readonly isPackaged: boolean
  /** A name under `.localhost`: own pages live on `https://HOST.NAME`. */
  readonly domain: string
  /** Folder name inside the system's folder for application data. */
  readonly userDataDirName: string
  readonly isHeadless?: boolean
  /** Reached by pages and by `session.fetch` alike. */
  readonly privateHosts?: readonly PrivateHost[]
  /** What the app adds to the name by which the browser and `session.fetch` introduce themselves. */
  readonly userAgentSuffix?: string
  /**
   * Style sheet for the menus and message boxes, which the shell draws itself. It gives new values to
   * the properties in in-page/look.css.
   */
  readonly style?: string
  /**
   * What message boxes need before `style`: fonts, as data, and the values that `style` refers to.
   * Menus find both in their page.
   */
  readonly boxStyle?: () => string
  /** The icon of message boxes' windows, as data. Other windows have that of their page. */
  readonly boxIcon?: () => string
  /** Asked for each menu, since the language may change. English without it. */
  readonly menuTexts?: () => MenuTexts
  /** Asked for each dialog. English without it. */
  readonly folderTexts?: () => FolderTexts
}

/** Pages of a scheme live on https hosts, so that each of the first five holds anyway. */
export interface SchemePrivileges {
  readonly standard: boolean
  readonly secure: boolean
  readonly supportFetchAPI: boolean
  readonly corsEnabled: boolean
  readonly codeCache: boolean
  /** Hosts whose content others made. They share no process and no cookies with the app. */
  readonly guestHosts?: readonly string[]
}

export interface Paths {
  readonly userData: string
  readonly sessionData: string
  readonly logs: string
  /** Empty: the browser keeps its own. */
  readonly crashDumps: string
  readonly temp: string
  readonly home: string
}

export interface AppEvents {
  /** Another start of the app, with the record that it sent along. */
  "second-instance": [argv: readonly string[], workingDirectory: string, additionalData: unknown]
  /** Somebody clicked the app's icon in the dock. Not here: that icon is the browser's. */
  activate: []
  /** Somebody wants the app to end; preventing it keeps the app running. */
  "before-quit": [event: Preventable]
  /** The end is certain and the windows are closed. Listeners run at once; nothing waits for them. */
  "will-quit": []
  "browser-window-created": [window: AppWindow]
  "browser-window-focus": [window: AppWindow]
  "browser-window-blur": [window: AppWindow]
  "page-created": [page: Page]
  /** One has come or gone, or has another place or size. Told within some seconds. */
  "displays-changed": []
}

/** A message of a page's bridge script. */
export interface ChannelEvent {
  readonly sender: Page
  /** The document that sent it, or null when it has gone meanwhile. */
  readonly senderFrame: Frame | null
}

/** Plain named channels between bridge scripts and the main process. */
export interface Channels {
  /** Answers `invoke`. A thrown error reaches the page with its message. */
  handle(channel: string, answer: (event: ChannelEvent, ...args: unknown[]) => unknown): () => void
  /** Hears `send`. */
  on(channel: string, listener: (event: ChannelEvent, ...args: unknown[]) => void): () => void
  /** Tells several documents the same. Large data costs little more than for one of them. */
  post(frames: Iterable<Frame>, channel: string, data: unknown): void
}

/** One process of the app. */
export interface AppProcess {
  readonly pid: number
  /** "main", "helper", or what the browser calls it, such as "renderer". */
  readonly type: string
  /** Of a helper. */
  readonly name?: string
  /** Processor time since it began. */
  readonly cpuSeconds: number
  readonly memoryKb: number
}

/** The app on its desktop. Everything before `start` settles how the browser starts. */
export interface App extends Events<AppEvents> {
  readonly name: string
  readonly version: string
  readonly isPackaged: boolean
  readonly paths: Paths

  /** `SCHEME://HOST/…` becomes an address of pages and files. Before `start` only. */
  registerScheme(scheme: string, privileges: SchemePrivileges): void
  /** A command-line switch of the browser. Before `start` only. */
  appendSwitch(name: string, value?: string): void
  /** False when another instance has the lock; that one hears "second-instance" with the record. */
  requestSingleInstanceLock(additionalData?: unknown): Promise<boolean>
  /** Settles when pages can be served and shown. */
  start(): Promise<void>

  openWindow(options: WindowOptions): AppWindow
  readonly windows: readonly AppWindow[]
  readonly focusedWindow: AppWindow | null
  readonly session: Session
  /**
   * A profile for embedded views, kept by its name: its pages share no cookies, storage or process with
   * the app's, and reach neither its hosts nor its channels.
   */
  sessionOf(partition: string): Session
  /** Closes all embedded views, and erases what the profiles of `sessionOf` have ever kept. */
  forgetViews(): Promise<void>
  /** Hidden, and without a place, until the caller says otherwise. */
  openView(options: ViewOptions): View
  readonly channels: Channels
  createPorts(): readonly [Port, Port]

  /** Nobody sees what it shows. */
  readonly isHeadless: boolean
  readonly displays: readonly Display[]
  /** The one that shows most of a rectangle, or else the closest. */
  displayNearest(place: Point | Rectangle): Display
  /** Where the pointer is, over other programs too; null where the system does not tell. */
  cursorPosition(): Promise<Point | null>
  readonly menus: Menus
  /** The index of the pressed button. Never drawn by the owner's page, which may hang. */
  showMessageBox(owner: AppWindow | null, box: MessageBox, signal?: AbortSignal): Promise<number>
  /** What the user has written into each field, or null when they give up. */
  showTextQuestion(
    owner: AppWindow | null,
    question: TextQuestion,
    signal?: AbortSignal
  ): Promise<readonly string[] | null>
  /** Has the user pick a folder or make one. Null when they do neither. */
  showFolderDialog(owner: AppWindow | null, title: string): Promise<string | null>

  readonly appearance: Appearance
  readonly power: Power
  readonly secrets: Secrets
  readonly clipboard: Clipboard
  /** Ask at once when the user begins what is to be pasted. */
  findTypingPlace(): TypingPlace
  readonly links: Links
  readonly files: Files
  readonly notifications: Notifications
  readonly privacy: Privacy
  readonly loginItem: LoginItem
  readonly updater: Updater
  /**
   * Connects to what this desktop offers for keys that work everywhere; null where it offers nothing.
   * Some desktops know who asks by the app's desktop entry: `introduce` writes it and gives its name,
   * without the ending.
   */
  findGlobalKeys(introduce: () => Promise<string>): Promise<GlobalKeys | null>
  findTrayHost(): Promise<TrayHost>
  /** Null where no desktop could show one. */
  createTrayIcon(picture: Uint8Array): TrayIcon | null
  /**
   * The number on the app's icon in the dock; 0 takes it away. Docks know the icon by the app's desktop
   * entry, whose name this wants without the ending. Linux only: elsewhere the icon is the browser's.
   */
  showBadge(desktopEntry: string, count: number): void
  isOnline(): boolean
  /**
   * A PDF in base64 of the page that `answer` gives at "/", as its style sheets want it printed. Nobody
   * sees the page. It has no bridge, and the app's own pages go on meanwhile.
   */
  printPage(answer: ServeHost, signal?: AbortSignal): Promise<string>
  /** Runs a script of the app in a process of its own. */
  startHelper(script: string, options: HelperOptions): Helper
  /** What runs of the app at this moment. */
  listProcesses(): Promise<readonly AppProcess[]>

  /** Asks "before-quit", closes each window, then ends. */
  quit(): void
  /** Ends at once, without asking. */
  exit(code: number): void
  /** Starts the app again once it has ended, with these arguments and no others. */
  relaunch(args?: readonly string[]): void
}
