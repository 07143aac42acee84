/*
 * Asks for a last confirmation before a project is deleted. The kind of project picks one of two
 * components, which gather the sentences that apply to it, and both hand them to one shared layout
 * of title, list and footer. The deletion itself is the caller's: the button calls `onDelete`, and
 * `isDeleting` comes back as its loading state.
 */
import type { ReactNode } from "react"
import type { CloudProject, LocalProject, Project } from "#shared/service/code/projects.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ProjectDialogBody, ProjectDialogFooter, ProjectDialogTitle } from "../../pieces/index.ts"

/**
 * Generic in the project, so that each variant can read the fields of its own kind without
 * checking it again.
 */
interface ConfirmationProps<Kind extends Project> {
  readonly project: Kind
  readonly onDelete: () => void
  readonly isDeleting: boolean
  /**
   * Stands before the delete button, for example a way back. Without it the footer has the delete
   * button alone.
   */
  readonly footerStart?: ReactNode
}

/** Says what goes and what stays, which is different for projects of this machine and of the cloud. */
export const DeleteProjectConfirmation = ({ project, ...props }: ConfirmationProps<Project>) =>
  project.kind === "local" ? (
    <LocalProjectDeleteConfirmation {...props} project={project} />
  ) : (
    <CloudProjectDeleteConfirmation {...props} project={project} />
  )

function LocalProjectDeleteConfirmation({ project, ...props }: ConfirmationProps<LocalProject>) {
  const t = useTranslations("Code.edit_project_dialog.delete_local")
  const { rootPaths, cloudProjectId } = project
  // A local project can have a counterpart in the cloud. If it does, the description changes and a
  // further line says that the counterpart stays.
  const isInCloud = cloudProjectId !== null
  return (
    <Confirmation {...props} name={project.name} description={t(isInCloud ? "goes_here" : "goes")}>
      <li>
        {t("folders_stay", { count: rootPaths.length })}
        {rootPaths.map((path) => (
          <bdi key={path} dir="ltr" className="block font-mono text-ui-sm wrap-anywhere text-muted">
            {path}
          </bdi>
        ))}
      </li>
      <li>{t("sessions_stay")}</li>
      {isInCloud && <li>{t("cloud_stays")}</li>}
    </Confirmation>
  )
}

/**
 * The line about repositories is left out for a project that has none, while the one about
 * sessions is shown either way.
 */
function CloudProjectDeleteConfirmation({ project, ...props }: ConfirmationProps<CloudProject>) {
  const t = useTranslations("Code.edit_project_dialog.delete_cloud")
  return (
    <Confirmation {...props} name={project.name} description={t("goes")}>
      {project.repositories.length > 0 && <li>{t("repositories_stay")}</li>}
      <li>{t("sessions_stay")}</li>
    </Confirmation>
  )
}

/**
 * The layout needs just the name of the project, so it takes texts and stays independent of the
 * kind.
 */
interface ConfirmationTextsProps extends Omit<ConfirmationProps<Project>, "project"> {
  readonly name: string
  readonly description: string
  /**
   * The list items, which go straight into a `ul` and so have to be `li` elements.
   */
  readonly children: ReactNode
}

function Confirmation({
  name,
  description,
  onDelete,
  isDeleting,
  footerStart,
  children
}: ConfirmationTextsProps) {
  const t = useTranslations("Code.edit_project_dialog")
  return (
    <>
      <ProjectDialogTitle>{t("delete_title", { name })}</ProjectDialogTitle>
      <ProjectDialogBody>
        <p className="text-ui-md">{description}</p>
        <ul className="flex list-disc flex-col gap-2 ps-5 text-ui-md">{children}</ul>
      </ProjectDialogBody>
      <ProjectDialogFooter>
        {footerStart}
        <SivoButton variant="danger" isLoading={isDeleting} onClick={onDelete}>
          {t("actions.confirm_delete")}
        </SivoButton>
      </ProjectDialogFooter>
    </>
  )
}
