/*
 * Runs xfce4-panel as a child process and works its tray menu over the session bus instead of on
 * screen. Reading labels and choosing an entry share one lookup, which asks the watcher for the
 * registered icons, takes the first and fetches its menu anew, so no menu is kept between calls.
 * The bus connection outlives the process: the panel can end and appear again on it, until closing
 * disconnects it.
 */
import { spawn, spawnSync, type ChildProcess } from "node:child_process"
import { once } from "node:events"
import { Bus } from "../../desktop-shell/system/bus/Bus.ts"
import { until } from "./until.ts"

interface EntryProperties {
  readonly label?: string
  /** 1 for one that is checked. */
  readonly "toggle-state"?: number
}
type Entry = readonly [id: number, properties: EntryProperties, entries: Entry[]]

const watcher = {
  destination: "org.kde.StatusNotifierWatcher",
  path: "/StatusNotifierWatcher",
  interface: "org.freedesktop.DBus.Properties"
}

/** A real desktop's panel with its tray, and a user who presses what it shows. */
export class Panel {
  /**
   * `error` is set when the program cannot be run at all; its exit status does not matter here.
   */
  static readonly isAvailable = spawnSync("xfce4-panel", ["--version"]).error === undefined
  readonly #environment: NodeJS.ProcessEnv
  readonly #bus: Bus
  #process: ChildProcess | null = null

  /** The bus is the one that this process takes for the user's. */
  static async start(environment: NodeJS.ProcessEnv): Promise<Panel> {
    const panel = new Panel(environment, await Bus.connect("session"))
    panel.appear()
    return panel
  }

  private constructor(environment: NodeJS.ProcessEnv, bus: Bus) {
    this.#environment = environment
    this.#bus = bus
  }

  appear(): void {
    this.#process = spawn("xfce4-panel", ["--disable-wm-check"], {
      env: this.#environment,
      stdio: "ignore"
    })
  }

  async end(): Promise<void> {
    // Listens before the kill, so that the exit is not missed. Without a process this is null and
    // the wait passes at once.
    const ended = this.#process && once(this.#process, "exit")
    this.#process?.kill()
    await ended
    this.#process = null
  }

  async close(): Promise<void> {
    await this.end()
    this.#bus.disconnect()
  }

  /** What the menu of the only icon offers, as soon as there is one. */
  async labels(): Promise<readonly string[]> {
    const { entries } = await this.#readMenu()
    return entries.flatMap(([, { label }]) => label ?? [])
  }

  async checkedLabels(): Promise<readonly string[]> {
    const { entries } = await this.#readMenu()
    return entries.flatMap(([, entry]) => (entry["toggle-state"] === 1 ? (entry.label ?? []) : []))
  }

  choose(chosen: string): Promise<void> {
    return until(async () => {
      const { menu, entries } = await this.#readMenu()
      const entry = withInner(entries).find(([, { label }]) => label === chosen)
      if (!entry) throw new Error(`The tray's menu has no entry "${chosen}"`)
      const press = [entry[0], "clicked", this.#bus.variant("s", ""), 0]
      await this.#bus.call(menu, "Event", "isvu", press)
    })
  }

  #readMenu() {
    return until(async () => {
      const property = ["org.kde.StatusNotifierWatcher", "RegisteredStatusNotifierItems"]
      const [icons] = await this.#bus.call<[string[]]>(watcher, "Get", "ss", property)
      // An icon registered as ":1.52/Item" gives ":1.52", the bus name to ask. An empty list gives
      // undefined and so the error below.
      const destination = icons[0]?.split("/")[0]
      if (!destination) throw new Error("The tray is empty")
      const menu = { destination, path: "/Menu", interface: "com.canonical.dbusmenu" }
      // Starts at the root, entry 0; -1 asks for all depths and the empty list for all properties.
      // The revision, first in the answer, is skipped.
      const [, root] = await this.#bus.call<[number, Entry]>(menu, "GetLayout", "iias", [0, -1, []])
      return { menu, entries: root[2] }
    })
  }
}

/** With the entries of submenus. */
const withInner = (entries: readonly Entry[]): readonly Entry[] =>
  entries.flatMap((entry) => [entry, ...withInner(entry[2])])
