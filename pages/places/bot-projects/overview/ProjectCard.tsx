/*
 * Renders a project as one large button that leads to its room. ProjectCard builds a single
 * resolve function from the project and hands it on, so that LeadLine and LastLine name people by
 * the same rule. The room's posts are read only by LastLine, which is mounted once the card is
 * near the screen. The time comes from the parent, so the card keeps no clock of its own.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  projectHref,
  ProjectMentionPill,
  projectTitleOf,
  resolveActor,
  useProjectNavigate,
  useProjectsClient,
  useRoom,
  type ActorRef,
  type Project,
  type RoomActor
} from "../../../bots/projects/index.ts"
import { useDatesCopy } from "../../../parts/schedules/index.ts"
import { ActorFace } from "../people/ActorFace.tsx"
import { MemberFaces } from "../people/MemberFaces.tsx"
import { leadStateView } from "../people/stateViews.ts"
import { useStateWords } from "../people/useStateWords.ts"
import { useNearScreen } from "../room/useNearScreen.ts"
import { viewerRows } from "../room/viewerRows.ts"
import { lastLineOf, whenLabel } from "./lastLineOf.ts"

interface ProjectCardProps {
  readonly project: Project
  /** Milliseconds since the epoch. */
  readonly now: number
}

/** One project: who works on it, how its lead is doing and what was said last. */
export function ProjectCard({ project, now }: ProjectCardProps) {
  const t = useTranslations("Bots.projects_page")
  const room = useTranslations("Bots.room")
  const navigate = useProjectNavigate()
  // LastLine is what calls useRoom, so holding it back until isNear keeps a long list from reading
  // the room of each project at once. Moving useRoom up into the card would undo this.
  const { isNear, observeNear } = useNearScreen()
  const { emoji, name } = projectTitleOf(project.emoji, project.name)
  // A mention outranks unread posts. With 2 mentions and 5 unread the pill shows 2 and there is no
  // dot; with 0 and 5 there is the dot; with 0 and 0 there is neither.
  const { id, mentionCount, unreadCount, members } = project
  const copy = { leadName: room("lead.tag"), someone: room("someone") }
  const resolve = (ref: ActorRef): RoomActor => resolveActor(ref, project, copy)
  return (
    <button
      ref={observeNear}
      type="button"
      onClick={() => navigate(projectHref(id))}
      className="grid content-start gap-3 rounded-card-md bg-card p-4 text-start text-ui-sm ring-1 ring-default hover:bg-state-hover"
    >
      <span className="flex min-w-0 items-center gap-2 text-ui-md">
        <span aria-hidden>{emoji}</span>
        <bdi className="min-w-0 flex-1 truncate font-semibold">{name}</bdi>
        {mentionCount > 0 && <ProjectMentionPill count={mentionCount} />}
        {mentionCount === 0 && unreadCount > 0 && (
          <span className="size-1.75 shrink-0 rounded-full bg-ribbon">
            <span className="sr-only">{t("unread")}</span>
          </span>
        )}
      </span>
      <LeadLine project={project} lead={resolve({ kind: "lead" })} />
      {isNear && <LastLine projectId={id} now={now} resolve={resolve} />}
      <MemberFaces people={members.map(({ person }) => person)} />
    </button>
  )
}

interface LeadLineProps extends Pick<ProjectCardProps, "project"> {
  readonly lead: RoomActor
}

function LeadLine({ project, lead }: LeadLineProps) {
  // The word is null for an idle lead without a status, and then only the face and the name are
  // seen.
  const { word } = leadStateView(project.lead, useStateWords())
  return (
    <span className="flex min-w-0 items-center gap-2">
      <ActorFace actor={lead} />
      <bdi className="truncate">{lead.name}</bdi>
      <bdi className="min-w-0 truncate text-muted">{word}</bdi>
    </span>
  )
}

/**
 * A card offers no way to dismiss a post, so viewerRows gets an empty set. It is made once and
 * shared by all cards and renders.
 */
const nothingDismissed: ReadonlySet<string> = new Set()

interface LastLineProps {
  readonly projectId: string
  readonly now: number
  readonly resolve: (ref: ActorRef) => RoomActor
}

function LastLine({ projectId, now, resolve }: LastLineProps) {
  const dates = useDatesCopy()
  const { id: viewerId } = useProjectsClient().viewer()
  const { posts } = useRoom(projectId)
  // The narrowing to what this viewer is shown has to come first, because lastLineOf simply takes
  // the last post it is given.
  const { shown } = viewerRows(posts, viewerId, nothingDismissed)
  const line = lastLineOf(shown, (ref) => resolve(ref).name)
  // A room with nothing to show gets no line at all, rather than an empty one.
  if (!line) return null
  return (
    <span className="grid gap-0.5 text-muted">
      <span className="flex gap-2 text-ui-xs text-subtle">
        <bdi className="min-w-0 flex-1 truncate">{line.author}</bdi>
        {whenLabel(line.at, now, dates)}
      </span>
      <bdi className="line-clamp-2 wrap-anywhere">{line.text}</bdi>
    </span>
  )
}
