import type { QueryClient, QueryKey } from "@tanstack/react-query"
import { restoreQueries } from "../../query/index.ts"

/** After this long a page shows what it knew last, and what is new comes when it comes. In milliseconds. */
const patienceMs = 500

/** Whether there is something to read before the service has answered. */
export async function findCopyBefore(
  answer: Promise<unknown>,
  queryClient: QueryClient,
  queryKey: QueryKey
): Promise<boolean> {
  let isAnswered = false
  const restore = async (): Promise<void> => {
    await new Promise((resolve) => setTimeout(resolve, patienceMs))
    if (!isAnswered) await restoreQueries([queryKey])
    if (queryClient.getQueryData(queryKey) === undefined) await answer
  }
  const answered = answer.finally(() => {
    isAnswered = true
  })
  await Promise.race([answered, restore()])
  return !isAnswered
}
