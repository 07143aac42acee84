import { IconWrench, SivoDropdownMenuItem } from "../../base/design-system/index.ts"
import { useIsDebugEnabled, useSession } from "../../service/account/index.ts"
import { useChat } from "../conversation/index.ts"
import { openDebugPanel } from "./debugPanels.ts"

/** In the menu of a chat, for those who may look behind it. Like the panel, it is in English. */
export function DebugPanelItem() {
  const { name } = useChat().conversation
  const isEnabled = useIsDebugEnabled(useSession()?.session)
  return (
    isEnabled && (
      <SivoDropdownMenuItem icon={IconWrench} onClick={() => openDebugPanel(name)}>
        Look behind the chat
      </SivoDropdownMenuItem>
    )
  )
}
