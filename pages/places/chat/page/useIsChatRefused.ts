import { skipToken, useQuery } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isReadRefused } from "../../../service/routes/index.ts"

/** Whether the service does not show the chat to the user, or not any more. */
export function useIsChatRefused(id: string | undefined): boolean {
  const options = procedureUtils.chat.byId.queryOptions(id === undefined ? skipToken : { id })
  // The route has asked. A refusal does not change by asking again.
  const { error } = useQuery({ ...options, retryOnMount: false }, queryClient)
  return isReadRefused(error)
}
