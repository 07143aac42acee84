/*
 * Offers a local project the way to its cloud side. If the project has no cloud project, the
 * button reads its first folder and, when that is a whole repository, opens the dialog for
 * linking. If it names a cloud project whose data did not arrive, the same button fetches the
 * project again. Both ways share one busy flag.
 */
import { useState } from "react"
import type { LocalProject } from "#shared/service/code/projects.ts"
import { IconCloud, SivoButton, toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { logFailure } from "../../../../base/telemetry/index.ts"
import {
  hasCloudRepository,
  LateLinkProjectPickerDialog,
  type LinkableFolder
} from "../../../../coding/project-setup/index.ts"
import { useResolveRoot } from "../../../../coding/projects/index.ts"
import { codeTrpcKeys } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { ProjectContextSection } from "./ProjectContextSection.tsx"

interface CloudSideSectionProps {
  readonly project: LocalProject
  readonly onLinked: (projectId: string) => void
}

/** Stands where the cloud would tell of repositories and instructions. */
export function CloudSideSection({ project, onLinked }: CloudSideSectionProps) {
  const t = useTranslations("Code.project.cloud_side")
  const resolveRoot = useResolveRoot()
  const [folder, setFolder] = useState<LinkableFolder | null>(null)
  const [isBusy, setIsBusy] = useState(false)
  // Linked already, but the cloud's part is absent: this switches text, label and action from
  // connecting to retrying.
  const isAway = project.cloudProjectId !== null

  const connect = async (): Promise<void> => {
    setIsBusy(true)
    // Only the first folder is considered, also when the project has several.
    const rootPath = project.rootPaths[0] ?? ""
    // A failure is logged and becomes undefined, so it ends in the same message as a folder that
    // is not eligible.
    const resolved = await resolveRoot({ rootPath, readOnly: true }).catch((error: unknown) => {
      logFailure("A folder could not be read", { error })
    })
    setIsBusy(false)
    // The cloud has whole repositories, and no part of one.
    const root = resolved?.eligible ? resolved.root : undefined
    // The order matters, as the second check needs a root. For a project at /work/app whose
    // repository starts at /work, the paths differ and the user is told that this is only a part.
    // The dialog opens when they are equal.
    if (!resolved || !root) toast.error(t("folder_unreadable"))
    else if (root.directoryPath !== rootPath) toast.error(t("only_a_part"))
    else setFolder({ ...resolved, root })
  }

  const readAgain = async (): Promise<void> => {
    setIsBusy(true)
    // The promise settles after active queries have fetched again, so the button stays busy that
    // long. The page above uses such a query and passes the new project down.
    await queryClient.invalidateQueries(codeTrpcKeys.projects.byId.pathFilter())
    setIsBusy(false)
  }

  return (
    <ProjectContextSection title={t("title")}>
      <p className="text-ui-sm text-balance text-muted">{t(isAway ? "away" : "description")}</p>
      <SivoButton
        variant="secondary"
        icon={IconCloud}
        isLoading={isBusy}
        onClick={() => void (isAway ? readAgain() : connect())}
        className="self-start"
      >
        {t(isAway ? "retry" : "connect")}
      </SivoButton>
      {folder && (
        <LateLinkProjectPickerDialog
          rootPath={folder.root.directoryPath}
          projectName={project.name}
          hasCloudRepository={hasCloudRepository(folder)}
          purpose="cloud"
          initialSavedLink={folder.savedLink}
          onOpenChange={(isOpen) => isOpen || setFolder(null)}
          onLinked={({ projectId }) => {
            setFolder(null)
            // An unchanged id needs no new address, so closing the dialog is enough.
            if (projectId !== project.id) onLinked(projectId)
          }}
          onKept={() => setFolder(null)}
        />
      )}
    </ProjectContextSection>
  )
}
