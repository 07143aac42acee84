import {
  Children,
  Fragment,
  isValidElement,
  type ElementType,
  type ReactElement,
  type ReactNode
} from "react"

/** Which component marks which slot: `{ tooltip: SivoButtonTooltip }`. */
export type SlotsDefinition = Readonly<Record<string, ElementType>>

export type SlotLists<Definition extends SlotsDefinition> = {
  readonly [Slot in keyof Definition]: ReactElement[]
} & { readonly main: ReactNode[] }

/** Sorts children by the component that they are made of; what belongs to no slot is in `main`. */
export function createSlotLists<const Definition extends SlotsDefinition>(
  children: ReactNode,
  slotsDefinition: Definition
): SlotLists<Definition> {
  const lists: Record<string, ReactNode[]> = { main: [] }
  for (const slot of Object.keys(slotsDefinition)) lists[slot] = []
  forEachSlottedChild(children, slotsDefinition, (child, slot = "main") => {
    lists[slot]?.push(child)
  })
  return lists as SlotLists<Definition>
}

/** Calls `onChild` for every child in order. The children of a fragment count as standing in its place. */
function forEachSlottedChild(
  children: ReactNode,
  slotsDefinition: SlotsDefinition,
  onChild: (child: ReactNode, slotName: string | undefined) => void
): void {
  const slots = new Map<unknown, string>()
  for (const [slot, component] of Object.entries(slotsDefinition)) slots.set(component, slot)
  visit(children)

  function visit(nodes: ReactNode): void {
    Children.forEach(nodes, (child) => {
      if (!isValidElement<{ readonly children?: ReactNode }>(child)) onChild(child, undefined)
      else if (child.type === Fragment) visit(child.props.children)
      else onChild(child, slots.get(child.type) ?? slots.get(unwrapLazy(child.type)))
    })
  }
}

/* oxlint-disable no-underscore-dangle -- these are React's own names */
const lazyMarker = Symbol.for("react.lazy")

/** The component behind a lazy one that has loaded; any other type is given back as it is. */
export function unwrapLazy(type: unknown): unknown {
  const lazy = type as {
    readonly $$typeof?: symbol
    readonly _init?: (payload: unknown) => unknown
    readonly _payload?: unknown
  } | null
  if (lazy?.$$typeof !== lazyMarker || !lazy._init) return type
  try {
    return lazy._init(lazy._payload)
  } catch {
    // Still loading, or failed to load: it then marks no slot.
    return type
  }
}
