import type { PickerRequest, ViewPicture, ViewPlace, ViewReport } from "./messages.ts"
import { ViewScreen } from "./ViewScreen.ts"

const events = [
  "pointermove",
  "pointerdown",
  "pointerup",
  "pointercancel",
  "mousedown",
  "mouseup",
  "mousemove",
  "click",
  "auxclick",
  "dblclick",
  "contextmenu",
  "keydown",
  "keypress",
  "keyup"
]

/**
 * The embedded views over one document. The page's own shortcuts and menus never hear what the user
 * does in them, so create it before the page's scripts run.
 */
export class ViewScreens {
  readonly #screens = new Map<number, ViewScreen>()
  readonly #report: (report: ViewReport) => void
  readonly #receive = (event: Event): void => {
    if (this.#screens.size === 0 || !event.isTrusted) return
    const isTaken = Array.from(this.#screens.values()).some((screen) => screen.receive(event))
    if (isTaken) event.stopImmediatePropagation()
  }

  constructor(report: (report: ViewReport) => void) {
    this.#report = report
    for (const type of events) window.addEventListener(type, this.#receive, { capture: true })
  }

  /** Null takes the view away. */
  place(view: number, place: ViewPlace | null): void {
    const screen = this.#screens.get(view)
    if (place) (screen ?? this.#add(view)).place(place)
    else {
      this.#screens.delete(view)
      screen?.remove()
    }
  }

  show(picture: ViewPicture): void {
    // One that the browser cannot read is left out; the next one follows.
    this.#screens
      .get(picture.view)
      ?.show(picture)
      .catch(() => {})
  }

  clear(view: number): void {
    this.#screens.get(view)?.clear()
  }

  focus(view: number): void {
    this.#screens.get(view)?.focus()
  }

  moveField(view: number, x: number, y: number): void {
    this.#screens.get(view)?.moveField(x, y)
  }

  findFocused(): number | null {
    const [focused] = Array.from(this.#screens).find(([, screen]) => screen.hasFocus) ?? []
    return focused ?? null
  }

  setCursor(view: number, cursor: string): void {
    this.#screens.get(view)?.setCursor(cursor)
  }

  openPicker(view: number, request: PickerRequest): void {
    this.#screens.get(view)?.openPicker(request)
  }

  #add(view: number): ViewScreen {
    const screen = new ViewScreen((news) => this.#report({ type: "view", view, news }))
    this.#screens.set(view, screen)
    return screen
  }
}
