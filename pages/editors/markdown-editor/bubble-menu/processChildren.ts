/*
 * Turns React children into a flat list of menu entries: fragments are opened, each child gets a
 * type and a key, then needless separators go.
 */
import { Children, Fragment, isValidElement, type ReactNode } from "react"

export type BubbleMenuEntry =
  | { readonly type: "item"; readonly key: string; readonly element: ReactNode }
  | { readonly type: "separator"; readonly key: string }

/** Stands between two groups of a menu. */
export function BubbleMenuSeparator(): null {
  return null
}

/** The entries of a menu: separators only where there is something on both sides. */
export function processChildren(children: ReactNode): BubbleMenuEntry[] {
  const entries = flatten(children).map((element, position): BubbleMenuEntry =>
    isSeparator(element)
      ? { type: "separator", key: `sep-${position}` }
      : { type: "item", key: `item-${position}`, element }
  )
  // Looks at the neighbour before filtering, so the first of several separators in a row stays and
  // a leading one goes.
  const parted = entries.filter(
    ({ type }, index) => type === "item" || entries[index - 1]?.type === "item"
  )
  // No two separators are adjacent by now, so one cut is enough.
  return parted.at(-1)?.type === "separator" ? parted.slice(0, -1) : parted
}

function flatten(children: ReactNode): ReactNode[] {
  return Children.toArray(children).flatMap((child) => {
    // `toArray` drops null and booleans, but keeps empty strings.
    if (child === "") return []
    const isFragment = isValidElement<{ children?: ReactNode }>(child) && child.type === Fragment
    return isFragment ? flatten(child.props.children) : [child]
  })
}

function isSeparator(element: ReactNode): boolean {
  return isValidElement(element) && element.type === BubbleMenuSeparator
}
