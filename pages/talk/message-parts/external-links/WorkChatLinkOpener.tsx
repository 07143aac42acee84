import type { ReactNode } from "react"
import { LinkOpenerProvider, useBotLinkOpener } from "../../../parts/links/index.ts"
import { useTrackWorkChatLinkOpen } from "./useTrackWorkChatLinkOpen.ts"

/** Lets the desktop open the links of one message, and notes what became of them. */
export function WorkChatLinkOpener({ children }: { readonly children: ReactNode }) {
  const commands = useBotLinkOpener(useTrackWorkChatLinkOpen())
  return <LinkOpenerProvider value={commands}>{children}</LinkOpenerProvider>
}
