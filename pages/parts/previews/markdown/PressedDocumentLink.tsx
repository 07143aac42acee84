import { useEffect, useRef } from "react"
import { MarkdownLink } from "./MarkdownLink.tsx"

export interface PressedDocumentLinkProps {
  readonly href: string
  /** In the window: where the link was pressed. Menus open there. */
  readonly place: { readonly left: number; readonly bottom: number }
}

/**
 * For editors, which draw their links themselves. The links of a preview know what to ask and where to open, so
 * one of them is pressed in place of the editor's own. Another key presses again.
 */
export function PressedDocumentLink({ href, place }: PressedDocumentLinkProps) {
  const box = useRef<HTMLSpanElement>(null)
  useEffect(() => box.current?.querySelector("a")?.click(), [])
  return (
    <span
      ref={box}
      aria-hidden
      className="fixed size-0 overflow-hidden"
      style={{ left: place.left, top: place.bottom }}
    >
      <MarkdownLink href={href} tabIndex={-1} />
    </span>
  )
}
