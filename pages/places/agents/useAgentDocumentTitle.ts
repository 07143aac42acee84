import { skipToken, useQuery } from "@tanstack/react-query"
import { useParams } from "@tanstack/react-router"
import { useLocale } from "../../base/i18n/index.ts"
import { getAppNameFromSetting, useAppSetting } from "../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"

/** What the window is called while an agent is open: like the agent, as soon as it has a name. */
export function useAgentDocumentTitle(): string {
  const { agentId }: { readonly agentId?: string } = useParams({ strict: false })
  const appName = getAppNameFromSetting(useAppSetting("appName"), useLocale())
  const request = agentId ? { id: agentId, includeMemberAccess: true } : skipToken
  const read = procedureUtils.agent.get.queryOptions(request)
  // The page itself asks for the agent.
  const { data: agent } = useQuery({ ...read, enabled: false }, queryClient)
  return agent?.name || appName
}
