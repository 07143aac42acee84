import { hashKey } from "@tanstack/react-query"
import { useEffect, useState } from "react"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { ChatRequestError } from "../../conversation/index.ts"

/** The sidebar asks it again and again. */
const regularQuestion = hashKey(procedureUtils.notifications.unreadChats.queryKey())

/** Whether the service has answered since a question got lost on its way there. */
export function useServiceAnswersAgain(error: ChatRequestError | undefined): boolean {
  const [answeredSince, setAnsweredSince] = useState<ChatRequestError>()
  const lost = error?.category === "network" && error.phase === "request" ? error : undefined
  useEffect(() => {
    if (!lost) return undefined
    return queryClient.getQueryCache().subscribe((event) => {
      const isAnswer = event.type === "updated" && event.action.type === "success"
      if (isAnswer && event.query.queryHash === regularQuestion) setAnsweredSince(lost)
    })
  }, [lost])
  return lost !== undefined && answeredSince === lost
}
