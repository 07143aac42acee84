/*
 * Renames and deletes a connector's credentials and sets their default, with a different way of
 * showing progress for each. A new default is written into the cached connector at once, put back
 * if the service refuses, and fetched again when no other such choice is pending. Renaming waits
 * for the service and then refreshes the connector, and deleting is left to `useDeleteCredential`.
 * The names of the credentials being renamed and deleted are returned so that their rows can show
 * as busy.
 */
import { useMutation } from "@tanstack/react-query"
import type { ConnectionCredential, Connector } from "#shared/records/connectors/Connector.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  useDeleteCredential,
  invalidateConnector,
  invalidateConnectorLists
} from "../../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { useSaveStatus } from "../useSaveStatus.ts"
import { useGetCredentialTitle } from "./credentialLabels.ts"

const { connectorDetail, renameCredential, setDefaultCredential } = procedureUtils.integrations

/**
 * In milliseconds: "saved" is given two seconds and an error three.
 */
const SAVED_STATUS_MS = 2000
const ERROR_STATUS_MS = 3000

/** Changes the credentials that a connector has already, and tells how that went. */
export function useCredentialsMutations(connector: Connector) {
  const { id: integrationId, name: connectorName, connection_credentials: credentials } = connector
  const t = useTranslations("Shared.connectors.credentials.actions")
  const getTitle = useGetCredentialTitle()
  // Falls back to the bare name when the credential is not in the list, so that a toast has
  // something to call it.
  const titleOf = (credentialName: string): string => {
    const credential = credentials.find(({ name }) => name === credentialName)
    return credential ? getTitle(credential) : credentialName
  }

  const { mutate: deleteCredential, ...deletion } = useDeleteCredential()
  // The promise returned from `onSuccess` is awaited before the mutation counts as finished, and
  // `renamingName` depends on that. Without returning it, the row would stop being busy while the
  // old name was still there.
  const renaming = useMutation(
    renameCredential.mutationOptions({
      // The row shows that it is busy until it has its new name.
      onSuccess: () => invalidateConnector(integrationId),
      onError: (_error, { credentialName }) =>
        void toast.error(t("renameError", { name: titleOf(credentialName) }))
    })
  )

  const { status, begin, end } = useSaveStatus()
  // Built from the connector's name, although the mutations send its id. The early write and its
  // undoing reach only the cache entry under this key.
  const queryKey = connectorDetail.queryKey({ connectorId: connectorName })
  // A later toast of the same connector takes the place of the one before.
  const toastOptions = { id: `set-default-${integrationId}` }
  const { mutate: setDefault } = useMutation(
    setDefaultCredential.mutationOptions({
      // The service hears of the choices in the order in which they were made.
      scope: { id: toastOptions.id },
      async onMutate({ credentialName }) {
        begin()
        // Has to come before the cache is read and written: an answer already on its way could
        // otherwise land afterwards and overwrite the new choice.
        await queryClient.cancelQueries({ queryKey })
        const before = queryClient.getQueryData(queryKey)
        if (before) queryClient.setQueryData(queryKey, withDefault(before, credentialName))
        return { before }
      },
      onSuccess(_answer, { credentialName }) {
        toast.success(t("setDefaultSuccess", { name: titleOf(credentialName) }), toastOptions)
        end("saved", SAVED_STATUS_MS)
      },
      onError(_error, { credentialName }, context) {
        // There is nothing to put back if the connector was not in the cache when the choice was
        // made.
        if (context?.before) queryClient.setQueryData(queryKey, context.before)
        toast.error(t("setDefaultError", { name: titleOf(credentialName) }), toastOptions)
        end("error", ERROR_STATUS_MS)
      },
      onSettled() {
        // What the service says meanwhile would take back the choice that is still on its way.
        const mutationKey = setDefaultCredential.mutationKey()
        // The mutation that is just settling still counts as one. Of two quick choices, the first
        // finds 2 and leaves, and the second finds 1 and fetches.
        if (queryClient.isMutating({ mutationKey }) > 1) return
        void queryClient.invalidateQueries({ queryKey })
        void invalidateConnectorLists()
      }
    })
  )

  return {
    status,
    setDefault: (credentialName: string) => setDefault({ integrationId, credentialName }),
    rename: (credentialName: string, title: string) =>
      renaming.mutate({ integrationId, credentialName, title }),
    renamingName: renaming.isPending ? renaming.variables.credentialName : null,
    deleteCredential: (credentialName: string) => {
      const name = titleOf(credentialName)
      deleteCredential(
        { integrationId, credentialName },
        {
          onSuccess: () => void toast.success(t("deleteSuccess", { name })),
          onError: () => void toast.error(t("deleteError", { name }))
        }
      )
    },
    deletingName: deletion.isPending ? deletion.variables.credentialName : null
  }
}

/** Each type of credential has a default of its own. */
export function withDefault(connector: Connector, credentialName: string): Connector {
  const { connection_credentials: credentials } = connector
  const type = credentials.find(({ name }) => name === credentialName)?.authentication_type
  // If "day" and "night" share a type and "account" has another, choosing "night" sets "day" to
  // false and "night" to true, and leaves "account" as it is.
  const choose = (credential: ConnectionCredential): ConnectionCredential =>
    credential.authentication_type === type
      ? { ...credential, is_default: credential.name === credentialName }
      : credential
  // Copies instead of changing in place, because the connector passed in is also what `onError`
  // puts back.
  return { ...connector, connection_credentials: credentials.map(choose) }
}
