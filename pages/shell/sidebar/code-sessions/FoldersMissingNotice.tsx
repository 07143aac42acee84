/*
 * Fills the place of this machine's projects with one of two things, by the reason they are
 * missing: a failure that can be retried, or a status text above a single skeleton row.
 */
import type { FoldersMissing } from "#shared/service/code/projects.ts"
import { LoadFailure, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CodeSidebarSkeletonRow } from "./CodeSidebarSkeletonRow.tsx"

export interface FoldersMissingNoticeProps {
  readonly why: FoldersMissing
  readonly onRetry: () => void
}

/** Stands where the projects of this machine will be: they come by themselves once its runtime has started. */
export function FoldersMissingNotice({ why, onRetry }: FoldersMissingNoticeProps) {
  const t = useTranslations("Code.left_panel")
  // Only "away" offers a retry. Any other reason is shown as a wait, and `onRetry` goes unused.
  if (why === "away")
    return <LoadFailure className="px-7 py-2" text={t("folders_away")} onRetry={onRetry} />
  return (
    <div role="status" className="pt-3">
      <p className="px-2 py-1.25 text-ui-sm text-subtle">{t("folders_coming")}</p>
      <SivoSidebar.Menu aria-hidden>
        <CodeSidebarSkeletonRow id="folders" width={55} delayMs={0} />
      </SivoSidebar.Menu>
    </div>
  )
}
