import {
  connectorPreferencesRead,
  connectorsRead,
  storeIntegrationsRead
} from "../../parts/connectors/index.ts"
import { loadRouteReads, type AppRouteContext } from "../../service/routes/index.ts"

export { ConnectionsMarketplaceRoute } from "./marketplace/ConnectionsMarketplaceRoute.tsx"
export { ConnectionsOverviewV2 } from "./overview/ConnectionsOverviewV2.tsx"

/** Both pages show the same things: what there is, and what it is made of. */
export const loadConnections = ({ queryClient, procedureUtils }: AppRouteContext): Promise<void> =>
  loadRouteReads({
    required: [
      queryClient.ensureQueryData(connectorsRead(procedureUtils)),
      queryClient.ensureQueryData(storeIntegrationsRead(procedureUtils)),
      queryClient.ensureQueryData(connectorPreferencesRead(procedureUtils))
    ]
  })
