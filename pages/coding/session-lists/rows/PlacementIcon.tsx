import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  cn,
  IconCloud,
  IconLaptop,
  IconLeaf,
  type IconComponent
} from "../../../base/design-system/index.ts"

export type PlacementKind = "worktree" | "remote" | "local"

export interface SessionPlacement {
  /** "local" or "cloud-sandbox". */
  readonly hostKind: string
  readonly worktree: boolean
}

export const placementOf = ({
  currentHostKind,
  worktree
}: Pick<CodeSession, "currentHostKind" | "worktree">): SessionPlacement => ({
  hostKind: currentHostKind,
  worktree: worktree === true
})

/** In a worktree of its own it matters little whose machine that is on. */
export function getPlacementKind({ hostKind, worktree }: SessionPlacement): PlacementKind {
  if (worktree) return "worktree"
  return hostKind === "cloud-sandbox" ? "remote" : "local"
}

const icons: Readonly<Record<PlacementKind, IconComponent>> = {
  worktree: IconLeaf,
  remote: IconCloud,
  local: IconLaptop
}

export interface PlacementIconProps {
  readonly placement: SessionPlacement
  readonly className?: string | undefined
}

/** Where a session works. It only decorates the words for it. */
export function PlacementIcon({ placement, className }: PlacementIconProps) {
  const Icon = icons[getPlacementKind(placement)]
  return <Icon size={16} aria-hidden className={cn("shrink-0", className)} />
}
