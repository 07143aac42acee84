/*
 * Puts one task and the first page of its runs into the query cache for the route, reusing what is
 * cached already.
 */
import { notFound } from "@tanstack/react-router"
import { taskIdSchema } from "#shared/records/tasks/taskId.ts"
import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../service/routes/index.ts"
import { taskExecutionsRead, taskRead } from "./reads.ts"

export async function loadTaskExecutionsPage(
  { queryClient, procedureUtils }: AppRouteContext,
  taskId: string
): Promise<void> {
  // A malformed id ends here as not found, before any request.
  if (!taskIdSchema.safeParse(taskId).success) throw notFound()
  const task = taskRead(procedureUtils, taskId)
  await loadRouteReads({
    required: [
      queryClient.ensureQueryData(task),
      queryClient.ensureInfiniteQueryData(taskExecutionsRead(procedureUtils, taskId))
    ]
  })
  // Runs after the await, because it looks the task up by its query key.
  throwIfRouteReadRefused(queryClient, task.queryKey)
}
