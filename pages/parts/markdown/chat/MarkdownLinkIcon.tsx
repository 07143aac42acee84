import type { ReactNode } from "react"
import { NON_COPYABLE } from "../copying/nonCopyable.ts"

const INLINE_ICON_CLASSES = "inline size-[1em] align-[-0.125em]"

export interface MarkdownLinkIconProps {
  readonly renderIcon: (className: string) => ReactNode
}

/** The icon before the text of a link. It stays on the line of the first word. */
export function MarkdownLinkIcon({ renderIcon }: MarkdownLinkIconProps) {
  return (
    <span aria-hidden {...NON_COPYABLE}>
      {renderIcon(INLINE_ICON_CLASSES)}
      {"\u00a0"}
    </span>
  )
}
