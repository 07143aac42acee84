import type { Project, ProjectPlace } from "#shared/service/project.ts"
import { moveBeside, type DropPosition } from "../../../parts/chat-lists/index.ts"

/** Where a project comes to stand, or null when that changes nothing. */
export function getProjectReorder(
  projectIds: readonly string[],
  id: string,
  targetId: string,
  position: DropPosition
): ProjectPlace | null {
  const order = moveBeside(projectIds, id, targetId, position)
  if (order.every((id, index) => id === projectIds[index])) return null
  const place = order.indexOf(id)
  return {
    id,
    previousProjectId: order[place - 1] ?? null,
    nextProjectId: order[place + 1] ?? null
  }
}

export function applyProjectReorder<Listed extends Pick<Project, "id">>(
  projects: readonly Listed[],
  { id, previousProjectId }: Pick<ProjectPlace, "id" | "previousProjectId">
): Listed[] {
  const moved = projects.find((project) => project.id === id)
  if (!moved) return [...projects]
  const others = projects.filter((project) => project !== moved)
  // After none, and after one that has gone, is at the top.
  const place = others.findIndex((project) => project.id === previousProjectId) + 1
  return others.toSpliced(place, 0, moved)
}
