/*
 * Wraps a link to a project post in a hover card that shows the post's project, a piece of its
 * content, its author and its time. The card loads project and post by their ids under its own
 * Suspense boundary and projects provider, so the link brings both along wherever it stands.
 */
import { Suspense, type ReactNode } from "react"
import {
  SivoHoverCardGroup,
  SivoHoverCardTrigger,
  SivoLoaderCentered
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { AppLink } from "../../../../service/navigation/index.ts"
import {
  BotProjectsProvider,
  projectHref,
  projectTitleOf,
  resolveActor,
  roomTextToPlain,
  useProject,
  useRoomPost,
  type ActorRef,
  type ProjectPostRef
} from "../../../projects/index.ts"
import { dayAndTime } from "../../words/dayAndTime.ts"
import { useThreadHost } from "../ThreadHost.ts"

interface ProjectPostLinkProps {
  readonly post: ProjectPostRef
  readonly children?: ReactNode
}

/** Leads to a post in the room of a project. Who points at it reads the post without leaving the thread. */
export const ProjectPostLink = ({ post, children }: ProjectPostLinkProps) => (
  <SivoHoverCardGroup>
    <SivoHoverCardTrigger
      card={
        // What it has to ask for must not hide the page.
        <Suspense fallback={<SivoLoaderCentered />}>
          <BotProjectsProvider>
            <ProjectPostCard post={post} />
          </BotProjectsProvider>
        </Suspense>
      }
    >
      <AppLink href={projectHref(post.projectId, post)}>{children}</AppLink>
    </SivoHoverCardTrigger>
  </SivoHoverCardGroup>
)

/** One post can hold a whole document. In characters. */
const MOST_READ = 2000

/**
 * A component of its own, so that its hooks run below the provider and the boundary that
 * ProjectPostLink puts around it.
 */
function ProjectPostCard({ post: { projectId, postId } }: Pick<ProjectPostLinkProps, "post">) {
  const t = useTranslations("Bots.thread")
  const names = useTranslations("Bots.projects")
  const { copy } = useThreadHost()
  const { project, loadError: projectError } = useProject(projectId)
  const { post, loadError: postError } = useRoomPost(projectId, postId)
  // Errors are tested before missing data. The other way round, a load that failed and left
  // nothing would show the loader for good.
  if (projectError || postError)
    return <p className="w-64 text-ui-sm text-muted">{t("post_unreadable")}</p>
  if (!project || !post) return <SivoLoaderCentered />
  const { emoji, name } = projectTitleOf(project.emoji, project.name)
  // Names the author and also whoever the text refers to. The text is cut to 2000 characters
  // before it is turned into plain text, so of a post of 50,000 only the start is converted. A
  // title that isn't blank is shown instead of the text.
  const nameOf = (ref: ActorRef): string =>
    resolveActor(ref, project, { leadName: names("lead"), someone: names("someone") }).name
  return (
    <div className="grid w-72 max-w-full gap-1.5 text-ui-sm">
      <p className="truncate text-ui-xs text-subtle">
        <span aria-hidden>{emoji}</span> <bdi>{name}</bdi>
      </p>
      <p dir="auto" className="line-clamp-6 wrap-anywhere whitespace-pre-wrap">
        {post.title?.trim() || roomTextToPlain(post.text.slice(0, MOST_READ), nameOf).trim()}
      </p>
      <p className="truncate text-ui-xs text-subtle">
        <bdi>{nameOf(post.author)}</bdi> · {dayAndTime(Date.parse(post.createdAt), copy)}
      </p>
    </div>
  )
}
