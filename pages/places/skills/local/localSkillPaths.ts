import type { HostSkill } from "#shared/service/code/projects.ts"
import { SKILLS_PATH } from "../skillPaths.ts"

/** Where a skill of this machine lies: with all of it, or in the folder of a project. */
export type SkillLocation = Pick<HostSkill, "projectId" | "directoryPath">

export const wholeMachine: SkillLocation = { projectId: null, directoryPath: null }

/** A new skill of this machine. */
export const NEW_LOCAL_SKILL_PATH = `${SKILLS_PATH}/local`

export function getLocalSkillPath({
  name,
  projectId,
  directoryPath
}: SkillLocation & Pick<HostSkill, "name">): string {
  const path = `${NEW_LOCAL_SKILL_PATH}/${encodeURIComponent(name)}`
  if (projectId === null) return path
  const place = { project: projectId, ...(directoryPath !== null && { checkout: directoryPath }) }
  return `${path}?${new URLSearchParams(place)}`
}

export function readSkillLocation(queryString: string): SkillLocation {
  const query = new URLSearchParams(queryString)
  return { projectId: query.get("project"), directoryPath: query.get("checkout") }
}

export const skillScope = ({ projectId }: Partial<SkillLocation>): "host" | "project" =>
  projectId == null ? "host" : "project"
