/*
 * Draws the repositories of a project as a square of coloured pixels. They become a seed, the seed
 * a flat list of 49 cells, and their colours are cut into 7 rows of 7.
 */
import { useMemo } from "react"
import type { CloudProject } from "#shared/service/code/projects.ts"
import { cn, SivoPixelAvatar } from "../../../base/design-system/index.ts"
import {
  CODE_PROJECT_AVATAR_GRID_SIZE,
  createCodeProjectAvatarCells,
  getCodeProjectAvatarSeed
} from "./createCodeProjectAvatarCells.ts"

export interface ProjectAvatarProps {
  readonly repositories: CloudProject["repositories"]
  readonly className?: string | undefined
}

/** A pattern by which a project is known again, on every machine. */
export function ProjectAvatar({ repositories, className }: ProjectAvatarProps) {
  // Computed again when the array is another object, even with equal contents.
  const rows = useMemo(() => {
    const colors = createCodeProjectAvatarCells(getCodeProjectAvatarSeed(repositories)).map(
      ({ color }) => color
    )
    // Row 2, for example, takes the colours 14 to 20.
    return Array.from({ length: CODE_PROJECT_AVATAR_GRID_SIZE }, (_, row) =>
      colors.slice(row * CODE_PROJECT_AVATAR_GRID_SIZE, (row + 1) * CODE_PROJECT_AVATAR_GRID_SIZE)
    )
  }, [repositories])
  return <SivoPixelAvatar data={rows} className={cn("overflow-hidden rounded-xs", className)} />
}
