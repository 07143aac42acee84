import { cn } from "../../../base/design-system/index.ts"

interface StickyHeader {
  readonly isEnabled: boolean
  readonly baseClassName?: string | undefined
}

/** Keeps the header of a card in sight while its content is scrolled. Not for the reading column. */
export function useStickyHeader({ isEnabled, baseClassName = "" }: StickyHeader) {
  const place = isEnabled ? "sticky top-0 z-10 bg-card/80 backdrop-blur-sm" : "bg-card"
  return { headerClassName: cn(baseClassName, place) }
}
