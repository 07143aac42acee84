import { useCallback, type ReactNode } from "react"
import { useBotLinkOpener, useOpenUriWith } from "../../../parts/links/index.ts"
import { PanelDockMenus } from "../../../parts/panels/index.ts"
import { useTrackWorkChatLinkOpen } from "../../../talk/message-parts/index.ts"

const noMenus = [] as const

/** A work chat has no collections. Web pages open as the links of its answers do. */
export function WorkDockMenus({ children }: { readonly children: ReactNode }) {
  const { openUri } = useOpenUriWith(
    useBotLinkOpener(useTrackWorkChatLinkOpen()),
    "chat_link",
    "toast"
  )
  const openAddress = useCallback(
    (address: string) => {
      const url = URL.parse(address)
      if (url) void openUri(url)
    },
    [openUri]
  )
  return (
    <PanelDockMenus menus={noMenus} openAddress={openAddress}>
      {children}
    </PanelDockMenus>
  )
}
