import type { ReactNode } from "react"
import { cn, SivoScrollArea } from "../../../base/design-system/index.ts"
import { useIsScrolled } from "../documents/useIsScrolled.ts"

/** Fills a page below its introduction. An edge stands between them once something has gone under it. */
export function PlaceScrollArea({ children }: { readonly children: ReactNode }) {
  const { value: isScrolled, viewportRef } = useIsScrolled()
  return (
    <SivoScrollArea
      type="scroll"
      viewportRef={viewportRef}
      className={cn("size-full border-t border-transparent", isScrolled && "border-default")}
    >
      {children}
    </SivoScrollArea>
  )
}
