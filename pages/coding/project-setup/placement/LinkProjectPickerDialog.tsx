/*
 * Lets somebody pick the project that a folder is linked to, or create a new one in the cloud for
 * it. The candidates and the folder's saved link come from one hook, and choosing and creating are
 * two mutations that shut each other out while they run. The outcome goes to the owner through
 * onLinked or onKept. After a new link the dialog does not close itself: it is rendered open, and
 * the owner has to take it away.
 */
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import type { FolderLink, SavedLink } from "#shared/service/code/projects.ts"
import {
  IconPlus,
  LoadFailure,
  SivoButton,
  SivoComboboxEmpty,
  SivoComboboxLoading,
  SivoCommandItem,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogTitle,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import type { LinkCandidate } from "../repositories/picker/pickerCandidates.ts"
import { useCreateCloudProject, useLinkProject } from "./projectLinkMutations.ts"
import { ProjectLinkWarning } from "./ProjectLinkWarning.tsx"
import { SelectorCombobox } from "./SelectorCombobox.tsx"
import { useLinkCandidates } from "./useLinkCandidates.ts"
import { useLinkErrorToast } from "./useLinkErrorToast.ts"

/** The folder's project, on this machine and in the cloud. */
export interface LinkedProject extends FolderLink {
  /**
   * The cloud's id is carried beside the link's own projectId, because the two need not be the
   * same.
   */
  readonly cloudProjectId: string
}

export interface LinkProjectPickerDialogProps {
  readonly rootPath: string
  /** What a new project would be called. */
  readonly projectName: string
  /** False: the cloud makes nothing of the folder's remote. */
  readonly hasCloudRepository: boolean
  /** "cloud": a project of this machine gets a side in the cloud. "folder": the folder looks for a project. */
  readonly purpose: "cloud" | "folder"
  /**
   * Handed to useLinkCandidates as a starting value. Below, only the savedLink that the hook
   * returns is used.
   */
  readonly initialSavedLink?: SavedLink | undefined
  /** Closing it is giving up, unless one of the others was called before. */
  readonly onOpenChange: (isOpen: boolean) => void
  readonly onLinked: (linked: LinkedProject) => void
  /** The folder stays where it is. */
  readonly onKept: (link: FolderLink) => void
}

/** Asks which project a folder belongs to. */
export const LinkProjectPickerDialog = (props: LinkProjectPickerDialogProps) => (
  <SivoDialog open onOpenChange={props.onOpenChange}>
    <SivoDialogContent size="sm">
      <LinkProjectPicker key={props.rootPath} {...props} />
    </SivoDialogContent>
  </SivoDialog>
)

function LinkProjectPicker({
  rootPath,
  projectName,
  hasCloudRepository,
  purpose,
  initialSavedLink,
  onOpenChange,
  onLinked,
  onKept
}: LinkProjectPickerDialogProps) {
  const t = useTranslations("Code.project_links.picker")
  const { candidates, nextCursor, savedLink, state, isLoadingMore, loadMore, retry } =
    useLinkCandidates(rootPath, initialSavedLink)
  const showLinkError = useLinkErrorToast()
  const linking = useLinkProject()
  const creation = useCreateCloudProject()
  // Covers both mutations, so that a folder is not linked and given a new project at the same
  // time.
  const isBusy = linking.isPending || creation.isPending
  // A project that only looks for its side in the cloud has the folder, and keeps it.
  const otherLink = purpose === "folder" ? savedLink : undefined
  // Built from the saved link and not looked up among the candidates, which arrive in pages and
  // may not contain it yet.
  const kept = otherLink && { projectId: otherLink.projectId, name: otherLink.projectName }
  // Without another link this compares with undefined, so no candidate counts as kept.
  const isKept = ({ projectId }: Pick<LinkCandidate, "projectId">): boolean =>
    projectId === otherLink?.projectId

  // The order matters: the owner must hear of the choice before the closing. PlacementLinkDialog,
  // for one, cancels its flow if the folder is still waiting for an answer when the dialog closes.
  const keep = (link: FolderLink): void => {
    onKept(link)
    onOpenChange(false)
  }
  const choose = ({ projectId, name }: Pick<LinkCandidate, "projectId" | "name">): void => {
    // The retry offered by the error message calls this function directly, past the disabled list,
    // so the check is needed here as well.
    if (isBusy) return
    // Choosing the project that the folder already has changes nothing on the service and sends no
    // request.
    if (otherLink && isKept({ projectId })) {
      keep(otherLink)
      return
    }
    // Whoever looks for a project's side in the cloud goes on with the project that is here.
    const input = { rootPath, projectId, projectName: purpose === "cloud" ? projectName : name }
    linking.mutate(input, {
      // The chosen candidate is the cloud's project, so its id is reported as such, whichever
      // project the returned link names. For the purpose "cloud", picking "Shop" for "web-shop"
      // sends the id of "Shop" with the name "web-shop".
      onSuccess: ({ link }) => onLinked({ ...link, cloudProjectId: projectId }),
      onError: (error) => showLinkError(error, () => choose({ projectId, name }))
    })
  }
  const create = (): void => {
    // Left out, the repositories are those of the folder's remote.
    const input = { rootPath, projectName, ...(!hasCloudRepository && { repositories: [] }) }
    // The service answers with both the link and the id of the new cloud project. On failure the
    // dialog stays open, and the message depends on whether another try could help.
    creation.mutate(input, {
      onSuccess: ({ link, cloudProjectId }) => onLinked({ ...link, cloudProjectId }),
      onError(error) {
        logFailure("A folder got no project in the cloud", { error })
        toast.error(t(isRetryableError(error) ? "create_failed" : "create_refused"))
      }
    })
  }
  // The kept project is put at the head of the list separately, and would appear twice if it were
  // not removed here.
  const others = candidates.filter((candidate) => !isKept(candidate))
  // A link that can't be moved leaves nothing to choose, so the only way on is to the project it
  // names. This return has to stay below the hooks, which must run in the same order on every
  // render.
  if (otherLink && !otherLink.canMove) {
    return <OnlyThere projectName={otherLink.projectName} onGo={() => keep(otherLink)} />
  }
  return (
    <div className="flex flex-col gap-4">
      <SivoDialogTitle className="wrap-anywhere">
        {t(`${purpose}.title`, { name: projectName })}
      </SivoDialogTitle>
      <SivoDialogDescription>{t(`${purpose}.description`)}</SivoDialogDescription>
      {otherLink && <ProjectLinkWarning projectName={otherLink.projectName} />}
      {state === "failed" ? (
        <LoadFailure text={t("load_failed")} onRetry={retry} />
      ) : (
        <SelectorCombobox<Pick<LinkCandidate, "projectId" | "name"> & Partial<LinkCandidate>>
          label={t("project")}
          placeholder={t("choose")}
          searchPlaceholder={t("search")}
          items={kept ? [kept, ...others] : others}
          getKey={({ projectId }) => projectId}
          getText={({ name }) => name}
          value={linking.isPending ? linking.variables.projectId : (kept?.projectId ?? null)}
          onSelect={choose}
          isDisabled={isBusy}
          renderItem={(candidate) => (
            <>
              <bdi title={candidate.name} className="block truncate">
                {candidate.name}
              </bdi>
              {candidate.recommended && (
                <span className="block truncate text-ui-xs text-subtle">{t("recommended")}</span>
              )}
            </>
          )}
        >
          {state === "loaded" && <SivoComboboxEmpty>{t("none")}</SivoComboboxEmpty>}
          {(state === "loading" || isLoadingMore) && <SivoComboboxLoading />}
          {nextCursor !== null && !isLoadingMore && (
            <SivoCommandItem forceMount value="more" onSelect={() => void loadMore()}>
              {t("more")}
            </SivoCommandItem>
          )}
        </SelectorCombobox>
      )}
      <SivoDialogFooter>
        <SivoButton
          icon={IconPlus}
          isLoading={creation.isPending}
          isDisabled={linking.isPending}
          onClick={create}
        >
          {t(`${purpose}.create`)}
        </SivoButton>
      </SivoDialogFooter>
    </div>
  )
}

interface OnlyThereProps {
  readonly projectName: string
  readonly onGo: () => void
}

/** The folder belongs to a project, and can't leave it. */
function OnlyThere({ projectName, onGo }: OnlyThereProps) {
  // The same texts as in ProjectLinkWarning, so both name the folder's project with the same
  // title.
  const t = useTranslations("Code.project_links.already_linked")
  return (
    <div className="flex flex-col gap-4">
      <SivoDialogTitle className="wrap-anywhere">{t("title", { projectName })}</SivoDialogTitle>
      <SivoDialogDescription>{t("only_there")}</SivoDialogDescription>
      <SivoDialogFooter>
        <SivoButton onClick={onGo}>{t("go_there", { projectName })}</SivoButton>
      </SivoDialogFooter>
    </div>
  )
}
