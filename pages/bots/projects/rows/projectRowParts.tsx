/*
 * Draws the pieces of a project's row, which the caller puts together. The emoji and the pill are
 * hidden from screen readers, so the caller has to give the news in words beside them.
 */
import { cn, useSivoSidebar } from "../../../base/design-system/index.ts"

export interface ProjectRowEmojiProps {
  readonly emoji: string
  readonly hasMention: boolean
}

/** Of a sidebar that shows only icons this is all there is of a row. */
export function ProjectRowEmoji({ emoji, hasMention }: ProjectRowEmojiProps) {
  // Without a sidebar the result is undefined, which isn't false, so no dot is shown.
  const isCollapsed = useSivoSidebar({ required: false })?.open === false
  return (
    <span
      aria-hidden
      className="relative grid size-4 shrink-0 place-items-center text-ui-sm leading-none"
    >
      {emoji}
      {hasMention && isCollapsed && (
        <span className="absolute -end-0.5 -top-0.5 size-1.5 rounded-full bg-primary" />
      )}
    </span>
  )
}

export interface ProjectRowNameProps {
  readonly name: string
  readonly isUnread: boolean
}

/**
 * A name that is too long ends in an ellipsis instead of widening the row.
 */
export const ProjectRowName = ({ name, isUnread }: ProjectRowNameProps) => (
  <span className={cn("min-w-0 truncate", isUnread && "font-semibold")}>{name}</span>
)

/** How often the user is called there. */
export const ProjectMentionPill = ({ count }: { readonly count: number }) => (
  <span
    aria-hidden
    dir="ltr"
    className="inline-flex h-4 min-w-4 shrink-0 items-center justify-center rounded-full bg-primary px-1 text-ui-xs font-semibold text-inverted-default tabular-nums"
  >
    {count > 1 ? `@${count}` : "@"}
  </span>
)
