import { useMutation } from "@tanstack/react-query"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { invalidateConnector, invalidateConnectorLists } from "./connectorReads.ts"
import { addDefaultIntegration } from "./defaultIntegrations.ts"

// How connectors are added, connected and left again.

const { integrations } = procedureUtils

/** The page forgets what was typed as soon as nobody shows the change. */
const forgetful = { gcTime: 0 } as const

const ofConnector = {
  ...forgetful,
  // Nobody waits for the lists: the change itself is over.
  onSuccess: (_answer: unknown, { integrationId }: { readonly integrationId: string }) => {
    void invalidateConnector(integrationId)
  }
}

const ofNewConnector = {
  ...forgetful,
  onSuccess: ({ id }: Connector) => {
    addDefaultIntegration(id)
    void invalidateConnectorLists()
  }
}

export const useVerifyServer = () => useMutation(integrations.verify.mutationOptions(forgetful))

export const useCreateConnector = () =>
  useMutation(integrations.createConnector.mutationOptions(ofNewConnector))

/** Makes a connector of a template of the store. */
export const useAddStoreIntegration = () =>
  useMutation(integrations.addStoreIntegration.mutationOptions(ofNewConnector))

/** The one credential of a connector for which nobody needs names. */
export const useCreateCredentials = () =>
  useMutation(integrations.createCredentials.mutationOptions(ofConnector))

export const useCreateCredential = () =>
  useMutation(integrations.createCredential.mutationOptions(ofConnector))

export const useUpdateCredential = () =>
  useMutation(integrations.updateCredential.mutationOptions(ofConnector))

export const useDeleteCredential = () =>
  useMutation(integrations.deleteCredential.mutationOptions(ofConnector))

export const useConnectWithoutAuth = () =>
  useMutation(integrations.connectWithoutAuth.mutationOptions(ofConnector))

export const useDisconnect = () => useMutation(integrations.disconnect.mutationOptions(ofConnector))

/** Changes nothing yet: the person still has to agree, in the browser. */
export const useStartOAuth = () => useMutation(integrations.startOAuth.mutationOptions(forgetful))
