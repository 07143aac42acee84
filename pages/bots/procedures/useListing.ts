import { useQuery } from "@tanstack/react-query"
import { queryClient } from "../../service/query/index.ts"
import { useDadiVudTRPC } from "./useDadiVudTRPC.ts"

/** Whether the list that the page has names the bot. Asks nobody. */
export function useListing(botId: string): boolean {
  const { kivets } = useDadiVudTRPC()
  const { data = false } = useQuery(
    {
      ...kivets.list.queryOptions(),
      enabled: false,
      select: (list) => list.kivets.some((kivet) => kivet.botId === botId)
    },
    queryClient
  )
  return data
}
