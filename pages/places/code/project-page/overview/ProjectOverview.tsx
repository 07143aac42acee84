/*
 * Sums up a project in a row of small facts: folder, repository, number of sessions and whether it
 * is read-only. Each is drawn only where it applies, so a folder with a cloud side can show both
 * folder and repository. Of several folders or repositories the first is named and the others are
 * counted. The number of sessions comes from a query, so that item starts as a skeleton and goes
 * away on an error.
 */
import type { Project } from "#shared/service/code/projects.ts"
import { IconFolder, IconLock, IconMsgContent } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { getRepoDraftFullName } from "../../../../coding/project-setup/index.ts"
import {
  isWritableProject,
  CloudProjectIcon,
  cloudProjectOf,
  getProjectRepoDrafts
} from "../../../../coding/projects/index.ts"
import { AutoSkeleton, OverviewContainer, OverviewItem } from "./Overview.tsx"
import { useCountSessions } from "./useCountSessions.ts"

export function ProjectOverview({ project }: { readonly project: Project }) {
  const t = useTranslations("Code.project.overview")
  // No request goes out for a project that is still being made, so the count stays undefined and
  // the skeleton remains.
  const { sessionCount, isError } = useCountSessions(project.id)
  // Three root paths give the first as folder and a count of 2 behind it. A project that is not
  // local gets an empty array, which leaves folder undefined and its item out.
  const [folder, ...otherFolders] = project.kind === "local" ? project.rootPaths : []
  // With no repositories this is undefined, and the cloud item says so instead of vanishing.
  const [repository, ...otherRepositories] = getProjectRepoDrafts(project)
  return (
    <OverviewContainer>
      {folder !== undefined && (
        <OverviewItem>
          <IconFolder aria-hidden size={16} className="shrink-0" />
          <bdi dir="ltr" title={folder} className="truncate">
            {folder}
          </bdi>
          <More count={otherFolders.length} />
        </OverviewItem>
      )}
      {cloudProjectOf(project) && (
        <OverviewItem>
          <CloudProjectIcon />
          {repository ? (
            <>
              <bdi dir="ltr" title={getRepoDraftFullName(repository)} className="truncate">
                {getRepoDraftFullName(repository)}
              </bdi>
              <More count={otherRepositories.length} />
            </>
          ) : (
            t("no_repository")
          )}
        </OverviewItem>
      )}
      {!isError && (
        <OverviewItem>
          <IconMsgContent aria-hidden size={16} className="shrink-0" />
          {sessionCount === undefined ? (
            <AutoSkeleton>{t("sessions", { count: 20 })}</AutoSkeleton>
          ) : (
            t("sessions", { count: sessionCount })
          )}
        </OverviewItem>
      )}
      {!isWritableProject(project) && (
        <OverviewItem>
          <IconLock aria-hidden size={16} className="shrink-0" />
          {t("read_only")}
        </OverviewItem>
      )}
    </OverviewContainer>
  )
}

/**
 * The comparison yields false for zero, which React does not draw; a bare count in front of &&
 * would print 0.
 */
function More({ count }: { readonly count: number }) {
  const t = useTranslations("Code.project.overview")
  return count > 0 && <span className="shrink-0 text-subtle">{t("more", { count })}</span>
}
