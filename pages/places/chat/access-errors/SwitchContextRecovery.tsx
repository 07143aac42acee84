/*
 * Builds a link from the current path and one search parameter that names the target organization
 * and workspace. The current search and hash are left behind.
 */
import { SHARE_CONTEXT_PARAM } from "#shared/desktop/navigation/index.ts"
import type { ChatPrivateContext } from "#shared/service/chat.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { AppButtonLink, useAppNavigationSelector } from "../../../service/navigation/index.ts"

/** Leads to the same address in the organization and workspace that the chat is in. */
export function SwitchContextRecovery({
  organizationId,
  organizationName,
  workspaceId,
  workspaceName
}: ChatPrivateContext) {
  const t = useTranslations("Chat.errors")
  const pathname = useAppNavigationSelector((location) => location.pathname)
  // Within the same organization its name would tell nothing new, so the label names the workspace
  // instead.
  const isHere = useAuthenticatedSession().session.organization.id === organizationId
  // Both ids travel as JSON in a single parameter. URLSearchParams escapes the quotes and braces,
  // so the result can follow the "?" as it is.
  const context = JSON.stringify({ organizationId, workspaceId })
  const search = new URLSearchParams({ [SHARE_CONTEXT_PARAM]: context }).toString()
  return (
    <AppButtonLink href={`${pathname}?${search}`} className="max-w-full">
      <span className="truncate">
        {t("switch_context", { name: isHere ? workspaceName : organizationName })}
      </span>
    </AppButtonLink>
  )
}
