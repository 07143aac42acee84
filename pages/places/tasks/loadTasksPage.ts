/*
 * Waits for the list of tasks, and takes it from the query cache if present.
 */
import { loadRouteReads, type AppRouteContext } from "../../service/routes/index.ts"
import { tasksRead } from "./reads.ts"

export const loadTasksPage = ({ queryClient, procedureUtils }: AppRouteContext): Promise<void> =>
  loadRouteReads({ required: [queryClient.ensureQueryData(tasksRead(procedureUtils))] })
