import type { QueryClient } from "@tanstack/react-query"

/** After these an agent finds other connectors than before, or is let in elsewhere. */
const CONNECTOR_MUTATIONS = new Set([
  "addStoreIntegration",
  "connectWithoutAuth",
  "createConnector",
  "createCredential",
  "createCredentials",
  "deleteConnector",
  "deleteCredential",
  "disconnect",
  "saveFunctionPermissions",
  "setDefaultCredential",
  "updateConnectorPreferences",
  "updateCredential"
])

/** Tells of each change of the user's connectors. Gives the function that ends it. */
export const reportConnectorMutations = (
  queryClient: QueryClient,
  reporter: () => void
): (() => void) =>
  queryClient.getMutationCache().subscribe((event) => {
    if (event.type !== "updated" || event.action.type !== "success") return
    const path: unknown = event.mutation.options.mutationKey?.[0]
    if (!Array.isArray(path) || path.length !== 2 || path[0] !== "integrations") return
    if (CONNECTOR_MUTATIONS.has(String(path[1]))) reporter()
  })
