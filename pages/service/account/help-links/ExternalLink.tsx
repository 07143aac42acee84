/*
 * Renders an underlined link that opens in a new tab, whatever origin its address has.
 */
import type { ReactNode } from "react"

export interface ExternalLinkProps {
  readonly href: string
  readonly children: ReactNode
}

/** Within a text. */
export function ExternalLink({ href, children }: ExternalLinkProps) {
  return (
    <a href={href} target="_blank" rel="noopener noreferrer" className="underline">
      {children}
    </a>
  )
}
