/** Named channels between the main view's bridge script and the main process. */
export const CoreChannels = {
  /** Request: when the moments of this start came, once. */
  TAKE_COLD_START: "core:take-cold-start",
  /** Request: the service's settings for the account, or null. */
  GET_SERVER_SETTINGS: "core:get-server-settings",
  /** Request: whether the user wants an icon in the tray. */
  GET_SHOW_TRAY_ICON: "core:get-show-tray-icon",
  /** Request: from now on they do, or do not. */
  SET_SHOW_TRAY_ICON: "core:set-show-tray-icon",
  /** Request: whether the app starts when its user logs in. */
  GET_OPEN_AT_LOGIN: "core:get-open-at-login",
  /** Request: from now on it does, or does not. Fails when the system would not have it. */
  SET_OPEN_AT_LOGIN: "core:set-open-at-login",
  /** Event: shows or hides the performance monitor. */
  TOGGLE_PERFORMANCE_MONITOR: "core:toggle-performance-monitor",
  /** Event: plays a long conversation that tries how fast the page draws. */
  STRESS_TEST_STREAM: "core:stress-test-stream"
} as const

export const NavigationChannels = {
  /** Event: a path with query and fragment, which the page goes to without a load. */
  NAVIGATE_TO_PATH: "navigation:navigate-to-path",
  /** Request: the app's own address for a link, or null when the link led out of the app. */
  RESOLVE_APP_NAVIGATION: "navigation:resolve-app-navigation",
  /** One way: a `SurfaceAvailability`. */
  SET_SURFACE_AVAILABILITY: "navigation:set-surface-availability",
  /** Event: how a connector's sign-in ended. */
  CONNECTOR_AUTH_RESULT: "navigation:connector-auth-result"
} as const

export const WindowControlChannels = {
  /** Event: whether the main window has the focus. */
  WINDOW_FOCUS_CHANGED: "window-control:focus-changed",
  /** One way: closes the main window, as its button does. */
  CLOSE_WINDOW: "window-control:close",
  /** One way: opens the application menu over the main window's page. */
  OPEN_APPLICATION_MENU: "window-control:open-application-menu",
  /** One way: loads the main window's page again; true leaves out what is cached. */
  RELOAD_VIEW: "window-control:reload-view",
  /** Request: whether the main window fills the screen. */
  IS_FULL_SCREEN: "window-control:is-full-screen",
  /** Event: whether the main window fills the screen. */
  FULL_SCREEN_CHANGED: "window-control:full-screen-changed",
  /** One way: whether something modal lies over the page. */
  MODAL_OPEN_CHANGED: "window-control:modal-open-changed",
  /** One way: a `WindowDragReport` and the pointer's place on the screen. */
  WINDOW_DRAG: "window-control:window-drag",
  /** One way: the `DrawnPart`s of a small window's page. */
  WINDOW_DRAWN: "window-control:window-drawn"
} as const

/** What a small window consists of, in its page's own pixels: all else is what lies below it. */
export interface DrawnPart {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
  /** Of its corners. */
  readonly radius: number
}

/** What a pointer does on a part of the page by which the window is moved. */
export const WindowDragReports = {
  START: "start",
  MOVE: "move",
  DOUBLE_CLICK: "double-click"
} as const

export type WindowDragReport = (typeof WindowDragReports)[keyof typeof WindowDragReports]
