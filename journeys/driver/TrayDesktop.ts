import { Connection } from "../../desktop-shell/x11/Connection.ts"
import { hasDisplayPrograms, startDisplay } from "../../desktop-shell/x11/fixtures/startDisplay.ts"
import { KeyRing } from "./KeyRing.ts"
import { NoticeReader } from "./NoticeReader.ts"
import type { OskaApp } from "./OskaApp.ts"
import { Panel } from "./Panel.ts"

interface DesktopParts {
  readonly panel: Panel
  readonly notices: NoticeReader
  readonly keyRing: KeyRing
  readonly display: Awaited<ReturnType<typeof startDisplay>>
}

/** A whole desktop for one app: windows, a key ring, a panel with a tray, and notifications. */
export class TrayDesktop {
  static readonly isAvailable =
    hasDisplayPrograms && KeyRing.isAvailable && Panel.isAvailable && NoticeReader.isAvailable
  readonly panel: Panel
  readonly notices: NoticeReader
  readonly #parts: DesktopParts
  readonly #windows: Connection

  /** Its bus becomes that of this process, too. `openTrayDesktop` does it for one test. */
  static async open(app: OskaApp): Promise<TrayDesktop> {
    const display = await startDisplay()
    const keyRing = await KeyRing.start()
    Object.assign(process.env, keyRing.environment)
    Object.assign(app.environment, keyRing.environment, {
      DISPLAY: display.env.DISPLAY,
      WAYLAND_DISPLAY: ""
    })
    const panel = await Panel.start(app.environment)
    const notices = new NoticeReader(app.environment)
    const windows = await Connection.open(display.env.DISPLAY)
    return new TrayDesktop({ panel, notices, keyRing, display }, windows)
  }

  private constructor(parts: DesktopParts, windows: Connection) {
    this.panel = parts.panel
    this.notices = parts.notices
    this.#parts = parts
    this.#windows = windows
  }

  /** After the app has ended. All of it is told to end at once, so that a process can do it last. */
  async close(): Promise<void> {
    const { panel, notices, keyRing, display } = this.#parts
    const ended = Promise.all([panel.close(), notices.close(), keyRing.stop()])
    display.close()
    await ended
  }

  /** Whether the user finds the app's window. A page that is watched by a test takes itself for seen. */
  async showsOska(): Promise<boolean> {
    const windows = await this.#windows.readNumbers(this.#windows.root, "_NET_CLIENT_LIST")
    const classes = await Promise.all(windows.map((id) => this.#windows.read(id, "WM_CLASS")))
    return classes.some((name) => name.includes("Oska"))
  }
}
