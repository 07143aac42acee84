import type { Protocol as DevTools } from "devtools-protocol"
import type { Protocol } from "../browser/Protocol.ts"
import type { Rectangle } from "../interface/geometry.ts"
import type { PageTarget } from "../pages/PageTargets.ts"

export type WindowState = "normal" | "minimized" | "maximized" | "fullscreen"

export interface WindowLook {
  readonly state: WindowState
  readonly bounds: Rectangle
}

/** One window of the browser: its bounds and its state, asked for and changed through the protocol. */
export class BrowserWindow {
  #protocol: Protocol
  #windowId: number
  #onLook: (look: WindowLook) => void

  static async of(
    { protocol, targetId }: PageTarget,
    onLook: (look: WindowLook) => void
  ): Promise<BrowserWindow> {
    const { windowId } = await protocol.send("Browser.getWindowForTarget", { targetId })
    return new BrowserWindow(protocol, windowId, onLook)
  }

  private constructor(protocol: Protocol, windowId: number, onLook: (look: WindowLook) => void) {
    this.#protocol = protocol
    this.#windowId = windowId
    this.#onLook = onLook
  }

  async look(): Promise<void> {
    const { bounds } = await this.#protocol.send("Browser.getWindowBounds", {
      windowId: this.#windowId
    })
    const { left = 0, top = 0, width = 0, height = 0, windowState = "normal" } = bounds
    this.#onLook({ state: windowState, bounds: { x: left, y: top, width, height } })
  }

  async setState(windowState: WindowState): Promise<void> {
    await this.#set({ windowState }).catch(async () => {
      // Some states can be reached from the normal one only.
      await this.#set({ windowState: "normal" })
      await this.#set({ windowState })
    })
  }

  /** Gives the window back the state that it had before. */
  async leaveFullScreen(): Promise<void> {
    const { bounds } = await this.#protocol.send("Browser.getWindowBounds", {
      windowId: this.#windowId
    })
    if (bounds.windowState === "fullscreen") await this.#set({ windowState: "normal" })
  }

  /** The browser moves windows in their normal state only. */
  async setBounds({ x, y, width, height }: Partial<Rectangle>): Promise<void> {
    // What is undefined stays out of the call.
    await this.#set({ left: x, top: y, width, height } as DevTools.Browser.Bounds)
  }

  async #set(bounds: DevTools.Browser.Bounds): Promise<void> {
    await this.#protocol.send("Browser.setWindowBounds", { windowId: this.#windowId, bounds })
    await this.look()
  }
}
