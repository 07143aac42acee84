import { useMutation } from "@tanstack/react-query"
import { withPreferences } from "#shared/service/withPreferences.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { invalidateConnectorLists } from "./connectorReads.ts"

const { connectorDetail, connectorPreferences, updateConnectorPreferences } =
  procedureUtils.integrations
const queryKey = connectorPreferences.queryKey()

/** Shows at once what the user prefers, and takes it back when the service refuses. */
export const useUpdatePreferences = () =>
  useMutation(
    updateConnectorPreferences.mutationOptions({
      async onMutate(update) {
        await queryClient.cancelQueries({ queryKey })
        const before = queryClient.getQueryData(queryKey)
        queryClient.setQueryData(queryKey, before && withPreferences(before, update))
        return before
      },
      onError: (_error, _update, before) => queryClient.setQueryData(queryKey, before),
      async onSettled() {
        // What the service says meanwhile would take back the changes that are still on their way.
        const mutationKey = updateConnectorPreferences.mutationKey()
        if (queryClient.isMutating({ mutationKey }) > 1) return
        await Promise.all([
          queryClient.invalidateQueries({ queryKey }),
          // They say whether a connector is switched off.
          queryClient.invalidateQueries(connectorDetail.queryFilter()),
          invalidateConnectorLists()
        ])
      }
    })
  )
