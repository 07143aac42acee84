import { keepPreviousData, useQuery } from "@tanstack/react-query"
import type { LoopSchedule } from "#shared/service/code/sessions.ts"
import { useCodeTRPC } from "../../service/code-procedures/index.ts"
import { queryClient } from "../../service/query/index.ts"

/** When a loop with this schedule would run. The service knows the time zone and its clock changes. */
export function usePreviewLoopSchedule(schedule: LoopSchedule, enabled: boolean) {
  const { sessions } = useCodeTRPC()
  return useQuery(
    {
      ...sessions.previewLoopSchedule.queryOptions({ schedule }),
      enabled,
      staleTime: 0,
      retry: false,
      placeholderData: keepPreviousData
    },
    queryClient
  )
}
