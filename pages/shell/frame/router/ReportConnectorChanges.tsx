import { useEffect } from "react"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { reportConnectorMutations } from "../../../parts/connectors/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** Agents that work on this machine use the user's connectors, too. */
export function ReportConnectorChanges() {
  const report = useDesktop().desktopApi?.reportConnectorsChanged
  useEffect(() => report && reportConnectorMutations(queryClient, report), [report])
  return null
}
