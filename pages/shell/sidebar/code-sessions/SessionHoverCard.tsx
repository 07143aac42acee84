/*
 * Puts together the card that says more about one session than its row can. The title comes first,
 * cut after three lines, then the mark with its meaning in words, the project, the placement with
 * the time of the last bump, and the pull requests of the session and of those it started. Mark
 * and project drop out when there is nothing to say, while the placement line stays.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { IconFolder } from "../../../base/design-system/index.ts"
import { useFormatter, useNow, useTranslations } from "../../../base/i18n/index.ts"
import {
  getPlacementKind,
  PlacementIcon,
  placementOf,
  type StartedSessionRow
} from "../../../coding/session-lists/index.ts"
import { SessionMark, useSessionMark } from "./SessionMark.tsx"
import { SessionPullRequestLinks } from "./SessionPullRequests.tsx"

export interface SessionHoverCardProps {
  readonly session: CodeSession
  readonly title: string
  /** Undefined where nobody knows it. */
  readonly projectName: string | undefined
  readonly started: readonly StartedSessionRow<CodeSession>[]
}

/** What a row has no room for. */
export function SessionHoverCard({ session, title, projectName, started }: SessionHoverCardProps) {
  const t = useTranslations("Code.left_panel")
  const format = useFormatter()
  const now = useNow()
  // The second argument is isSelected: the card asks as for a row that is not selected, whichever
  // session is open.
  const mark = useSessionMark(session, false)
  const placement = placementOf(session)
  // A text that is no date does not throw here but gives a Date whose getTime() is NaN. The check
  // for NaN below then leaves out the time and keeps the placement.
  const bumpedAt = new Date(session.bumpedAt)
  return (
    <div className="flex min-w-0 flex-col gap-1.5 text-ui-sm text-muted">
      <p dir="auto" className="line-clamp-3 font-medium break-words text-default">
        {title}
      </p>
      {mark && (
        <p className="flex items-center gap-1.5">
          <span aria-hidden className="grid size-4 shrink-0 place-items-center">
            <SessionMark mark={mark} />
          </span>
          {t(`marks.${mark}`)}
        </p>
      )}
      {projectName && (
        <p className="flex items-center gap-1.5">
          <IconFolder size={16} aria-hidden className="shrink-0" />
          <bdi className="truncate">{projectName}</bdi>
        </p>
      )}
      <p className="flex items-center gap-1.5">
        <PlacementIcon placement={placement} />
        {t(`placement.${getPlacementKind(placement)}`)}
        {!Number.isNaN(bumpedAt.getTime()) && (
          <span className="ms-auto text-subtle">{format.relativeTime(bumpedAt, now)}</span>
        )}
      </p>
      <SessionPullRequestLinks session={session} started={started} />
    </div>
  )
}
