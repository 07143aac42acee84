/*
 * Shows the scheduled tasks, an unfinished draft if there is one, and suggestions to start from.
 * One state value, begun, decides whether the dialog is open and what it starts with: null keeps
 * it closed, "draft" goes on with what was stored, and form values serve as a template. While the
 * dialog is open the draft reads as null, so the page does not follow the typing. The list runs
 * its own polling query, apart from the rest.
 */
import { useQuery } from "@tanstack/react-query"
import { useState, useSyncExternalStore } from "react"
import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  IconCalendarClock,
  IconPlus,
  ListPages,
  LoadFailure,
  PageLayout,
  SivoAlert,
  SivoButton,
  SivoEmptyStateCard,
  SivoListGroup,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useIsLoaded } from "../../../service/kept/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { BleedListView } from "../../../service/routes/index.ts"
import {
  CREATE_TASK_DRAFT_STORAGE_KEY,
  readCreateTaskDraft,
  type CreateTaskDraft
} from "../dialog/draft/createTaskDraft.ts"
import { useTaskDrafts } from "../dialog/draft/useTaskDrafts.ts"
import { TaskDialog } from "../dialog/TaskDialog.tsx"
import type { TaskFormValues } from "../dialog/TaskFormValues.ts"
import { getRefreshMs } from "../getRefreshMs.ts"
import { tasksRead } from "../reads.ts"
import { SuggestedTasks } from "../suggestions/SuggestedTasks.tsx"
import { TasksListSkeleton } from "../taskSkeletons.tsx"
import { TaskRow } from "./TaskRow.tsx"

export interface TasksPageProps {
  /**
   * Goes to SuggestedTasks unchanged. TasksRoute passes the user's id, so it is stable for one
   * user.
   */
  readonly seedKey: string
}

/** Everything that runs by itself, and the way to more. */
export function TasksPage({ seedKey }: TasksPageProps) {
  const t = useTranslations("Tasks")
  const { confirm } = useSivoConfirmDialog()
  /** What a new task begins with: a suggestion, or where somebody has left off. Null while none is made. */
  const [begun, setBegun] = useState<TaskFormValues | "draft" | null>(null)
  const draft = useDraft(begun !== null)
  // Asks first if there is a draft that a template would replace. The name is empty when no draft
  // exists or when it has neither a name nor text, and then the template opens at once.
  const choose = (template: TaskFormValues): void => {
    if (!draft.name) setBegun(template)
    else {
      confirm({
        title: t("draft.replace_title"),
        description: t("draft.replace_description"),
        confirm: { label: t("draft.replace"), onClick: () => setBegun(template) }
      })
    }
  }
  // The button for a new task waits for the drafts to load, because it opens the dialog in draft
  // mode. In that mode the template prop is left out altogether.
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconCalendarClock}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <SivoButton
            icon={IconPlus}
            isDisabled={!draft.isLoaded}
            onClick={() => setBegun("draft")}
          >
            {t("new")}
          </SivoButton>
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-8">
        {draft.name && begun === null && (
          <SivoAlert title={t("draft.title")}>
            <span className="line-clamp-2 wrap-anywhere">{draft.name}</span>
            <SivoAlert.PrimaryAction onClick={() => setBegun("draft")}>
              {t("draft.go_on")}
            </SivoAlert.PrimaryAction>
            <SivoAlert.SecondaryAction onClick={draft.discard}>
              {t("draft.discard")}
            </SivoAlert.SecondaryAction>
          </SivoAlert>
        )}
        <Tasks />
        <SuggestedTasks seedKey={seedKey} onChoose={choose} />
      </PageLayout.Content>
      {begun !== null && (
        <TaskDialog
          {...(begun !== "draft" && { template: begun })}
          onClose={() => setBegun(null)}
        />
      )}
    </PageLayout>
  )
}

/**
 * Being separate, its polling renders the list again without the header and the suggestions.
 */
function Tasks() {
  const t = useTranslations("Tasks")
  const { data, isError, refetch } = useQuery(
    {
      ...tasksRead(procedureUtils),
      // Tasks have run since somebody looked last.
      staleTime: 0,
      // Without data, or with no tasks, the next look comes after 60 seconds. Otherwise one task
      // sets the pace for all: if none is busy, runs due in 10 and 40 seconds give 10000 ms.
      refetchInterval: ({ state }) => getRefreshMs(state.data ?? [])
    },
    queryClient
  )
  if (!data && !isError) return <TasksListSkeleton />
  // Reached without data only after an error. An error with data falls through, so a failed
  // refetch leaves the known tasks on screen.
  if (!data) {
    return <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
  }
  if (data.length === 0) {
    return (
      <SivoEmptyStateCard
        icon={IconCalendarClock}
        title={t("empty")}
        description={t("empty_description")}
      />
    )
  }
  return (
    <BleedListView aria-label={t("list")} role="group">
      <SivoListGroup separator={false}>
        <ListPages items={data} getKey={getId}>
          {(task) => <TaskRow task={task} />}
        </ListPages>
      </SivoListGroup>
    </BleedListView>
  )
}

/**
 * Defined outside the component, so ListPages gets the same function at each render.
 */
const getId = ({ id }: ScheduledTask): string => id

/** What somebody has begun to write. Not while it is being written. */
function useDraft(isOpen: boolean) {
  const drafts = useTaskDrafts()
  const isLoaded = useIsLoaded(drafts)
  // React compares snapshots by identity, so readCreateTaskDraft has to return the same object
  // while the store is unchanged; a new one at each call would cause endless renders.
  const draft = useSyncExternalStore(drafts.subscribe, () =>
    isOpen ? null : readCreateTaskDraft(drafts)
  )
  const discard = (): void => drafts.forget(CREATE_TASK_DRAFT_STORAGE_KEY)
  return { name: draft ? nameDraft(draft) : "", isLoaded, discard }
}

/**
 * Gives the draft's own name in full, or else up to 200 characters of its message. The result is
 * empty if both are, which the page treats as having no draft to offer.
 */
function nameDraft({ name, message }: CreateTaskDraft): string {
  // Parts that are not text count as nothing: "Send ", a part of another type and "news" become
  // "Send news".
  const text = message.map((run) => (run.type === "text" ? run.content : "")).join("")
  return name || text.trim().slice(0, 200)
}
