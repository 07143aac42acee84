/*
 * Lays out a picture beside two or three lines of text, with no state and no wording of its own.
 */
import type { ReactNode } from "react"

export interface ChonkHoverCardProps {
  readonly avatar: ReactNode
  readonly name: string
  /**
   * Null and the empty string both leave the paragraph out, so no empty line takes up a gap.
   */
  readonly description: string | null
  /** How it is doing. */
  readonly line: string
}

/** Introduces a bot to whoever points at it. */
export const ChonkHoverCard = ({ avatar, name, description, line }: ChonkHoverCardProps) => (
  <div className="flex w-64 max-w-full items-center gap-3">
    {avatar}
    <div className="flex min-w-0 flex-col gap-0.5">
      <p className="text-ui-md font-semibold wrap-anywhere text-default">{name}</p>
      {description !== null && description !== "" && (
        <p className="text-ui-sm text-muted">{description}</p>
      )}
      <p className="text-ui-xs text-subtle">{line}</p>
    </div>
  </div>
)
