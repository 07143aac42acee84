import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { isOptimisticSessionId } from "../../session-records/index.ts"

/** Of a session whose record is not there yet: nobody can be asked about it, and another host would not know it. */
export const UNKNOWN_HOST_KIND = ""

interface OfHost {
  readonly hostKind: string
  readonly projectId?: string | undefined
  readonly sessionId?: string | undefined
  readonly enabled?: boolean
}

export const useListApprovalPolicies = ({ hostKind, sessionId, enabled = true }: OfHost) =>
  useCodeQuery(
    ({ sessionConfig }) =>
      sessionConfig.listApprovalPolicies.queryOptions({
        hostKind,
        ...(sessionId !== undefined && { sessionId })
      }),
    { isEnabled: enabled && hostKind !== UNKNOWN_HOST_KIND }
  )

/** The skills of the machine that the session runs on. Whoever looks wants them as they are now. */
export const useListHostSkills = ({ hostKind, projectId, sessionId, enabled = true }: OfHost) =>
  useCodeQuery(
    ({ sessionConfig }) =>
      sessionConfig.listSkills.queryOptions({
        hostKind,
        ...(projectId !== undefined && { projectId }),
        ...(sessionId !== undefined && { sessionId })
      }),
    { isEnabled: enabled && hostKind !== UNKNOWN_HOST_KIND, staleTime: 0 }
  )

/** The models that a session can go on with. */
export function useSessionModelCatalogue({
  sessionId,
  hostKind,
  canChangeModel
}: {
  readonly sessionId: string
  readonly hostKind: string
  readonly canChangeModel: boolean
}) {
  // One that is still being made has no list of its own.
  const isReadable =
    canChangeModel && hostKind !== UNKNOWN_HOST_KIND && !isOptimisticSessionId(sessionId)
  const query = useCodeQuery(
    ({ sessionConfig }) => sessionConfig.listModels.queryOptions({ sessionId, hostKind }),
    { isEnabled: isReadable }
  )
  return { ...query, isReadable }
}
