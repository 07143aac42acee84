import type { XClient, XDisplay, XEvent, XShape } from "x11"
import type { Rectangle } from "../interface/geometry.ts"
import type { KeyboardMapping } from "./findKey.ts"

const names = [
  "CLIPBOARD",
  "CLIPBOARD_MANAGER",
  "DELETE",
  "INCR",
  "INSERT_PROPERTY",
  "INSERT_SELECTION",
  "MULTIPLE",
  "PRIMARY",
  "SAVE_TARGETS",
  "TARGETS",
  "TIMESTAMP",
  "UTF8_STRING",
  "_MOTIF_WM_HINTS",
  "_NET_CLIENT_LIST",
  "_NET_CURRENT_DESKTOP",
  "_NET_SUPPORTING_WM_CHECK",
  "_NET_WM_DESKTOP",
  "_NET_WM_STATE",
  "_NET_WM_STATE_ABOVE",
  "_NET_WM_STATE_FULLSCREEN",
  "_NET_WM_STATE_HIDDEN",
  "_NET_WM_STATE_MODAL",
  "_NET_WM_STATE_SKIP_TASKBAR",
  "_NET_WM_STATE_STICKY",
  "_NET_WM_USER_TIME",
  "WM_CLASS",
  "WM_HINTS",
  "WM_PROTOCOLS",
  "WM_STATE",
  "WM_TAKE_FOCUS",
  "WM_TRANSIENT_FOR",
  "text/plain;charset=utf-8"
] as const

export type AtomName = (typeof names)[number]

const structureEvents = 0x180000
const propertyEvents = 0x400000
const childEvents = 0x80000
/** The server goes on without waiting for us. */
const asynchronously = 1
const longestProperty = 1 << 20

/** The requests that we need, with names in place of the server's numbers. */
export class Connection {
  readonly root: number
  /** For requests that only one file needs. */
  readonly client: XClient
  readonly #keycodes: readonly [first: number, last: number]
  readonly #resourceMask: number
  #atoms: ReadonlyMap<AtomName, number>
  #newWindowWatchers = 0
  #shape: Promise<XShape | null> | undefined
  /** By window. */
  #stateWatchers = new Map<number, () => void>()

  /** Rejects when there is no server or it refuses us. */
  static async open(display: string): Promise<Connection> {
    // Only here, so that the start of the app does not wait for the package.
    const { default: x11 } = await import("x11")
    const opened = await new Promise<XDisplay>((resolve, reject) => {
      const client = x11.createClient({ display, shm: false }, (error, ready) =>
        error ? reject(error) : resolve(ready)
      )
      // A window may close before a request about it arrives: then there is nothing left to do.
      client.on("error", () => {})
    })
    const atoms = names.map(
      (name) =>
        new Promise<[AtomName, number]>((resolve, reject) => {
          opened.client.InternAtom(false, name, (error, atom) =>
            error ? reject(error) : resolve([name, atom])
          )
        })
    )
    return new Connection(opened, new Map(await Promise.all(atoms)))
  }

  private constructor(
    { client, screen, min_keycode, max_keycode, resource_mask }: XDisplay,
    atoms: ReadonlyMap<AtomName, number>
  ) {
    this.client = client
    this.#keycodes = [min_keycode, max_keycode]
    this.#resourceMask = resource_mask
    this.#atoms = atoms
    this.root = screen[0]?.root ?? 0
    this.onEvent(({ name, wid, atom }) => {
      const isState = name === "PropertyNotify" && atom === this.atom("_NET_WM_STATE")
      if (isState) this.#stateWatchers.get(wid)?.()
    })
  }

  atom(name: AtomName): number {
    return this.#atoms.get(name) ?? 0
  }

  /** Windows of one program have the same. */
  programOf(window: number): number {
    return (window & ~this.#resourceMask) >>> 0
  }

  /** Empty when the property is missing or the window has gone. */
  async read(window: number, property: AtomName): Promise<Buffer> {
    return new Promise((resolve) => {
      this.client.GetProperty(
        0,
        window,
        this.atom(property),
        0,
        0,
        longestProperty,
        (error, value) => resolve(error ? Buffer.alloc(0) : value.data)
      )
    })
  }

  async readNumbers(window: number, property: AtomName): Promise<number[]> {
    const data = await this.read(window, property)
    return Array.from({ length: data.length >> 2 }, (_, index) => data.readUInt32LE(4 * index))
  }

  /** Calls back after each change of the window's states. */
  watchStates(window: number, onChange: () => void): void {
    this.#stateWatchers.set(window, onChange)
    this.client.ChangeWindowAttributes(window, { eventMask: propertyEvents })
  }

  /** Tells of each window that comes, and of all that changes about it, until the returned function is called. */
  watchNewWindows(listener: (event: XEvent) => void): () => void {
    const hear = (event: XEvent): void => {
      if (event.name === "CreateNotify" && event.parent === this.root) {
        this.client.ChangeWindowAttributes(event.wid, { eventMask: propertyEvents })
      }
      listener(event)
    }
    this.client.on("event", hear)
    this.#newWindowWatchers += 1
    this.client.ChangeWindowAttributes(this.root, { eventMask: childEvents })
    return () => {
      this.client.removeListener("event", hear)
      this.#newWindowWatchers -= 1
      // Several windows may be on their way, and the server tells all of them or none.
      if (this.#newWindowWatchers > 0) return
      this.client.ChangeWindowAttributes(this.root, { eventMask: 0 })
    }
  }

  /** What can cut windows out. Null where the server has nothing for it. */
  shape(): Promise<XShape | null> {
    this.#shape ??= new Promise((resolve) =>
      this.client.require("shape", (error, shape) => resolve(error ? null : shape))
    )
    return this.#shape
  }

  /** Calls back with the box around a window's shape each time that somebody has cut it. */
  async watchShape(window: number, onChange: (extent: Rectangle) => void): Promise<void> {
    const shape = await this.shape()
    if (!shape) return
    this.onEvent(({ name, window: shaped, kind, x, y, width, height }) => {
      if (name !== "ShapeNotify" || shaped !== window || kind !== shape.Kind.Bounding) return
      onChange({ x, y, width, height })
    })
    shape.SelectInput(window, 1)
  }

  write(
    window: number,
    property: AtomName,
    type: keyof XClient["atoms"] | "_MOTIF_WM_HINTS" | "WM_HINTS",
    values: readonly number[]
  ): void {
    const { atoms } = this.client
    this.client.ChangeProperty(
      0,
      window,
      this.atom(property),
      type in atoms ? atoms[type as keyof typeof atoms] : this.atom(type as AtomName),
      32,
      values
    )
  }

  /** Asks the window manager for something about a window that it manages. */
  ask(window: number, message: AtomName, data: readonly number[]): void {
    this.client.SendClientMessage(this.root, window, this.atom(message), 32, data)
  }

  move(window: number, bounds: Rectangle): void {
    this.client.ConfigureWindow(window, bounds)
  }

  map(window: number): void {
    this.client.MapWindow(window)
  }

  /** Takes the window out of the window manager's hands, also when it is minimized. */
  withdraw(window: number): void {
    this.client.UnmapWindow(window)
    this.client.SendEvent(this.root, 0, structureEvents, {
      name: "UnmapNotify",
      event: this.root,
      wid: window
    })
  }

  pointer(): Promise<{ readonly x: number; readonly y: number }> {
    return new Promise((resolve, reject) => {
      this.client.QueryPointer(this.root, (error, pointer) =>
        error ? reject(error) : resolve({ x: pointer.rootX, y: pointer.rootY })
      )
    })
  }

  /** Which of the user's layouts types at the moment, from 0 on. */
  keyboardLayout(): Promise<number> {
    return new Promise((resolve) => {
      this.client.QueryPointer(this.root, (error, pointer) =>
        resolve(error ? 0 : (pointer.keyMask >> 13) & 3)
      )
    })
  }

  /** False when another program has the key with these modifiers. */
  grabKey(keycode: number, modifiers: number): Promise<boolean> {
    return new Promise((resolve) => {
      const answer = (error: Error | null): true => {
        resolve(!error)
        return true
      }
      this.client.GrabKey(this.root, 0, modifiers, keycode, asynchronously, asynchronously, answer)
    })
  }

  ungrabKey(keycode: number, modifiers: number): void {
    this.client.UngrabKey(this.root, keycode, modifiers)
  }

  keyboardMapping(): Promise<KeyboardMapping | null> {
    const [firstKeycode, last] = this.#keycodes
    return new Promise((resolve) => {
      this.client.GetKeyboardMapping(firstKeycode, last - firstKeycode + 1, (error, keysyms) =>
        resolve(error ? null : { firstKeycode, keysyms })
      )
    })
  }

  /** Resolves once all events have come that the server sent together with those so far. */
  heardAll(): Promise<void> {
    return new Promise((resolve) => this.client.GetInputFocus(() => resolve()))
  }

  /** Hears the grabbed keys, and that the keyboard types something else now. */
  onEvent(listener: (event: XEvent) => void): void {
    this.client.on("event", listener)
  }
}
