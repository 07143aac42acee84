import { isOnTheWay } from "./isOnTheWay.ts"
import type { MenuItem } from "./MenuItem.ts"
import type { MenuEntry, MenuPanel } from "./MenuPanel.ts"
import { PanelStack } from "./PanelStack.ts"
import type { Place } from "./placeMenu.ts"

/** So that a pointer that only passes opens no submenu. */
const submenuDelayMs = 120
/** A pointer that rests on its way to a submenu means what is below it after all. */
const restMs = 250
/** A letter after this time begins a new word. */
const typingPauseMs = 700

/** One menu on the screen: what keys and pointer do in it. */
export class OpenMenu {
  readonly choice: Promise<number | null>
  readonly #settle: (chosen: number | null) => void
  readonly #stack: PanelStack
  readonly #focusBefore = focusedElement()
  readonly #ending = new AbortController()
  #pointer: Place
  /** Where the pointer last was on the active entry. */
  #departure: Place
  #submenuTimer = 0
  #restTimer = 0
  #typed = { text: "", at: 0 }

  constructor(items: readonly MenuItem[], place: Place, style: string) {
    const { promise, resolve } = Promise.withResolvers<number | null>()
    this.choice = promise
    this.#settle = resolve
    this.#pointer = place
    this.#departure = place
    this.#stack = new PanelStack(style)
    this.#stack.open(items, place)

    const { signal } = this.#ending
    window.addEventListener("resize", () => this.close(null), { signal })
    // A page that locks its scrolling would lock a long menu's too.
    window.addEventListener("wheel", keepFromPage, { signal, capture: true, passive: true })
  }

  /** As after a key: the first entry is active and has the focus. */
  focus(): void {
    this.#stack.last?.stepToEnd("first")
  }

  close(chosen: number | null): void {
    this.#ending.abort()
    clearTimeout(this.#submenuTimer)
    clearTimeout(this.#restTimer)
    const { host } = this.#stack
    if (document.activeElement === host) this.#focusBefore?.focus({ preventScroll: true })
    host.remove()
    this.#settle(chosen)
  }

  /** Whether the event is for the menu alone. */
  receive(event: Event): boolean {
    if (event instanceof KeyboardEvent) {
      event.preventDefault()
      if (event.type === "keydown") this.#pressKey(event)
      return true
    }
    if (event instanceof FocusEvent) {
      if (event.type === "blur" && event.target === window) this.close(null)
      const { host } = this.#stack
      return event.target === host || event.relatedTarget === host
    }
    return event instanceof MouseEvent && this.#usePointer(event)
  }

  #usePointer(event: MouseEvent): boolean {
    const pointer = { x: event.clientX, y: event.clientY }
    switch (event.type) {
      case "pointermove": {
        // A menu that appears under a still pointer makes the browser report a move too.
        const hasMoved = pointer.x !== this.#pointer.x || pointer.y !== this.#pointer.y
        this.#pointer = pointer
        if (hasMoved) this.#follow(pointer)
        break
      }
      case "pointerdown":
        if (this.#stack.at(pointer).panel) this.#follow(pointer)
        // The rest of the press must not reach the page either, so the menu ends after it.
        else this.#stack.closeAll()
        break
      case "contextmenu":
        // A secondary press elsewhere opens the next menu there.
        if (this.#stack.isEmpty) return false
        event.preventDefault()
        break
      case "pointerup":
      case "pointercancel":
        // Later, since a click may follow.
        if (this.#stack.isEmpty) setTimeout(() => this.close(null))
        break
      case "click":
      case "auxclick":
        this.#click(pointer)
        event.preventDefault()
        break
      default:
        // Most of all a press on the menu, which would take the focus and the selection.
        event.preventDefault()
    }
    return true
  }

  #click(pointer: Place): void {
    const { panel, entry } = this.#stack.at(pointer)
    // The press that opened the menu may end over it: then no entry is active yet.
    if (!panel || !entry || entry !== panel.active) return
    if (entry.item.type === "submenu") this.#stack.openSubmenu(panel)
    else this.close(entry.item.id)
  }

  #follow(pointer: Place): void {
    clearTimeout(this.#restTimer)
    const { panel, entry } = this.#stack.at(pointer)
    const submenu = panel && this.#stack.submenuOf(panel)
    if (!panel) this.#stack.last?.activate(undefined)
    else if (entry && entry === panel.active) this.#departure = pointer
    else if (
      submenu &&
      isOnTheWay(this.#departure, pointer, submenu.element.getBoundingClientRect())
    ) {
      this.#restTimer = window.setTimeout(() => this.#pointAt(panel, entry), restMs)
    } else this.#pointAt(panel, entry)
  }

  #pointAt(panel: MenuPanel, entry: MenuEntry | undefined): void {
    clearTimeout(this.#submenuTimer)
    this.#stack.closeSubmenusOf(panel)
    panel.activate(entry?.item.isEnabled ? entry : undefined)
    this.#departure = this.#pointer
    this.#submenuTimer = window.setTimeout(() => this.#stack.openSubmenu(panel), submenuDelayMs)
  }

  #pressKey(event: KeyboardEvent): void {
    const panel = this.#stack.current
    if (!panel) return
    const enter = () => this.#enterSubmenu(panel)
    const leave = () => this.#leaveSubmenu(panel)
    const close = () => this.close(null)
    const { isRightToLeft } = this.#stack
    const actions: Readonly<Record<string, () => void>> = {
      ArrowDown: () => panel.step(1),
      ArrowUp: () => panel.step(-1),
      Home: () => panel.stepToEnd("first"),
      End: () => panel.stepToEnd("last"),
      ArrowRight: isRightToLeft ? leave : enter,
      ArrowLeft: isRightToLeft ? enter : leave,
      Enter: () => this.#choose(panel, panel.active),
      Escape: this.#stack.parentOf(panel) ? leave : close,
      Tab: close,
      Alt: close,
      F10: close
    }
    const act = actions[event.key]
    if (act) act()
    else if (event.key.length === 1 && !event.ctrlKey && !event.metaKey) this.#type(panel, event)
  }

  #type(panel: MenuPanel, { key, timeStamp }: KeyboardEvent): void {
    const isSameWord = timeStamp - this.#typed.at < typingPauseMs
    const meant = panel.entryWithAccessKey(key)
    if (meant) {
      panel.activate(meant)
      this.#enterSubmenu(panel)
    } else if (key === " " && !isSameWord) this.#choose(panel, panel.active)
    else {
      this.#typed = { text: isSameWord ? this.#typed.text + key : key, at: timeStamp }
      panel.stepToTyped(this.#typed.text)
    }
  }

  #choose(panel: MenuPanel, entry: MenuEntry | undefined): void {
    if (entry?.item.type === "submenu") this.#enterSubmenu(panel)
    else if (entry) this.close(entry.item.id)
  }

  #enterSubmenu(panel: MenuPanel): void {
    this.#stack.openSubmenu(panel)?.stepToEnd("first")
  }

  #leaveSubmenu(panel: MenuPanel): void {
    const parent = this.#stack.parentOf(panel)
    if (!parent) return
    this.#stack.closeSubmenusOf(parent)
    parent.reach(parent.active)
  }
}

function keepFromPage(event: Event): void {
  event.stopImmediatePropagation()
}

/** Also inside a page's own components, as far as they are open. */
function focusedElement(): HTMLElement | null {
  let focused = document.activeElement
  while (focused?.shadowRoot?.activeElement) focused = focused.shadowRoot.activeElement
  return focused instanceof HTMLElement ? focused : null
}
