import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  IconArrowLeft,
  IconBranch,
  SivoButton,
  SivoButtonTooltip
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { useGetSystemDefaultProject } from "../project-data/projectReads.ts"

/** The session's part of the window's title bar. */
export function SessionHeader({ session }: { readonly session: CodeSession | undefined }) {
  const t = useTranslations("Code.session")
  const { replace } = useAppNavigationActions()
  // Without a project the agent has a folder of its own, whose name says nothing.
  const { data: noProject } = useGetSystemDefaultProject()
  const title = session?.title || t("untitled")
  return (
    <PageHeader>
      <SivoButton
        variant="ghost-muted"
        mode="icon-only"
        icon={IconArrowLeft}
        aria-label={t("back")}
        onClick={() => replace(codeRoutes.home())}
        className="-ms-2.75 rtl:-scale-x-100"
      >
        <SivoButtonTooltip side="bottom">{t("back")}</SivoButtonTooltip>
      </SivoButton>
      <h1 dir="auto" title={title} className="min-w-0 truncate text-ui-sm font-medium voice-plain">
        {title}
      </h1>
      {session?.cwd && session.projectId !== noProject?.id && (
        <SessionFolder cwd={session.cwd} isWorktree={session.worktree === true} />
      )}
    </PageHeader>
  )
}

interface SessionFolderProps {
  readonly cwd: string
  readonly isWorktree: boolean
}

/** Where the agent works. */
function SessionFolder({ cwd, isWorktree }: SessionFolderProps) {
  const name =
    cwd
      .replace(/[\\/]+$/, "")
      .split(/[\\/]/)
      .at(-1) || cwd
  return (
    <span title={cwd} className="ms-auto flex min-w-0 items-center gap-1.5 text-ui-xs text-muted">
      {isWorktree && <IconBranch size={14} aria-hidden className="shrink-0" />}
      <span dir="ltr" className="truncate font-mono">
        {name}
      </span>
    </span>
  )
}
