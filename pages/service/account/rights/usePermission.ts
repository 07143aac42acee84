/*
 * Turns a question into a request for the signed-in person and keeps the answer in the query
 * cache. While nobody is signed in, the request is still built, but the query stays disabled.
 */
import { useQuery, type UseQueryResult } from "@tanstack/react-query"
import { procedureUtils } from "../../query/index.ts"
import { accountStaleTime } from "../accountStaleTime.ts"
import { useSession } from "../session/useSession.ts"
import { toPermissionRequest, type PermissionQuestion } from "./toPermissionRequest.ts"
import { toPermissionUser } from "./toPermissionUser.ts"

/** Whether the signed-in person may do something: undefined until the service has said so. */
export function usePermission(
  question: PermissionQuestion,
  { enabled = true }: { readonly enabled?: boolean } = {}
): readonly [isAllowed: boolean | undefined, query: UseQueryResult<boolean>] {
  const user = useSession()?.session
  // Hooks cannot be skipped, so without a user the request gets the placeholder person of
  // toPermissionRequest, and is not sent.
  const request = toPermissionRequest(question, user && toPermissionUser(user))
  const query = useQuery({
    ...procedureUtils.permission.check.queryOptions(request, { staleTime: accountStaleTime }),
    enabled: enabled && user !== undefined
  })
  return [query.data, query as UseQueryResult<boolean>]
}
