import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { useNewSessionAddress } from "../home/useNewSessionAddress.ts"
import { SessionPageView } from "./SessionPageView.tsx"

/** The session that the address names. */
export function SessionPageClient() {
  const projectId = useRequiredRouteStringParam("projectId")
  const sessionId = useRequiredRouteStringParam("sessionId")
  useNewSessionAddress({ projectId, sessionId })
  return <SessionPageView projectId={projectId} sessionId={sessionId} />
}
