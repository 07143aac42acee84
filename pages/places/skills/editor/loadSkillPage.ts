/*
 * Starts the reads of the skills list and of one skill together, hands both over as required, and
 * afterwards checks by its key whether the skill's read was refused.
 */
import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../../service/routes/index.ts"
import { skillRead, skillsListRead } from "../reads.ts"

export async function loadSkillPage(
  { queryClient, procedureUtils }: AppRouteContext,
  skillId: string
): Promise<void> {
  const skill = skillRead(procedureUtils, skillId)
  await loadRouteReads({
    required: [
      queryClient.ensureQueryData(skillsListRead(procedureUtils)),
      queryClient.ensureQueryData(skill)
    ]
  })
  throwIfRouteReadRefused(queryClient, skill.queryKey)
}
