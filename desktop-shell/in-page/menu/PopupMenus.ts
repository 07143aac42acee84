import type { MenuItem } from "./MenuItem.ts"
import { OpenMenu } from "./OpenMenu.ts"
import type { Place } from "./placeMenu.ts"

export interface MenuRequest {
  readonly items: readonly MenuItem[]
  /** From the side where the page's lines begin; without it the menu opens at the pointer. */
  readonly place?: Place
  /** The app's own style sheet, see look.css. */
  readonly style: string
}

const pointerEvents = [
  "pointermove",
  "pointerdown",
  "pointerup",
  "pointercancel",
  "mousedown",
  "mouseup",
  "click",
  "auxclick",
  "dblclick",
  "contextmenu"
]
const keyEvents = ["keydown", "keypress", "keyup"]
const focusEvents = ["focus", "blur", "focusin", "focusout"]

/**
 * The menus of one document, at most one at a time. The page never notices them: its own dialogs,
 * focus traps and shortcuts would close over a press, a key or a focus that is meant for a menu.
 * That takes the first listeners of the document, so create it before the page's scripts run.
 */
export class PopupMenus {
  #open: OpenMenu | null = null
  #pointer: Place = { x: 0, y: 0 }
  #isLastInputKey = false

  constructor() {
    const receive = (event: Event) => this.#receive(event)
    for (const type of [...pointerEvents, ...keyEvents, ...focusEvents]) {
      window.addEventListener(type, receive, { capture: true })
    }
  }

  /** The number of the chosen entry, or null. */
  async open({ items, place, style }: MenuRequest): Promise<number | null> {
    this.#open?.close(null)
    const menu = new OpenMenu(items, place ? fromStart(place) : this.#pointer, style)
    this.#open = menu
    // After a press the focus stays where it is, and with it the selection that the user sees.
    if (this.#isLastInputKey) menu.focus()
    const chosen = await menu.choice
    if (this.#open === menu) this.#open = null
    return chosen
  }

  #receive(event: Event): void {
    if (!event.isTrusted) return
    if (event.type === "pointerdown") this.#isLastInputKey = false
    if (event.type === "keydown") this.#isLastInputKey = true
    if (this.#open?.receive(event)) event.stopImmediatePropagation()
    if (event instanceof MouseEvent) this.#pointer = { x: event.clientX, y: event.clientY }
  }
}

function fromStart({ x, y }: Place): Place {
  const isRightToLeft = getComputedStyle(document.documentElement).direction === "rtl"
  return { x: isRightToLeft ? window.innerWidth - x : x, y }
}
