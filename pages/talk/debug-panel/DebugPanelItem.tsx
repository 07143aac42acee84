import { IconWrench, SivoDropdownMenuItem } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useIsDebugEnabled, useSession } from "../../service/account/index.ts"
import { useChat } from "../conversation/index.ts"
import { openDebugPanel } from "./debugPanels.ts"

/** In the menu of a chat, for those who may look behind it. */
export function DebugPanelItem() {
  const t = useTranslations("DebugPanel")
  const { name } = useChat().conversation
  const isEnabled = useIsDebugEnabled(useSession()?.session)
  return (
    isEnabled && (
      <SivoDropdownMenuItem icon={IconWrench} onClick={() => openDebugPanel(name)}>
        {t("open")}
      </SivoDropdownMenuItem>
    )
  )
}
