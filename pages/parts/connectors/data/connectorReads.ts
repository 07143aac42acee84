import { queryClient, procedureUtils } from "../../../service/query/index.ts"
import { routeRead, type AppRouteContext } from "../../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** All that the user can see, connected or not. */
export const connectorsRead = ({ integrations }: Procedures) =>
  routeRead(integrations.connectorIntegrationsWithCredentialStatus.queryOptions())

/** By its name, which stands in addresses. */
export const connectorRead = ({ integrations }: Procedures, connectorId: string) =>
  routeRead(integrations.connectorDetail.queryOptions({ connectorId }))

export const connectorPreferencesRead = ({ integrations }: Procedures) =>
  routeRead(integrations.connectorPreferences.queryOptions())

/** The templates of the store. */
export const storeIntegrationsRead = ({ integrations }: Procedures) =>
  routeRead(integrations.storeIntegrations.queryOptions())

/** Reads again, where they are shown, all lists that tell how a connector is connected. */
export async function invalidateConnectorLists(): Promise<void> {
  const { integrations } = procedureUtils
  const lists = [
    integrations.connectorIntegrations.queryKey(),
    integrations.connectorIntegrationsWithCredentialStatus.queryKey(),
    integrations.listForChat.queryKey()
  ]
  await Promise.all(lists.map((queryKey) => queryClient.invalidateQueries({ queryKey })))
}

/** With all that is known of one connector. */
export async function invalidateConnector(integrationId: string): Promise<void> {
  const { integrations } = procedureUtils
  await Promise.all([
    invalidateConnectorLists(),
    queryClient.invalidateQueries(integrations.connectorDetail.queryFilter()),
    queryClient.invalidateQueries(integrations.userCredentials.queryFilter({ integrationId })),
    queryClient.invalidateQueries(integrations.connectorTools.queryFilter({ integrationId }))
  ])
}
