import { useRef, type ReactNode } from "react"
import { SidebarListMotion } from "./SidebarListMotion.tsx"
import { SidebarMenu } from "./SidebarMenu.tsx"
import { useIsNear } from "./useIsNear.ts"

/** So many items are drawn or left out together. */
const itemsInPart = 20
const rowHeightPx = 28

const countOne = () => 1

export interface SidebarLongListProps<Item> {
  readonly items: readonly Item[]
  /** How many rows an item has, where that is not one. */
  readonly countRows?: ((item: Item) => number) | undefined
  /** Draws an item, with a key. */
  readonly children: (item: Item) => ReactNode
}

/** Rows of a sidebar, however many there are: only those near the visible part are drawn. */
export function SidebarLongList<Item>({ items, ...partProps }: SidebarLongListProps<Item>) {
  const count = Math.ceil(items.length / itemsInPart)
  return Array.from({ length: count }, (_, index) => (
    <SidebarLongListPart
      // The parts are places, whatever stands there.
      key={index}
      {...partProps}
      items={items.slice(index * itemsInPart, (index + 1) * itemsInPart)}
      // So that the End key finds the last row.
      isAlwaysDrawn={index === 0 || index === count - 1}
    />
  ))
}

function SidebarLongListPart<Item>({
  items,
  countRows = countOne,
  isAlwaysDrawn,
  children
}: SidebarLongListProps<Item> & { readonly isAlwaysDrawn: boolean }) {
  const box = useRef<HTMLDivElement>(null)
  const isNear = useIsNear(box, !isAlwaysDrawn)
  const isDrawn = isAlwaysDrawn || isNear
  const rowCount = isDrawn ? 0 : items.reduce((sum, item) => sum + countRows(item), 0)
  return (
    <div ref={box} style={isDrawn ? undefined : { height: rowCount * rowHeightPx }}>
      {isDrawn && (
        <SidebarListMotion listKey="part">
          <SidebarMenu>{items.map(children)}</SidebarMenu>
        </SidebarListMotion>
      )}
    </div>
  )
}
