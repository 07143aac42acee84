import { Emitter } from "../Emitter.ts"
import type { MenuEntry } from "../interface/Menu.ts"
import type { TrayEvents, TrayIcon, TrayIconOptions } from "../interface/System.ts"
import { Bus, busItself, type BusAnswer, type BusCall } from "../system/bus/Bus.ts"
import { BusMenu } from "./BusMenu.ts"
import type { Typed } from "./layOutMenu.ts"
import { readProperties } from "./readProperties.ts"
import { toPixmap, type Pixmap } from "./toPixmap.ts"

const watcher = {
  destination: "org.kde.StatusNotifierWatcher",
  path: "/StatusNotifierWatcher",
  interface: "org.kde.StatusNotifierWatcher"
}
/** Panels look for it here. */
const item = { path: "/StatusNotifierItem", interface: "org.kde.StatusNotifierItem" }
const menuPath = "/Menu"

/**
 * An icon in the panel of a Linux desktop. The panel asks for it and draws it, so that nothing goes
 * over the bus while nothing changes. It comes back with each panel that starts.
 */
export class BusTrayIcon extends Emitter<TrayEvents> implements TrayIcon {
  readonly #options: TrayIconOptions
  readonly #menu = new BusMenu(menuPath)
  #bus: Bus | null = null
  #tooltip = ""
  #isDestroyed = false

  constructor(options: TrayIconOptions) {
    super()
    this.#options = options
    // Without a bus there is no panel either, and `findTrayHost` says so.
    this.#connect().catch(() => {})
  }

  setTooltip(text: string): void {
    if (text === this.#tooltip) return
    this.#tooltip = text
    this.#bus?.tell(item, "NewToolTip")
  }

  setMenu(entries: readonly MenuEntry[]): void {
    this.#menu.show(entries)
  }

  destroy(): void {
    this.#isDestroyed = true
    // The panel lets go of an icon whose program has left the bus.
    this.#bus?.disconnect()
    this.#bus = null
  }

  async #connect(): Promise<void> {
    const pixmap = await toPixmap(this.#options.picture)
    const bus = await Bus.connect("session")
    if (this.#isDestroyed) {
      bus.disconnect()
      return
    }
    this.#bus = bus
    this.#menu.serve(bus)
    bus.serve(item.path, (call) => this.#answer(bus, pixmap, call))
    const register = () =>
      // Nobody is there yet.
      bus.call(watcher, "RegisterStatusNotifierItem", "s", [bus.name]).catch(() => {})
    const follow = (_name: string, _before: string, owner: string): void => {
      if (owner) void register()
      else this.emit("lost")
    }
    await bus.listen(busItself, "NameOwnerChanged", follow, watcher.destination)
    await register()
  }

  #answer(bus: Bus, pixmap: Pixmap, { interface: name, member, body }: BusCall): BusAnswer | null {
    if (name !== item.interface) {
      return readProperties(bus, { [item.interface]: this.#properties(pixmap) }, { member, body })
    }
    if (member === "Activate") this.emit("click")
    // Other buttons and the wheel do nothing, but a panel may wait for the answer.
    return ["", []]
  }

  #properties(pixmap: Pixmap): Readonly<Record<string, Typed>> {
    const { name } = this.#options
    return {
      Category: ["s", "ApplicationStatus"],
      Id: ["s", name.toLowerCase()],
      Title: ["s", name],
      Status: ["s", "Active"],
      WindowId: ["i", 0],
      IconName: ["s", ""],
      IconPixmap: ["a(iiay)", [pixmap]],
      OverlayIconName: ["s", ""],
      AttentionIconName: ["s", ""],
      ToolTip: ["(sa(iiay)ss)", ["", [], this.#tooltip, ""]],
      ItemIsMenu: ["b", false],
      Menu: ["o", menuPath]
    }
  }
}
