/*
 * Draws the sidebar row that opens the agents page, marked active only while the path is exactly
 * that page's.
 */
import { IconBot, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCanUseAgents } from "../../../places/agents/index.ts"
import {
  codeRoutes,
  useAppNavigationActions,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"

/** Leads to the agents that a session can run under. Nothing for those who have none. */
export function AgentsItem() {
  const t = useTranslations("Code.agents")
  const { push } = useAppNavigationActions()
  const isActive = useAppNavigationSelector(({ pathname }) => pathname === codeRoutes.agents())
  // This stands after the other hooks and calls its own on each render, so the order of hooks
  // stays the same whether or not the row shows.
  if (!useCanUseAgents()) return null
  return (
    <SivoSidebar.MenuItem>
      <SivoSidebar.MenuButton
        icon={IconBot}
        isActive={isActive}
        onClick={() => push(codeRoutes.agents())}
      >
        {t("title")}
      </SivoSidebar.MenuButton>
    </SivoSidebar.MenuItem>
  )
}
