export { ShellApp } from "./ShellApp.ts"
export { ShellError } from "./ShellError.ts"
export { connectToPrivateHost } from "./session/connectToPrivateHost.ts"
export { findProxyAgent } from "./session/findProxyAgent.ts"
export { ERR_ABORTED, LoadError } from "./interface/Page.ts"
export { NoKeychain } from "./interface/System.ts"
export { findPaths, xdgFolder } from "./life/findPaths.ts"
export { ownCommand } from "./life/ownCommand.ts"
export {
  escapeDesktopEntryString,
  formatDesktopEntryExecTarget
} from "./system/desktopEntryText.ts"
export { keysymNames } from "./system/keysymNames.ts"
export type { ShellErrorReason } from "./ShellError.ts"
export type {
  App,
  AppEvents,
  AppOptions,
  AppProcess,
  ChannelEvent,
  Channels,
  Paths,
  PrivateHost
} from "./interface/App.ts"
export type { AppWindow, WindowEvents, WindowOptions } from "./interface/AppWindow.ts"
export type {
  Browsing,
  BrowsingEvents,
  HistoryEntry,
  PageDialog,
  PageHistory,
  PageProtocol,
  PasswordRequest
} from "./interface/Browsing.ts"
export type { Events, Preventable } from "./interface/Events.ts"
export type { Display, Point, Rectangle, Size } from "./interface/geometry.ts"
export type {
  GlobalKeys,
  KeyGrabs,
  KeyListener,
  ListenerEvent,
  PortalShortcut,
  ShortcutPortal
} from "./interface/GlobalKeys.ts"
export type {
  MenuEntry,
  MenuRole,
  Menus,
  MenuTexts,
  MessageBox,
  TextQuestion
} from "./interface/Menu.ts"
export type {
  ConsoleMessage,
  FoundInPage,
  Frame,
  KeyInput,
  NavigationRequest,
  Page,
  PageEvents,
  PageSearch,
  ProcessEnding,
  WindowRequest
} from "./interface/Page.ts"
export type { Port } from "./interface/Port.ts"
export type {
  Cookie,
  Download,
  FrameScript,
  Permission,
  RequestSource,
  ServeHost,
  Session,
  SessionEvents,
  WebRequest
} from "./interface/Session.ts"
export type {
  AccessStatus,
  Appearance,
  Clipboard,
  ClipboardContent,
  Files,
  Helper,
  HelperError,
  HelperOptions,
  KeyboardLayout,
  Links,
  LoginItem,
  LoginItemSettings,
  Notice,
  Notifications,
  Power,
  PowerEvents,
  Privacy,
  Secrets,
  ThemeName,
  TrayHost,
  TrayIcon
} from "./interface/System.ts"
export type { PasteOutcome, TypingPlace } from "./interface/TypingPlace.ts"
export type {
  DownloadProgress,
  SignatureCheck,
  Updater,
  UpdaterEvents
} from "./interface/Updater.ts"
export type { View, ViewEvents, ViewOptions } from "./interface/View.ts"
export type { FolderTexts } from "./in-page/folder-list/messages.ts"
export type { FrameScriptHost } from "./in-page/frame-scripts/messages.ts"
