/*
 * Fills the title bar for a session: its title, its tools, the place where its agent works and the
 * dock bar. Title and dock bar are there even without a session, while the tools wait for one. The
 * place also needs a working folder, and is left out for the system's default project.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { IconBranch } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SessionDockBar } from "../../../coding/docks/index.ts"
import { useGetSystemDefaultProject } from "../../../coding/projects/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { findWorkplace } from "./repository/findWorkplace.ts"
import { SessionRepositoryName } from "./repository/SessionRepositoryName.tsx"
import { SessionToolbar } from "./SessionToolbar.tsx"

interface SessionHeaderProps {
  /** Undefined until it is known. */
  readonly session: CodeSession | undefined
  /** There is no session to name. */
  readonly hasFailed: boolean
}

/** The session's part of the window's title bar. */
export function SessionHeader({ session, hasFailed }: SessionHeaderProps) {
  const t = useTranslations("Code.session")
  // Without a project the agent has a folder of its own, whose name says nothing.
  const { data: noProject } = useGetSystemDefaultProject()
  // An empty title is replaced as well. Until the session is known or has failed, the heading
  // reads as untitled.
  const title = session?.title || t(hasFailed ? "unknown" : "untitled")
  return (
    <PageHeader>
      <h1 dir="auto" title={title} className="min-w-0 truncate text-ui-sm font-medium voice-plain">
        {title}
      </h1>
      {session && <SessionToolbar session={session} />}
      {session?.cwd && session.projectId !== noProject?.id && (
        <SessionPlace
          sessionId={session.id}
          cwd={session.cwd}
          isWorktree={session.worktree === true}
        />
      )}
      <SessionDockBar />
    </PageHeader>
  )
}

interface SessionPlaceProps {
  readonly sessionId: string
  readonly cwd: string
  readonly isWorktree: boolean
}

/** Where the agent works. */
function SessionPlace({ sessionId, cwd, isWorktree }: SessionPlaceProps) {
  // Lives in a component of its own so that the checkouts are only asked for when there is a place
  // to show.
  const { data } = useCodeQuery(({ git }) => git.checkouts.queryOptions({ sessionId }))
  // Undefined while the answer is pending; the name below then falls back to the bare folder,
  // without a repository URL.
  const checkout = data && findWorkplace(data, cwd)
  // The width follows the window between 8 and 16rem: at 1000 pixels, 20vw gives 200. As this part
  // doesn't shrink, a long title is cut instead.
  return (
    <span className="ms-auto flex max-w-[clamp(8rem,20vw,16rem)] shrink-0 items-center gap-1.5 ps-3 pe-1 text-ui-xs text-muted">
      {isWorktree && <IconBranch size={14} aria-hidden className="shrink-0" />}
      <SessionRepositoryName checkout={checkout ?? { repoUrl: null, repoPath: cwd }} />
    </span>
  )
}
