import type { ReactNode } from "react"
import { parseWebUrl } from "#shared/desktop/links/index.ts"

export interface ExecutionDetailLinkProps {
  readonly href: string
  readonly label: ReactNode
}

/** Leads out of the app, to what the service knows of a run. */
export function ExecutionDetailLink({ href, label }: ExecutionDetailLinkProps) {
  // Whoever writes workflows writes their addresses, too.
  if (!parseWebUrl(href)) return label
  return (
    <a href={href} target="_blank" rel="noreferrer" className="text-link underline">
      {label}
    </a>
  )
}
