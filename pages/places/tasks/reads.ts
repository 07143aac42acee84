import { routeListRead, routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

export const taskRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.scheduledTask.get.queryOptions({ id }))

/** What the task has done, newest first, page by page. */
export const taskExecutionsRead = (procedures: Procedures, taskId: string) =>
  routeListRead(
    procedures.scheduledTask.listExecutions.infiniteQueryOptions(
      { taskId },
      { getNextPageParam: ({ nextCursor }) => nextCursor }
    )
  )
