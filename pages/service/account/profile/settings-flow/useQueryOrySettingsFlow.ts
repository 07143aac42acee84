import type { FrontendApi, SettingsFlow } from "@ory/client-fetch"
import { useQuery, type UseQueryResult } from "@tanstack/react-query"
import { useAnviloSharedContext } from "../../console/AnviloSharedProvider.tsx"
import { useAuthenticatedSession } from "../../session/useSession.ts"
import { useOrySettingsAccess } from "./useOrySettingsAccess.ts"

/** Names the flow that a link of the identity service leads back to. */
const SETTINGS_FLOW_ID_SEARCH_PARAM = "flow"

export const orySettingsFlowQueryKeys = { all: ["orySettingsFlow"] } as const

export const useSettingsFlowIdSearchParam = (): string | null =>
  new URLSearchParams(location.search).get(SETTINGS_FLOW_ID_SEARCH_PARAM)

/** The form by which people change their identity. It is one person's, and lasts until it expires. */
export function useQueryOrySettingsFlow(ory: FrontendApi): UseQueryResult<SettingsFlow | null> {
  const { env } = useAnviloSharedContext()
  const { kind } = useOrySettingsAccess()
  const flowId = useSettingsFlowIdSearchParam()
  const { id: userId } = useAuthenticatedSession().session.user
  const hasService = env.NEXT_PUBLIC_ORY_API_URL !== ""
  const open = () => ory.createBrowserSettingsFlow({ returnTo: location.href })
  return useQuery({
    queryKey: [...orySettingsFlowQueryKeys.all, userId],
    queryFn: async () => {
      if (!hasService) return null
      // The link may be old, or another person's.
      return flowId ? ory.getSettingsFlow({ id: flowId }).catch(open) : open()
    },
    enabled: kind === "in-app" && hasService && !env.NEXT_PUBLIC_READ_ONLY_PROFILE,
    staleTime: ({ state }) =>
      state.data ? new Date(state.data.expires_at).getTime() - state.dataUpdatedAt : 0,
    // Without it nothing can be changed: the settings say so, and offer another try.
    throwOnError: (_error, { state }) => state.data === undefined
  })
}
