import { TrackingEventName } from "#shared/telemetry/index.ts"
import { useMutation } from "@tanstack/react-query"
import { toast } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../query/index.ts"
import { track } from "../../telemetry/index.ts"
import { agentRead } from "../reads.ts"
import { shareAgent, type AgentSharingChange } from "./shareAgent.ts"

type SharingOfAgent = Omit<AgentSharingChange, "id">

/** Shows at once with whom the agent is shared, and takes it back when the service refuses. */
export function useShareAgent(agentId: string) {
  const t = useTranslations("Agents")
  const { queryKey } = agentRead(procedureUtils, agentId)
  const mutationKey = ["agent", "sharing", agentId]
  const { mutateAsync } = useMutation(
    {
      mutationKey,
      // One after the other: the last choice counts.
      scope: { id: mutationKey.join(" ") },
      mutationFn: (change: AgentSharingChange) => apiWithoutReact.agent.update.mutate(change),
      async onMutate(change) {
        await queryClient.cancelQueries({ queryKey, exact: true })
        const before = queryClient.getQueryData(queryKey)
        queryClient.setQueryData(queryKey, before && shareAgent(before, change))
        return before
      },
      onError(_error, _change, before) {
        toast.error(t("share_error"))
        queryClient.setQueryData(queryKey, before)
      },
      async onSettled() {
        // What the service says meanwhile would take back the changes that are still on their way.
        if (queryClient.isMutating({ mutationKey }) > 1) return
        await Promise.all([
          queryClient.invalidateQueries({ queryKey, exact: true }),
          queryClient.invalidateQueries({ queryKey: procedureUtils.agent.list.queryKey() })
        ])
      }
    },
    queryClient
  )
  const share = async (change: SharingOfAgent): Promise<void> => {
    await mutateAsync({ id: agentId, ...change })
    const { sharingUpdates = [], orgSharing } = change
    const scopes = [
      ...(sharingUpdates.some(({ role }) => role !== null) ? ["user"] : []),
      ...(orgSharing ? ["organization"] : [])
    ]
    for (const scope of scopes) {
      track(TrackingEventName.SHARED_AGENT, { sharing_scope: scope, agent_id: agentId })
    }
  }
  return {
    /** Rejects when it did not work. */
    share,
    /** For whoever has nothing more to say then. */
    tryToShare: (change: SharingOfAgent): void => void share(change).catch(() => {})
  }
}
