import { createElement, Fragment, type ReactNode } from "react"

/**
 * For the children of a button or a badge: their texts give way where room is short, and end in dots.
 * Elements among them keep their size.
 */
export function withShrinkingText(children: ReactNode): ReactNode {
  if (isText(children)) return shrinking(children)
  if (!Array.isArray(children) || !children.some(isText)) return children
  const pieces: ReactNode[] = []
  let text = ""
  const endText = () => {
    if (text) pieces.push(shrinking(text))
    text = ""
  }
  for (const child of children as ReactNode[]) {
    // Texts that follow each other are one, as in any other element.
    if (isText(child)) text += String(child)
    else {
      endText()
      pieces.push(child)
    }
  }
  endText()
  return createElement(Fragment, null, ...pieces)
}

function isText(node: unknown): node is string | number {
  return typeof node === "string" || typeof node === "number"
}

function shrinking(text: ReactNode): ReactNode {
  // Clipped sideways only: lines are low here, and letters reach below them.
  return <span className="min-w-0 overflow-x-clip text-ellipsis">{text}</span>
}
