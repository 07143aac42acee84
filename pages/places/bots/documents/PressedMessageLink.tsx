import { useEffect, useRef } from "react"
import { MessageLink } from "../../../talk/message-parts/index.ts"

/** For editors, which draw their links themselves: one that asks first is pressed in place of the editor's own. */
export function PressedMessageLink({ href }: { readonly href: string }) {
  const place = useRef<HTMLSpanElement>(null)
  useEffect(() => place.current?.querySelector("a")?.click(), [])
  return (
    <span ref={place} aria-hidden className="fixed size-0 overflow-hidden">
      <MessageLink href={href} tabIndex={-1} />
    </span>
  )
}
