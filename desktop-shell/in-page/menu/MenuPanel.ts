/*
 * Draws one list of menu entries and keeps track of which one is active. The constructor turns
 * items into elements and keeps those that aren't separators as entries, which pointer targets,
 * steps and typed text are matched against. Movement by key ends in reach, which activates an
 * entry and moves the focus, while activate alone only marks it. A panel with an owner also keeps
 * that entry's expanded state, from construction until remove.
 */
import { drawIcon } from "../drawIcon.ts"
import { findTyped } from "./findTyped.ts"
import type { MenuChoice, MenuItem, Submenu } from "./MenuItem.ts"
import type { Box, Place } from "./placeMenu.ts"

const checkIcon = "M5 12.5L10 17.5 19 7.5"
const arrowIcon = "M10 7l5 5-5 5"

export interface MenuEntry {
  readonly item: MenuChoice | Submenu
  readonly element: HTMLElement
}

/** One list of entries; at most one of them is active. */
export class MenuPanel {
  readonly element = document.createElement("div")
  readonly #entries: readonly MenuEntry[]
  readonly #owner: MenuEntry | undefined
  #active: MenuEntry | undefined

  /** A submenu has the entry that opened it as its owner. */
  constructor(items: readonly MenuItem[], owner?: MenuEntry) {
    // One choice that can be checked, even if it is unchecked now, gives all entries the check
    // icon, submenus included.
    const hasChecks = items.some((item) => item.type === "choice" && item.isChecked !== undefined)
    const entries: MenuEntry[] = []
    for (const item of items) {
      if (item.type === "separator") {
        this.element.append(drawSeparator())
        continue
      }
      const element = drawEntry(item, hasChecks)
      this.element.append(element)
      entries.push({ item, element })
    }
    this.#entries = entries
    this.element.className = "menu"
    this.element.role = "menu"
    // Focusable by script but not by Tab; reach needs this when there is no entry to focus.
    this.element.tabIndex = -1
    this.#owner = owner
    if (owner) {
      this.element.ariaLabel = owner.item.label
      owner.element.ariaExpanded = "true"
    }
  }

  /** Where it lies in its layout: it may still be moving there. */
  get box(): Box {
    // Offsets leave out CSS transforms, which getBoundingClientRect would include.
    const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = this.element
    return { x: offsetLeft, y: offsetTop, width: offsetWidth, height: offsetHeight }
  }

  get active(): MenuEntry | undefined {
    return this.#active
  }

  entryOf(target: Element | null): MenuEntry | undefined {
    // A label or icon inside an entry counts as the entry. A separator, the panel's own edge or
    // null gives undefined.
    return this.#entries.find(({ element }) => element.contains(target))
  }

  moveTo({ x, y }: Place): void {
    this.element.style.left = `${x}px`
    this.element.style.top = `${y}px`
  }

  remove(): void {
    this.element.remove()
    if (this.#owner) this.#owner.element.ariaExpanded = "false"
  }

  /**
   * Leaves the focus where it is. Undefined leaves no entry active.
   */
  activate(entry: MenuEntry | undefined): void {
    // Removed before it is added below, so activating the same entry again keeps its mark.
    this.#active?.element.classList.remove("is-active")
    this.#active = entry
    entry?.element.classList.add("is-active")
  }

  /** By key: the focus goes along, so that screen readers tell where it is. */
  reach(entry: MenuEntry | undefined): void {
    this.activate(entry)
    // Without an entry the panel itself takes the focus, so it doesn't stay on an entry that is no
    // longer active.
    const element = entry?.element ?? this.element
    element.focus({ preventScroll: true })
    element.scrollIntoView({ block: "nearest" })
  }

  /** To the next or the previous one that can be chosen, around the ends. */
  step(direction: 1 | -1): void {
    const usable = this.#usable()
    const active = usable.findIndex((entry) => entry === this.#active)
    // Adding the length keeps the remainder from going negative: with three usable entries, a step
    // back from 0 gives (0 - 1 + 3) % 3 = 2, and one forward from 2 gives 0.
    if (active < 0) this.stepToEnd(direction > 0 ? "first" : "last")
    else this.reach(usable[(active + direction + usable.length) % usable.length])
  }

  stepToEnd(end: "first" | "last"): void {
    // If nothing can be chosen, at gives undefined and the focus goes to the panel.
    this.reach(this.#usable().at(end === "first" ? 0 : -1))
  }

  stepToTyped(typed: string): void {
    const usable = this.#usable()
    // Built from the usable entries, so that the index found fits that list and not #entries.
    // Without a match the active entry is reached again.
    const labels = usable.map(({ item }) => item.label)
    const active = usable.findIndex((entry) => entry === this.#active)
    this.reach(usable[findTyped(labels, typed, active)] ?? this.#active)
  }

  entryWithAccessKey(key: string): MenuEntry | undefined {
    // Upper and lower case are the same here. Disabled submenus are passed over, and of two with
    // the same key the first wins.
    return this.#usable().find(
      ({ item }) => item.type === "submenu" && item.accessKey?.toLowerCase() === key.toLowerCase()
    )
  }

  #usable(): MenuEntry[] {
    return this.#entries.filter(({ item }) => item.isEnabled)
  }
}

function drawSeparator(): HTMLElement {
  const separator = document.createElement("div")
  separator.className = "separator"
  separator.role = "separator"
  return separator
}

function drawEntry(item: MenuChoice | Submenu, hasChecks: boolean): HTMLElement {
  const entry = document.createElement("div")
  const isCheckbox = item.type === "choice" && item.isChecked !== undefined
  entry.className = "entry"
  entry.role = isCheckbox ? "menuitemcheckbox" : "menuitem"
  entry.tabIndex = -1
  // A disabled entry is still drawn and found by entryOf; only #usable leaves it out.
  if (!item.isEnabled) entry.ariaDisabled = "true"
  if (isCheckbox) entry.ariaChecked = String(item.isChecked)
  if (hasChecks) entry.append(drawIcon(checkIcon, "check"))

  const label = document.createElement("span")
  label.className = "label"
  label.append(...(item.type === "submenu" ? underline(item.label, item.accessKey) : [item.label]))
  entry.append(label)

  if (item.type === "submenu") {
    entry.ariaHasPopup = "menu"
    // Becomes "true" when a panel is constructed with this entry as its owner.
    entry.ariaExpanded = "false"
    entry.append(drawIcon(arrowIcon, "arrow"))
  } else if (item.keys) {
    const keys = document.createElement("span")
    keys.className = "keys"
    keys.append(item.keys)
    entry.append(keys)
  }
  return entry
}

function underline(label: string, accessKey: string | undefined): (Node | string)[] {
  // The first occurrence counts, in either case: "Edit" with the key "D" gives "E", an underlined
  // "d" and "it". A key that is missing or not in the label leaves the label whole.
  const at = accessKey ? label.toLowerCase().indexOf(accessKey.toLowerCase()) : -1
  if (at < 0) return [label]
  const letter = document.createElement("u")
  letter.append(label.charAt(at))
  return [label.slice(0, at), letter, label.slice(at + 1)]
}
