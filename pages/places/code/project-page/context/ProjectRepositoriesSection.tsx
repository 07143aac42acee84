/*
 * Shows the repositories of a project as a row of badges. One with an address becomes a button
 * that opens it outside the app, while one known only by its folder is a plain badge with the
 * path. Whether a button for adding follows depends on the handler that the parent passes. A
 * placeholder with the same title and row stands in until the repositories are known.
 */
import type { Project, RepositoryDraft } from "#shared/service/code/projects.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  getRepoDraftFullName,
  RepositoryProviderIcon
} from "../../../../coding/project-setup/index.ts"
import { projectRepositories } from "../../../../coding/projects/index.ts"
import { openExternalUrl } from "../../../../service/navigation/index.ts"
import {
  AddRepositoryBadge,
  BadgeButton,
  BadgeContainer,
  RepositoryBadgePlaceholder
} from "./badges.tsx"
import { ProjectContextSection } from "./ProjectContextSection.tsx"

interface ProjectRepositoriesSectionProps {
  readonly project: Project
  /** Undefined for whoever may only read the project. */
  readonly onAdd: (() => void) | undefined
}

export function ProjectRepositoriesSection({ project, onAdd }: ProjectRepositoriesSectionProps) {
  const t = useTranslations("Code.project.context")
  // The entries are of two kinds, told apart by whether they have a repoUrl. That field or the
  // directoryPath is also the key, so it has to be unique within the project.
  const repositories = projectRepositories(project)
  // An empty list looks different by role: whoever may add sees just the button, whoever may only
  // read gets a sentence, so the section is not left blank.
  return (
    <ProjectContextSection title={t("repositories")}>
      <div className="flex flex-wrap gap-1.5">
        {repositories.map((repository) =>
          "repoUrl" in repository ? (
            <RepositoryBadge key={repository.repoUrl} repository={repository} />
          ) : (
            <BadgeContainer key={repository.directoryPath}>
              <bdi dir="ltr" title={repository.directoryPath} className="truncate">
                {repository.directoryPath}
              </bdi>
            </BadgeContainer>
          )
        )}
        {onAdd && <AddRepositoryBadge onClick={onAdd} />}
        {!onAdd && repositories.length === 0 && (
          <p className="text-ui-sm text-muted">{t("no_repositories")}</p>
        )}
      </div>
    </ProjectContextSection>
  )
}

/** Leads to its page at the provider. */
function RepositoryBadge({ repository }: { readonly repository: RepositoryDraft }) {
  // The name may be cut off in the badge, so it is repeated in full as the title. It is set left
  // to right also in a right-to-left interface.
  const name = getRepoDraftFullName(repository)
  return (
    <BadgeButton onClick={() => openExternalUrl(repository.repoUrl)}>
      <RepositoryProviderIcon provider={repository.provider} size={14} />
      <bdi dir="ltr" title={name} className="truncate">
        {name}
      </bdi>
    </BadgeButton>
  )
}

export function ProjectRepositoriesSectionPlaceholder() {
  const t = useTranslations("Code.project.context")
  // The button for adding is there but disabled, which keeps its place in the row until the real
  // section takes over.
  return (
    <ProjectContextSection title={t("repositories")}>
      <div className="flex flex-wrap gap-1.5">
        <RepositoryBadgePlaceholder />
        <AddRepositoryBadge disabled />
      </div>
    </ProjectContextSection>
  )
}
