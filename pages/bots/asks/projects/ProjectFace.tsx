/*
 * Draws a project's emoji in a rounded box, larger in a row than elsewhere, and fades it to 70%
 * when it is asleep.
 */
import { cn } from "../../../base/design-system/index.ts"
import type { FaceLook } from "../../../parts/inbox/index.ts"

export interface ProjectFaceProps extends FaceLook {
  readonly emoji: string
}

export const ProjectFace = ({ emoji, size, isAsleep }: ProjectFaceProps) => (
  <span
    className={cn(
      "grid place-items-center rounded-control bg-muted leading-none",
      size === "row" ? "size-8 text-ui-lg" : "size-6 text-ui-sm",
      isAsleep && "opacity-70"
    )}
  >
    {emoji}
  </span>
)
