import { onTestFinished, vi } from "vitest"
import { Connection } from "../../desktop-shell/x11/Connection.ts"
import { hasDisplayPrograms, startDisplay } from "../../desktop-shell/x11/fixtures/startDisplay.ts"
import { KeyRing } from "./KeyRing.ts"
import type { OskaApp } from "./OskaApp.ts"
import { Panel } from "./Panel.ts"

/** A whole desktop for one app: windows, a key ring, and a panel with a tray. */
export class TrayDesktop {
  static readonly isAvailable = hasDisplayPrograms && KeyRing.isAvailable && Panel.isAvailable
  readonly panel: Panel
  readonly #windows: Connection

  /** It ends with the test, after the app. */
  static async start(app: OskaApp): Promise<TrayDesktop> {
    const display = await startDisplay()
    const keyRing = await KeyRing.start()
    for (const [name, value] of Object.entries(keyRing.environment)) vi.stubEnv(name, value)
    Object.assign(app.environment, keyRing.environment, {
      DISPLAY: display.env.DISPLAY,
      WAYLAND_DISPLAY: ""
    })
    const panel = await Panel.start(app.environment)
    onTestFinished(async () => {
      await app.end()
      await panel.close()
      await keyRing.stop()
      display.close()
      vi.unstubAllEnvs()
    })
    return new TrayDesktop(panel, await Connection.open(display.env.DISPLAY))
  }

  private constructor(panel: Panel, windows: Connection) {
    this.panel = panel
    this.#windows = windows
  }

  /** Whether the user finds the app's window. A page that is watched by a test takes itself for seen. */
  async showsOska(): Promise<boolean> {
    const windows = await this.#windows.readNumbers(this.#windows.root, "_NET_CLIENT_LIST")
    const classes = await Promise.all(windows.map((id) => this.#windows.read(id, "WM_CLASS")))
    return classes.some((name) => name.includes("Oska"))
  }
}
