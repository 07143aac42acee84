import type { Displays } from "../displays/Displays.ts"
import type { AppWindow } from "../interface/AppWindow.ts"
import type { MessageBox } from "../interface/Menu.ts"
import type { Appearance } from "../interface/System.ts"
import type { ProfileSession } from "../session/ProfileSession.ts"
import { ShellWindow } from "../windows/ShellWindow.ts"
import type { X11Desktop } from "../x11/X11Desktop.ts"
import { askInWindow } from "./askInWindow.ts"
import { boxDocument } from "./boxDocument.ts"

export interface BoxSurroundings {
  readonly session: ProfileSession
  readonly displays: Displays
  readonly x11: X11Desktop
  readonly appearance: Pick<Appearance, "theme">
  /** The app's own style sheet, see look.css. */
  readonly style: () => string
}

/** The name that the browser gives to the windows of message boxes. */
const windowName = boxDocument.replace("data:", "").replaceAll("/", "_")

export class MessageBoxes {
  #surroundings: BoxSurroundings

  constructor(surroundings: BoxSurroundings) {
    this.#surroundings = surroundings
  }

  /** The index of the pressed button; -1 when the box was closed and has no cancel button. */
  async show(owner: AppWindow | null, box: MessageBox, signal?: AbortSignal): Promise<number> {
    const { session, displays, appearance, style } = this.#surroundings
    const below = owner?.isVisible() && !owner.isMinimized() ? owner : null
    const place = owner?.getBounds() ?? { x: 0, y: 0 }
    const pressed = await askInWindow(
      {
        open: (address, adopt) => session.openWindow(address, adopt),
        over: below?.getBounds() ?? displays.nearest(place).workArea,
        theme: appearance.theme,
        onShown: () => {
          if (below instanceof ShellWindow) void this.#keepAbove(below)
        }
      },
      { ...box, style: style() },
      signal
    )
    return pressed ?? box.cancelButton ?? -1
  }

  /** Where there is an X server, a box stays above its owner and holds the focus until it closes. */
  async #keepAbove(owner: ShellWindow): Promise<void> {
    const found = this.#surroundings.x11.findWindow(windowName)
    const [window, below] = await Promise.all([found, owner.x11Window])
    if (window && below) await window.setOwner(below, { isModal: true })
  }
}
