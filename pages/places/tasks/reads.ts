import { routeListRead, routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** The newest first. */
export const tasksRead = (procedures: Procedures) =>
  routeRead(procedures.scheduledTask.list.queryOptions())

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
