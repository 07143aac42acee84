import type { MenuItem } from "../in-page/menu/MenuItem.ts"

/** A value with its type, as the bus writes it. */
export type Typed = readonly [signature: string, value: unknown]

/** An entry of a menu that the desktop draws. */
export interface MenuNode {
  readonly id: number
  readonly properties: Readonly<Record<string, Typed>>
  readonly children: readonly MenuNode[]
  /** The number of what can be chosen here. */
  readonly choice?: number
}

/** The whole menu as one node, which has the number 0; the numbers of the others begin at `firstId`. */
export function layOutMenu(items: readonly MenuItem[], firstId: number): MenuNode {
  let nextId = firstId
  const layOut = (item: MenuItem): MenuNode => {
    const id = nextId++
    if (item.type === "separator") {
      return { id, properties: { type: ["s", "separator"] }, children: [] }
    }
    const properties: Record<string, Typed> = {
      label: ["s", escapeMnemonics(item.label)],
      ...(!item.isEnabled && { enabled: ["b", false] })
    }
    if (item.type === "submenu") {
      const children = item.items.map(layOut)
      return { id, properties: { ...properties, ...hasChildren }, children }
    }
    if (item.isChecked !== undefined) {
      properties["toggle-type"] = ["s", "checkmark"]
      properties["toggle-state"] = ["i", item.isChecked ? 1 : 0]
    }
    return { id, properties, children: [], choice: item.id }
  }
  return { id: 0, properties: hasChildren, children: items.map(layOut) }
}

const hasChildren: MenuNode["properties"] = { "children-display": ["s", "submenu"] }

/** A single "_" would underline the letter after it. */
const escapeMnemonics = (label: string): string => label.replaceAll("_", "__")
