import { setTimeout as wait } from "node:timers/promises"
import type { Point } from "../interface/geometry.ts"
import type { TypingPlace } from "../interface/TypingPlace.ts"
import { Connection } from "./Connection.ts"
import { keepKeyboardFrom } from "./keepKeyboardFrom.ts"
import { X11KeyGrabs } from "./X11KeyGrabs.ts"
import { X11Typing } from "./X11Typing.ts"
import { X11Window } from "./X11Window.ts"

/** A window manager lists each window in the end, on a busy machine after some seconds. */
const managerLimitMs = 10_000
/** For one that has only just started, as at login. */
const noManagerLimitMs = 1000

/**
 * What an X server can do for the browser's windows and the browser's protocol cannot. It connects
 * with the first question. Where the browser has no X server, or it refuses us, each answer is null.
 */
export class X11Desktop {
  #display: string | undefined
  #connection: Promise<Connection | null> | undefined
  #typing: X11Typing | undefined

  constructor(env: NodeJS.ProcessEnv = process.env) {
    // A Wayland desktop serves X too, but the browser does not draw there.
    const isWayland = Boolean(env["WAYLAND_DISPLAY"])
    if (process.platform === "linux" && !isWayland) this.#display = env["DISPLAY"]
  }

  /** The newest window with this instance name, which the browser makes from its first address. */
  async findWindow(name: string): Promise<X11Window | null> {
    const connection = await this.#connect()
    if (!connection) return null
    const start = performance.now()
    const [manager] = await connection.readNumbers(connection.root, "_NET_SUPPORTING_WM_CHECK")
    const limitMs = manager === undefined ? noManagerLimitMs : managerLimitMs
    while (performance.now() - start < limitMs) {
      const ids = await connection.readNumbers(connection.root, "_NET_CLIENT_LIST")
      const classes = await Promise.all(ids.map((id) => connection.read(id, "WM_CLASS")))
      // Instance and class, each with a zero byte behind it.
      const found = ids[classes.findLastIndex((data) => data.toString().startsWith(`${name}\0`))]
      if (found !== undefined) return new X11Window(connection, found)
      await wait(10)
    }
    return null
  }

  /**
   * The browser shows a new window by itself, with a frame, and the keyboard goes to it. One with this name leaves it
   * where it is: call this before the window is opened, and the answer once it is there.
   */
  async keepKeyboardFrom(name: string): Promise<() => void> {
    const connection = await this.#connect()
    return connection ? keepKeyboardFrom(connection, name) : () => {}
  }

  /** In the pixels of the screen, also over the windows of other programs. */
  async cursorPosition(): Promise<Point | null> {
    const connection = await this.#connect()
    return connection && connection.pointer()
  }

  /** For keys that the app wants to hear everywhere. */
  async keyGrabs(): Promise<X11KeyGrabs | null> {
    const connection = await this.#connect()
    return connection && new X11KeyGrabs(connection)
  }

  /** For texts that go into other programs. */
  async findTypingPlace(): Promise<TypingPlace | null> {
    const connection = await this.#connect()
    if (!connection) return null
    this.#typing ??= new X11Typing(connection)
    return this.#typing.findPlace()
  }

  /** What the clipboard got back after a paste stays there when the app has ended, where the desktop keeps it. */
  async leaveClipboard(): Promise<void> {
    await this.#typing?.leaveClipboard()
  }

  #connect(): Promise<Connection | null> {
    this.#connection ??= this.#display
      ? Connection.open(this.#display).catch(() => null)
      : Promise.resolve(null)
    return this.#connection
  }
}
