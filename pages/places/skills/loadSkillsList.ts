/*
 * Puts the list of skills into the query cache for a route, fetching it unless already cached.
 */
import { loadRouteReads, type AppRouteContext } from "../../service/routes/index.ts"
import { skillsListRead } from "./reads.ts"

export const loadSkillsList = ({ queryClient, procedureUtils }: AppRouteContext): Promise<void> =>
  loadRouteReads({ required: [queryClient.ensureQueryData(skillsListRead(procedureUtils))] })
