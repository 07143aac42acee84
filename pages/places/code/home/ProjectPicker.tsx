/*
 * Lets the user search and change the project of the next session. The default project and the
 * loaded pages form one list, and while that list is open the remaining pages are fetched one
 * after another, so that the search covers them too. The parent owns the choice and the open
 * state; this component only reports changes. Rows for retrying, creating a project and adding a
 * folder stand below the projects, and buttons beside the list clear the choice or add a first
 * folder.
 */
import { useEffect } from "react"
import type { Project } from "#shared/service/code/projects.ts"
import {
  IconArrowRotateClockwise,
  IconFolderPlus,
  IconPlus,
  IconXmark,
  SivoButton,
  SivoButtonTailIcon,
  SivoButtonTooltip,
  SivoCombobox,
  SivoComboboxContent,
  SivoComboboxEmpty,
  SivoComboboxItem,
  SivoComboboxLoading,
  SivoCommandItem,
  SivoDropdownMenuTriggerChevronIcon,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import { describeProject } from "./describeProject.ts"
import {
  ProjectPlaceIcon,
  ProjectTooltipLabel,
  ReadableProjectChip,
  useProjectName
} from "./ProjectChip.tsx"
import type { AddFolder } from "./useAddFolder.ts"
import type { HomeProject } from "./useHomeProject.ts"

export interface ProjectPickerProps
  extends Pick<HomeProject, "defaultProject" | "list" | "chooseProject">, AddFolder {
  readonly project: Project
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
  readonly onNewProject: () => void
}

/** On the composer's lower edge: where the session will be. */
export function ProjectPicker({
  project,
  defaultProject,
  list,
  chooseProject,
  addFolder,
  isAdding,
  isOpen,
  onOpenChange,
  onNewProject
}: ProjectPickerProps) {
  const t = useTranslations("Code.home")
  const nameOf = useProjectName()
  const input = useChatInput()
  // Without a default project this is false, and the button for clearing stays away as well, since
  // there would be nothing to fall back to.
  const isWithoutProject = project.id === defaultProject?.id
  // The default project leads: with default D and loaded A and B the list reads D, A, B. Choosing
  // D is passed on as null, which stands for no choice of one's own.
  const offered = [...(defaultProject ? [defaultProject] : []), ...(list.data ?? [])]
  // Covers a failed first load and a failed further page. While a new attempt runs it is false, so
  // the row for retrying makes way until the result is known.
  const hasFailed = (list.isError || list.isFetchNextPageError) && !list.isFetching
  // Decides where the folder button goes. With a local project on offer, adding is found in the
  // list and its progress shows on the main button; before that, a separate button carries both.
  const hasFolder = offered.some(({ kind }) => kind === "local")
  useReadAllPages(list, isOpen)
  return (
    <div className="flex min-w-0 items-center ps-3.25 pt-1.5 pe-2">
      <SivoCombobox
        value={project.id}
        onValueChange={(id) => {
          // Choosing the same one again takes nothing back.
          if (id) chooseProject(id === defaultProject?.id ? null : id)
        }}
        open={isOpen}
        onOpenChange={onOpenChange}
      >
        <SivoPopoverTrigger asChild>
          <SivoButton
            role="combobox"
            variant="ghost"
            aria-label={`${t("project")}: ${nameOf(project)}`}
            isLoading={isAdding && hasFolder}
            className="min-w-0 shrink"
          >
            <ProjectPlaceIcon project={project} />
            <ReadableProjectChip project={project} />
            <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
            <SivoButtonTooltip>
              <ProjectTooltipLabel project={project} label={nameOf(project)} />
            </SivoButtonTooltip>
          </SivoButton>
        </SivoPopoverTrigger>
        <SivoComboboxContent
          searchPlaceholder={t("search_projects")}
          onCloseAutoFocus={(event) => {
            // Stops the popover from giving the focus back to its button on closing, so that the
            // user can go on typing in the composer.
            event.preventDefault()
            input.current?.focus()
          }}
          className="w-80"
        >
          <SivoComboboxEmpty>{t("project_not_found")}</SivoComboboxEmpty>
          {offered.map((each) => (
            <ProjectItem key={each.id} project={each} name={nameOf(each)} />
          ))}
          {(list.isLoading || list.isFetchingNextPage || list.foldersMissing === "coming") && (
            <SivoComboboxLoading />
          )}
          {hasFailed && (
            <SivoCommandItem
              forceMount
              value="retry"
              onSelect={() =>
                void (list.isFetchNextPageError ? list.fetchNextPage() : list.refetch())
              }
            >
              <IconArrowRotateClockwise size={16} aria-hidden />
              {t("more_projects_failed")}
            </SivoCommandItem>
          )}
          <SivoCommandItem
            value="new-project"
            keywords={[t("new_project")]}
            onSelect={() => {
              // The parent holds the open state, so the row closes the list through it before the
              // dialog is asked for.
              onOpenChange(false)
              onNewProject()
            }}
          >
            <IconPlus size={16} aria-hidden />
            {t("new_project")}
          </SivoCommandItem>
          {addFolder && (
            <SivoCommandItem
              value="add-folder"
              keywords={[t("choose_folder")]}
              onSelect={() => {
                onOpenChange(false)
                void addFolder()
              }}
            >
              <IconFolderPlus size={16} aria-hidden />
              {t("choose_folder")}
            </SivoCommandItem>
          )}
        </SivoComboboxContent>
      </SivoCombobox>
      {defaultProject && !isWithoutProject && (
        <SivoButton
          variant="ghost-muted"
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("clear_project")}
          onClick={() => chooseProject(null)}
          className="shrink-0"
        >
          <SivoButtonTooltip>{t("clear_project")}</SivoButtonTooltip>
        </SivoButton>
      )}
      {/* Until there is a first one, nobody would look for it in the list. */}
      {addFolder && list.isRead && !hasFolder && (
        <SivoButton
          variant="ghost"
          isLoading={isAdding}
          onClick={() => void addFolder()}
          className="min-w-0 shrink"
        >
          <IconFolderPlus size={16} aria-hidden className="shrink-0" />
          <span className="truncate">{t("choose_folder")}</span>
        </SivoButton>
      )}
    </div>
  )
}

interface ProjectItemProps {
  readonly project: Project
  readonly name: string
}

/** Two folders may have the same name. */
function ProjectItem({ project, name }: ProjectItemProps) {
  // The item's value is the id, so name and places are given as keywords: typing part of a path
  // tells apart two projects of the same name.
  const { places } = describeProject(project)
  return (
    <SivoComboboxItem value={project.id} keywords={[name, ...places]}>
      <span dir="auto" className="block truncate" title={name}>
        {name}
      </span>
      {places.length > 0 && (
        <span dir="ltr" className="block truncate text-ui-xs text-subtle" title={places.join("\n")}>
          {places.join(", ")}
        </span>
      )}
    </SivoComboboxItem>
  )
}

/** A search finds only what is there. */
function useReadAllPages(list: HomeProject["list"], isOpen: boolean): void {
  const { hasNextPage, isFetching, isFetchNextPageError, fetchNextPage } = list
  // True only between two fetches. With three pages and the first one loaded, it turns true, the
  // second is fetched and it turns false; when that page arrives it turns true again for the
  // third, and then hasNextPage ends the chain. A failed page stops it too, otherwise the same
  // request would be repeated without end; from there the row for retrying fetches the page.
  // Closing the list starts no further fetch.
  const isWanted = isOpen && hasNextPage && !isFetching && !isFetchNextPageError
  // Runs when the flag changes, not on each render, so one turn to true asks for one page.
  useEffect(() => {
    if (isWanted) void fetchNextPage()
  }, [isWanted, fetchNextPage])
}
