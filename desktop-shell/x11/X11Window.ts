import { setTimeout as wait } from "node:timers/promises"
import type { Rectangle } from "../interface/geometry.ts"
import type { AtomName, Connection } from "./Connection.ts"
import { leaveKeyboard, takeFrameOff } from "./keepKeyboardFrom.ts"

const everyWorkspace = 0xffffffff
const byUser = 2
/** Without a window manager nobody ever answers. */
const managerLimitMs = 2000

/** Window managers know some of them. All know the last one. */
const floatingStates = [
  "_NET_WM_STATE_STICKY",
  "_NET_WM_STATE_SKIP_TASKBAR",
  "_NET_WM_STATE_ABOVE"
] as const

interface Cut {
  readonly boxes: readonly Rectangle[]
  readonly isClickThrough: boolean
}

/**
 * A window of the browser as the X server and the window manager know it. While it is hidden the
 * window manager has forgotten it, so its states wait in its own properties until it is shown.
 */
export class X11Window {
  readonly id: number
  #connection: Connection
  #isHidden = false
  #isFloating = false
  #cut: Cut | null = null
  /** Of our own cuts: the server tells of them as of all others. */
  #expectedShapes = 0
  /** Where it was put while it was hidden. */
  #place: Rectangle | null = null
  #last: Promise<void> = Promise.resolve()

  constructor(connection: Connection, id: number) {
    this.#connection = connection
    this.id = id
  }

  hide(): Promise<void> {
    return this.#inTurn(async () => {
      if (this.#isHidden) return
      this.#isHidden = true
      const states = await this.#states()
      this.#connection.withdraw(this.id)
      await this.#whenManaged(false)
      // The browser takes this as minimized, so the page knows that nobody sees it and stops drawing.
      this.#writeStates([...states, this.#connection.atom("_NET_WM_STATE_HIDDEN")])
    })
  }

  /** Leaves the focus where it is. */
  show(): Promise<void> {
    return this.#inTurn(async () => {
      if (!this.#isHidden) return
      this.#isHidden = false
      const hidden = this.#connection.atom("_NET_WM_STATE_HIDDEN")
      this.#writeStates((await this.#states()).filter((state) => state !== hidden))
      // A time of 0 asks the window manager for no focus.
      this.#connection.write(this.id, "_NET_WM_USER_TIME", "CARDINAL", [0])
      // The browser may have written its own wish while the window was away.
      if (this.#isFloating) leaveKeyboard(this.#connection, this.id)
      this.#connection.map(this.id)
      await this.#whenManaged(true)
      // Window managers pull what appears into the screen, also what is meant to reach beyond it.
      const place = this.#place
      if (place && (place.x < 0 || place.y < 0)) this.#connection.move(this.id, place)
      this.#place = null
    })
  }

  /** Above all others, on each workspace and in no list of windows. Its buttons hear clicks, and it gets no keys. */
  float(): Promise<void> {
    return this.#inTurn(async () => {
      this.#isFloating = true
      leaveKeyboard(this.#connection, this.id)
      await takeFrameOff(this.#connection, this.id)
      const takeFocus = this.#connection.atom("WM_TAKE_FOCUS")
      const protocols = await this.#connection.readNumbers(this.id, "WM_PROTOCOLS")
      this.#connection.write(
        this.id,
        "WM_PROTOCOLS",
        "ATOM",
        protocols.filter((protocol) => protocol !== takeFocus)
      )
      for (const name of floatingStates) {
        this.#connection.ask(this.id, "_NET_WM_STATE", [1, this.#connection.atom(name), 0, byUser])
      }
      // A window that is hidden now is forgotten with all that the window manager has yet to do.
      const last = this.#connection.atom(floatingStates.at(-1)!)
      await this.#until(async () => (await this.#states()).includes(last))
    })
  }

  /** Only these parts of the window exist, in its own pixels. Clicks elsewhere reach what lies below. */
  async cutOut(boxes: readonly Rectangle[], isClickThrough: boolean): Promise<void> {
    const isFirst = this.#cut === null
    this.#cut = { boxes, isClickThrough }
    if (isFirst) await this.#connection.watchShape(this.id, (extent) => this.#keepCut(extent))
    await this.#applyCut()
  }

  /** The browser gives the window a shape of its own when it appears, and when its size changes. */
  #keepCut(extent: Rectangle): void {
    const isExpected = this.#expectedShapes > 0
    if (isExpected) this.#expectedShapes -= 1
    const ours = extentOf(this.#cut!.boxes)
    const isAsLarge = (["x", "y", "width", "height"] as const).every(
      (key) => extent[key] === ours[key]
    )
    if (!isExpected || !isAsLarge) void this.#applyCut()
  }

  async #applyCut(): Promise<void> {
    const shape = await this.#connection.shape()
    if (!shape || !this.#cut) return
    const { boxes, isClickThrough } = this.#cut
    const parts = boxes.map(({ x, y, width, height }) => [x, y, width, height] as const)
    this.#expectedShapes += 1
    shape.Rectangles(shape.Op.Set, shape.Kind.Bounding, this.id, 0, 0, parts)
    shape.Rectangles(shape.Op.Set, shape.Kind.Input, this.id, 0, 0, isClickThrough ? [] : parts)
  }

  /** While it is hidden the browser does not move it. In the pixels of the screen. */
  setBounds(bounds: Rectangle): Promise<void> {
    return this.#inTurn(async () => {
      if (this.#isHidden) this.#place = bounds
      this.#connection.move(this.id, bounds)
    })
  }

  setAlwaysOnTop(isOnTop: boolean): Promise<void> {
    return this.#setState("_NET_WM_STATE_ABOVE", isOnTop)
  }

  /** Also when the user had the window manager do it, of which the browser hears nothing. */
  async isFullScreen(): Promise<boolean> {
    return (await this.#states()).includes(this.#connection.atom("_NET_WM_STATE_FULLSCREEN"))
  }

  /** The user's keys for the window manager change a window without a word to the browser. */
  onStateChange(listener: () => void): void {
    this.#connection.watchStates(this.id, listener)
  }

  async setFullScreen(isFullScreen: boolean): Promise<void> {
    await this.#setState("_NET_WM_STATE_FULLSCREEN", isFullScreen)
    await this.#until(async () => (await this.isFullScreen()) === isFullScreen)
  }

  /** Off again, the window stays on the workspace that the user sees. */
  setVisibleOnAllWorkspaces(isVisible: boolean): Promise<void> {
    return this.#inTurn(async () => {
      const [current = 0] = await this.#connection.readNumbers(
        this.#connection.root,
        "_NET_CURRENT_DESKTOP"
      )
      const workspace = isVisible ? everyWorkspace : current
      if (this.#isHidden) {
        this.#connection.write(this.id, "_NET_WM_DESKTOP", "CARDINAL", [workspace])
      } else this.#connection.ask(this.id, "_NET_WM_DESKTOP", [workspace, byUser])
    })
  }

  /** Keeps the window above its owner; a modal one also keeps the focus from the owner. */
  async setOwner(owner: X11Window, options: { readonly isModal: boolean }): Promise<void> {
    this.#connection.write(this.id, "WM_TRANSIENT_FOR", "WINDOW", [owner.id])
    if (options.isModal) await this.#setState("_NET_WM_STATE_MODAL", true)
  }

  #setState(name: AtomName, isOn: boolean): Promise<void> {
    return this.#inTurn(async () => {
      const state = this.#connection.atom(name)
      if (!this.#isHidden) {
        this.#connection.ask(this.id, "_NET_WM_STATE", [isOn ? 1 : 0, state, 0, byUser])
        return
      }
      const others = (await this.#states()).filter((other) => other !== state)
      this.#writeStates(isOn ? [...others, state] : others)
    })
  }

  #states(): Promise<number[]> {
    return this.#connection.readNumbers(this.id, "_NET_WM_STATE")
  }

  #writeStates(states: readonly number[]): void {
    this.#connection.write(this.id, "_NET_WM_STATE", "ATOM", states)
  }

  /**
   * The window manager needs a moment to take a window or to let it go. What we did to the window
   * meanwhile, it would undo: it clears the states of one that goes and maps one that comes.
   */
  #whenManaged(isManaged: boolean): Promise<void> {
    return this.#until(async () => {
      const [state = 0] = await this.#connection.readNumbers(this.id, "WM_STATE")
      return (state !== 0) === isManaged
    })
  }

  async #until(isSo: () => Promise<boolean>): Promise<void> {
    const deadline = performance.now() + managerLimitMs
    while (performance.now() < deadline && !(await isSo())) await wait(5)
  }

  #inTurn(step: () => Promise<void>): Promise<void> {
    this.#last = this.#last.then(step)
    return this.#last
  }
}

/** The smallest box around all. */
function extentOf(boxes: readonly Rectangle[]): Rectangle {
  if (boxes.length === 0) return { x: 0, y: 0, width: 0, height: 0 }
  const x = Math.min(...boxes.map((box) => box.x))
  const y = Math.min(...boxes.map((box) => box.y))
  const end = Math.max(...boxes.map((box) => box.x + box.width))
  const bottom = Math.max(...boxes.map((box) => box.y + box.height))
  return { x, y, width: end - x, height: bottom - y }
}
