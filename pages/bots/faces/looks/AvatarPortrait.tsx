import type { ReactNode } from "react"
import { useMediaQuery } from "../../../base/design-system/index.ts"

export interface AvatarPortraitProps {
  /** Draws the face. It moves unless its user has asked for calm. */
  readonly renderStill: (moves: boolean) => ReactNode
}

/** A large face, where there is room to look at it. */
export const AvatarPortrait = ({ renderStill }: AvatarPortraitProps) =>
  renderStill(!useMediaQuery("(prefers-reduced-motion: reduce)"))
