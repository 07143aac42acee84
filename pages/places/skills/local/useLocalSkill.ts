import type { HostSkill } from "#shared/service/code/projects.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import type { SkillLocation } from "./localSkillPaths.ts"

/** A skill as its files are now: somebody may have changed them with another program. */
export const useLocalSkill = (location: SkillLocation, name: string) =>
  useCodeQuery<readonly unknown[], HostSkill>(
    ({ sessionConfig }) => sessionConfig.readHostSkill.queryOptions({ ...location, name }),
    { staleTime: 0, gcTime: 0 }
  )
