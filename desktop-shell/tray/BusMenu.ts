/*
 * Serves a menu over D-Bus. `show` turns entries into a tree of numbered nodes and announces a new
 * revision; the panel then fetches the tree through calls that `#answer` handles. A click comes
 * back as the number of a node, whose `choice` is the place of the entry in `#choices`. So the
 * nodes and the choices must come from the same call of `show`.
 */
import type { MenuEntry } from "../interface/Menu.ts"
import { drawMenu, type ChosenEntry } from "../menus/drawMenu.ts"
import { englishTexts } from "../menus/englishTexts.ts"
import type { Bus, BusAnswer, BusCall } from "../system/bus/Bus.ts"
import { layOutMenu, type MenuNode, type Typed } from "./layOutMenu.ts"
import { readProperties } from "./readProperties.ts"

const menuInterface = "com.canonical.dbusmenu"

/** A menu that the desktop's panel draws. It asks for the entries and tells what was chosen. */
export class BusMenu {
  readonly #path: string
  #bus: Bus | null = null
  #revision = 1
  /**
   * The items shown last, as JSON. It starts as the empty list that `#root` is laid out from.
   */
  #drawn = "[]"
  #root: MenuNode = layOutMenu([], 1)
  #nodes = new Map<number, MenuNode>()
  #choices: readonly ChosenEntry[] = []

  constructor(path: string) {
    this.#path = path
  }

  serve(bus: Bus): void {
    this.#bus = bus
    bus.serve(this.#path, (call) => this.#answer(bus, call))
  }

  /** Says nothing on the bus when the user would see the same menu. */
  show(entries: readonly MenuEntry[]): void {
    const { items, choices } = drawMenu(entries, englishTexts)
    // Replaced even when the menu looks the same, because its entries can bring other `onClick`
    // functions.
    this.#choices = choices
    const drawn = JSON.stringify(items)
    if (drawn === this.#drawn) return
    this.#drawn = drawn
    // A press on an entry of the menu before must not choose another one, so no number comes back.
    this.#root = layOutMenu(items, Math.max(0, ...this.#nodes.keys()) + 1)
    // The root is in the map too, under 0. If the menu before had the numbers 1 to 3, this one
    // begins at 4.
    this.#nodes = new Map(allNodes(this.#root).map((node) => [node.id, node]))
    this.#revision++
    const changed = [this.#revision, this.#root.id]
    // Before `serve` there is no bus to tell. The panel gets the current tree whenever it asks.
    this.#bus?.tell({ path: this.#path, interface: menuInterface }, "LayoutUpdated", "ui", changed)
  }

  #answer(bus: Bus, { interface: name, member, body }: BusCall): BusAnswer | null {
    if (name !== menuInterface) {
      return readProperties(bus, { [menuInterface]: menuProperties }, { member, body })
    }
    const toVariants = ({ properties }: MenuNode) =>
      Object.fromEntries(Object.entries(properties).map(([key, it]) => [key, bus.variant(...it)]))
    // A depth of 1 gives the children with empty lists of their own. A depth of -1 never counts
    // down to 0 and so gives the whole tree. Children travel as variants, since a D-Bus signature
    // cannot contain itself.
    const toLayout = (node: MenuNode, depth: number): unknown[] => [
      node.id,
      toVariants(node),
      depth === 0
        ? []
        : node.children.map((child) => bus.variant("(ia{sv}av)", toLayout(child, depth - 1)))
    ]
    switch (member) {
      case "GetLayout": {
        const [parent, depth] = body as readonly [number, number]
        // Before the first new menu the map is empty, so even 0 is found only through the
        // fallback.
        const node = this.#nodes.get(parent) ?? this.#root
        return ["u(ia{sv}av)", [this.#revision, toLayout(node, depth)]]
      }
      case "GetGroupProperties": {
        const [ids] = body as readonly [readonly number[]]
        // Numbers that are not in the current menu are left out of the answer.
        const nodes = ids.flatMap((id) => this.#nodes.get(id) ?? [])
        return ["a(ia{sv})", [nodes.map((node) => [node.id, toVariants(node)])]]
      }
      case "GetProperty": {
        const [id, key] = body as readonly [number, string]
        const property = this.#nodes.get(id)?.properties[key]
        return ["v", [bus.variant(...(property ?? (["s", ""] as const)))]]
      }
      case "Event":
        this.#hear(body as unknown as MenuEvent)
        return ["", []]
      case "EventGroup":
        for (const event of (body as readonly [readonly MenuEvent[]])[0]) this.#hear(event)
        return ["ai", [[]]]
      case "AboutToShow":
        // No update is needed before the menu opens: `show` has already announced each change.
        return ["b", [false]]
      case "AboutToShowGroup":
        return ["aiai", [[], []]]
      default:
        return null
    }
  }

  #hear([id, kind]: MenuEvent): void {
    // The first choice can be 0, so both steps compare with undefined. Events of other kinds and
    // nodes without a choice, such as separators, end here.
    const choice = kind === "clicked" ? this.#nodes.get(id)?.choice : undefined
    const entry = choice === undefined ? undefined : this.#choices[choice]
    // Roles are done to a window, and this menu has none.
    if (entry && entry.type !== "role") entry.onClick(null)
  }
}

type MenuEvent = readonly [id: number, kind: string, ...unknown[]]

const menuProperties: Readonly<Record<string, Typed>> = {
  Version: ["u", 3],
  Status: ["s", "normal"],
  TextDirection: ["s", "ltr"],
  IconThemePath: ["as", []]
}

/**
 * Each node comes before its children, the root first.
 */
const allNodes = (node: MenuNode): readonly MenuNode[] => [node, ...node.children.flatMap(allNodes)]
