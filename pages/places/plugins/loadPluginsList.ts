/*
 * Makes the plugins list a required read of its route; a cached list is reused.
 */
import { loadRouteReads, type AppRouteContext } from "../../service/routes/index.ts"
import { pluginsListRead } from "./reads.ts"

export const loadPluginsList = ({ queryClient, procedureUtils }: AppRouteContext): Promise<void> =>
  loadRouteReads({ required: [queryClient.ensureQueryData(pluginsListRead(procedureUtils))] })
