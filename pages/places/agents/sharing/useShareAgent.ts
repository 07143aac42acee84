/*
 * Sends sharing changes for one agent and tracks those that succeeded. `showChangesAtOnce` applies
 * `shareAgent` to the cached agent before the answer is there, so the key has to be the one the
 * page reads with. Callers choose between a promise that can reject and a call that swallows the
 * failure.
 */
import { useMutation } from "@tanstack/react-query"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import {
  apiWithoutReact,
  procedureUtils,
  queryClient,
  showChangesAtOnce
} from "../../../service/query/index.ts"
import { agentRead } from "../reads.ts"
import { shareAgent, type AgentSharingChange } from "./shareAgent.ts"

type SharingOfAgent = Omit<AgentSharingChange, "id">

/** Shows at once with whom the agent is shared, and takes it back when the service refuses. */
export function useShareAgent(agentId: string) {
  const t = useTranslations("Agents")
  const { queryKey } = agentRead(procedureUtils, agentId)
  const { mutateAsync } = useMutation(
    {
      ...showChangesAtOnce({
        mutationKey: ["agent", "sharing", agentId],
        queryKey,
        apply: shareAgent,
        onRefused: () => void toast.error(t("share_error")),
        // The list of agents is a query of its own, which the change to the single agent doesn't
        // touch.
        onSettled: () =>
          queryClient.invalidateQueries({ queryKey: procedureUtils.agent.list.queryKey() })
      }),
      mutationFn: (change: AgentSharingChange) => apiWithoutReact.agent.update.mutate(change)
    },
    queryClient
  )
  const share = async (change: SharingOfAgent): Promise<void> => {
    // A refusal throws here, so nothing is tracked for it.
    await mutateAsync({ id: agentId, ...change })
    const { sharingUpdates = [], orgSharing } = change
    // Taking access away gives no scope. One change that adds a person and opens the agent to the
    // organization gives two events, "user" first.
    const scopes = [
      ...(sharingUpdates.some(({ role }) => role !== null) ? ["user"] : []),
      ...(orgSharing ? ["organization"] : [])
    ]
    for (const scope of scopes) {
      track(TrackingEventName.SHARED_AGENT, { sharing_scope: scope, agent_id: agentId })
    }
  }
  // With `tryToShare` the toast is the only sign of a failure, since the mutation has shown it
  // already.
  return {
    /** Rejects when it did not work. */
    share,
    /** For whoever has nothing more to say then. */
    tryToShare: (change: SharingOfAgent): void => void share(change).catch(() => {})
  }
}
