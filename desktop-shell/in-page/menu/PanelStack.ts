import look from "../look.css?raw"
import { parseStyle } from "../parseStyle.ts"
import menuStyle from "./menu.css?raw"
import type { MenuItem } from "./MenuItem.ts"
import { MenuPanel, type MenuEntry } from "./MenuPanel.ts"
import { placeAtPoint, placeBeside, type Place } from "./placeMenu.ts"

interface MenuHit {
  readonly panel: MenuPanel | undefined
  readonly entry: MenuEntry | undefined
}

/** A menu and its open submenus, drawn over the page where the page's scripts cannot reach them. */
export class PanelStack {
  readonly host = document.createElement("div")
  readonly #root = this.host.attachShadow({ mode: "closed" })
  readonly #panels: MenuPanel[] = []

  constructor(style: string) {
    this.#root.adoptedStyleSheets = [look, menuStyle, style].map(parseStyle)
    const cover = document.createElement("div")
    cover.className = "cover"
    this.#root.append(cover)
    this.host.popover = "manual"
    // A page's own dialog locks out all that is not inside it.
    const layers = [...document.querySelectorAll("dialog:modal, :popover-open")]
    const parent = layers.at(-1) ?? document.documentElement
    parent.append(this.host)
    this.host.showPopover()
  }

  get isRightToLeft(): boolean {
    return getComputedStyle(this.host).direction === "rtl"
  }

  get isEmpty(): boolean {
    return this.#panels.length === 0
  }

  get last(): MenuPanel | undefined {
    return this.#panels.at(-1)
  }

  /** The one that keys work in: the last with an active entry. */
  get current(): MenuPanel | undefined {
    return this.#panels.findLast(({ active }) => active) ?? this.last
  }

  parentOf(panel: MenuPanel): MenuPanel | undefined {
    return this.#panels[this.#panels.indexOf(panel) - 1]
  }

  submenuOf(panel: MenuPanel): MenuPanel | undefined {
    return this.#panels[this.#panels.indexOf(panel) + 1]
  }

  at(point: Place): MenuHit {
    const target = this.#root.elementFromPoint(point.x, point.y)
    const panel = this.#panels.find(({ element }) => element.contains(target))
    return { panel, entry: panel?.entryOf(target) }
  }

  open(items: readonly MenuItem[], place: Place): MenuPanel {
    const panel = this.#draw(items)
    // A page may be enlarged as a whole; then its menus are too.
    const { currentCSSZoom: zoom } = this.host
    const scaled = { x: place.x / zoom, y: place.y / zoom }
    panel.moveTo(placeAtPoint(panel.box, scaled, this.#surroundings()))
    return panel
  }

  /** The submenu of the panel's active entry, if it has one. */
  openSubmenu(panel: MenuPanel): MenuPanel | undefined {
    const entry = panel.active
    if (entry?.item.type !== "submenu") return undefined
    const open = this.submenuOf(panel)
    if (open) return open
    const submenu = this.#draw(entry.item.items, entry)
    const beside = panel.box
    const top = beside.y + entry.element.offsetTop - panel.element.scrollTop
    submenu.moveTo(placeBeside(submenu.box, { ...beside, y: top }, this.#surroundings()))
    return submenu
  }

  closeSubmenusOf(panel: MenuPanel): void {
    this.#close(this.#panels.indexOf(panel) + 1)
  }

  /** The page below is within reach of the pointer again. */
  closeAll(): void {
    this.#close(0)
    this.#root.replaceChildren()
  }

  #draw(items: readonly MenuItem[], owner?: MenuEntry): MenuPanel {
    const panel = new MenuPanel(items, owner)
    this.#root.append(panel.element)
    this.#panels.push(panel)
    return panel
  }

  #close(level: number): void {
    for (const panel of this.#panels.splice(level)) panel.remove()
  }

  #surroundings() {
    const { offsetWidth: width, offsetHeight: height } = this.host
    return { window: { width, height }, isRightToLeft: this.isRightToLeft }
  }
}
