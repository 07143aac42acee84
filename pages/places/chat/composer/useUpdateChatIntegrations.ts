import { useMutation } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

const { byId, updateIntegrations } = procedureUtils.chat

/** Chooses the connectors that a chat's answers may use, and takes it back when the service refuses. */
export const useUpdateChatIntegrations = () =>
  useMutation(
    updateIntegrations.mutationOptions({
      // The service keeps what it is told last.
      scope: { id: "chat integrations" },
      async onMutate({ id, integrations }) {
        const queryKey = byId.queryKey({ id })
        await queryClient.cancelQueries({ queryKey })
        const before = queryClient.getQueryData(queryKey)
        if (!before) return undefined
        queryClient.setQueryData(queryKey, { ...before, integrations })
        return { integrations: before.integrations ?? [] }
      },
      onError(_error, { id }, before) {
        // A later change is on its way and brings the whole choice.
        if (queryClient.isMutating({ mutationKey: updateIntegrations.mutationKey() }) > 1) return
        const queryKey = byId.queryKey({ id })
        const chat = queryClient.getQueryData(queryKey)
        if (chat && before) queryClient.setQueryData(queryKey, { ...chat, ...before })
        else void queryClient.invalidateQueries({ queryKey })
      }
    }),
    queryClient
  )
