import type { CSSProperties, ReactNode } from "react"
import { readLinkAddress } from "./readLinkAddress.ts"

/** Asks before it leaves the app. */
export type OpenLink = (url: URL) => void

interface WorkbookLinkProps {
  /** Without one that can be opened, only the children are there. */
  readonly address: string | undefined
  readonly onOpen: OpenLink
  readonly style?: CSSProperties
  readonly children: ReactNode
}

/** What a link of the file stands on. The browser never follows it by itself. */
export function WorkbookLink({ address, onOpen, style, children }: WorkbookLinkProps) {
  const url = readLinkAddress(address)
  if (!url) return children
  return (
    <a
      role="link"
      tabIndex={0}
      title={url.href}
      className="pointer-events-auto cursor-pointer"
      style={style}
      onClick={() => onOpen(url)}
      onKeyDown={({ key }) => key === "Enter" && onOpen(url)}
    >
      {children}
    </a>
  )
}
