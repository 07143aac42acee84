import { useQuery } from "@tanstack/react-query"
import { procedureUtils } from "../../service/query/index.ts"
import { nextPollMs } from "./nextPollMs.ts"

/** Asks again for what comes some seconds after an answer, but not for ever. */
export const useDebugArtifacts = (chatId: string) =>
  useQuery({
    ...procedureUtils.chat.debugData.queryOptions({ chatId }),
    staleTime: 0,
    refetchInterval: ({ state: { data, dataUpdateCount } }) => nextPollMs(data, dataUpdateCount)
  })
