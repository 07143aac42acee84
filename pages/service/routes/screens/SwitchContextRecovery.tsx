/*
 * Builds a link to the current path that carries the ids of the target organization and workspace
 * as JSON in a single query parameter.
 */
import { SHARE_CONTEXT_PARAM } from "#shared/desktop/navigation/index.ts"
import type { ChatPrivateContext } from "#shared/service/chat.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../account/index.ts"
import { AppButtonLink, useAppNavigationSelector } from "../../navigation/index.ts"

/** Leads to the same address in the organization and workspace that hold what was asked for. */
export function SwitchContextRecovery({
  organizationId,
  organizationName,
  workspaceId,
  workspaceName
}: ChatPrivateContext) {
  const t = useTranslations("Errors.other_context")
  const pathname = useAppNavigationSelector((location) => location.pathname)
  // Within the same organization its name would tell the user nothing new, so the label then names
  // the workspace.
  const isHere = useAuthenticatedSession().session.organization.id === organizationId
  const context = JSON.stringify({ organizationId, workspaceId })
  // Encodes the braces and quotes of the JSON for the address. The current query is not carried
  // over.
  const search = new URLSearchParams({ [SHARE_CONTEXT_PARAM]: context }).toString()
  return (
    <AppButtonLink href={`${pathname}?${search}`} className="max-w-full">
      <span className="truncate">
        {t("switch", { name: isHere ? workspaceName : organizationName })}
      </span>
    </AppButtonLink>
  )
}
