import { useCallback, type ReactNode } from "react"
import { PanelDockMenus } from "../../../panels/dock/index.ts"
import { useScopedWebAddressOpener } from "../../../parts/links/index.ts"

const noMenus = [] as const

/** A work chat has no collections. Web pages open where its user wants them. */
export function WorkDockMenus({ children }: { readonly children: ReactNode }) {
  const open = useScopedWebAddressOpener()
  const openAddress = useCallback(
    (address: string) => {
      const url = URL.parse(address)
      if (url) void open(url)
    },
    [open]
  )
  return (
    <PanelDockMenus menus={noMenus} openAddress={openAddress}>
      {children}
    </PanelDockMenus>
  )
}
