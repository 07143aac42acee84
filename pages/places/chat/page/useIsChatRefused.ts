import { skipToken, useQuery } from "@tanstack/react-query"
import { useLoaderData } from "@tanstack/react-router"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isReadRefused } from "../../../service/routes/index.ts"
import type { LoadedChat } from "../routes/loadChatWorkRoute.ts"

/** Whether the service does not show the chat to the user, or not any more. */
export function useIsChatRefused(id: string | undefined): boolean {
  const loaded: LoadedChat | undefined = useLoaderData({ strict: false })
  const options = procedureUtils.chat.byId.queryOptions(id === undefined ? skipToken : { id })
  // The route has asked. A refusal does not change by asking again.
  const { data, error } = useQuery({ ...options, enabled: false }, queryClient)
  // While somebody else asks, the query has forgotten what it was told before.
  return isReadRefused(error) || (data === undefined && loaded?.isRefused === true)
}
