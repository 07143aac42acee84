import { useQuery } from "@tanstack/react-query"
import { useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useSessionThreadHost } from "../../session/index.ts"
import { ResumedNotice } from "./notices.tsx"

/** Above the first message, where the agent remembers more than the session still shows. */
export function EarlierConversationMark() {
  const { sessionId } = useSessionThreadHost()
  return sessionId !== null && <Mark sessionId={sessionId} />
}

function Mark({ sessionId }: { readonly sessionId: string }) {
  return useHasEarlierConversation({ sessionId }) && <ResumedNotice />
}

/** Asked anew each time: a summary may have taken the place of everything meanwhile. */
function useHasEarlierConversation(input: { readonly sessionId: string }): boolean {
  const { sessions } = useCodeTRPC()
  const options = sessions.hasEarlierConversation.queryOptions(input, { staleTime: 0, gcTime: 0 })
  return useQuery(options, queryClient).data ?? false
}
