/*
 * Shows one scheduled task with its instructions, details and runs, and lets the user edit, pause,
 * resume, start or delete it. The task query polls at a pace worked out from the task itself, and
 * the list of runs gets the same pace. Skeletons hold the places until the task arrives, and an
 * error screen takes over the content only if there is no task to show. Starting a run refreshes
 * both reads and then follows the run in the background until its chat exists.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  IconCalendarClock,
  IconMediaPause,
  IconMediaPlay,
  IconPencil,
  IconTrash,
  PageLayout,
  SivoButton,
  SivoSkeleton,
  toast,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { invalidateSidebarQueries } from "../../../parts/chat-lists/index.ts"
import { getTaskPath, TASKS_PATH } from "../../../parts/schedules/index.ts"
import {
  useAppNavigationActions,
  useAppNavigationLocationGetter,
  useRequiredRouteStringParam
} from "../../../service/navigation/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  PathStep,
  RouteErrorScreen,
  throwIfRouteReadRefused
} from "../../../service/routes/index.ts"
import { TaskDialog } from "../dialog/TaskDialog.tsx"
import { getRefreshMs } from "../getRefreshMs.ts"
import { TaskStatusBadge } from "../overview/TaskStatusBadge.tsx"
import { taskExecutionsRead, taskRead } from "../reads.ts"
import { deleteTask, updateTask } from "../taskChanges.ts"
import { TaskDetailsSkeleton, TaskRunsSkeleton } from "../taskSkeletons.tsx"
import { PageSection } from "./PageSection.tsx"
import { pollExecutionUntilChatCreated } from "./pollExecutionUntilChatCreated.ts"
import { TaskDetails } from "./TaskDetails.tsx"
import { TaskInstructionSection } from "./TaskInstructions.tsx"
import { TaskRuns } from "./TaskRuns.tsx"

/**
 * The key remounts the page when the route moves to another task, so an open edit dialog or a
 * pending start does not carry over to it.
 */
export function TaskExecutionsRoute() {
  const taskId = useRequiredRouteStringParam("taskId")
  return <TaskExecutionsPage key={taskId} taskId={taskId} />
}

/** One task: what it asks, what it may use, and what it has done. */
export function TaskExecutionsPage({ taskId }: { readonly taskId: string }) {
  // Held in a variable because the check after an error needs the same query key.
  const read = taskRead(procedureUtils, taskId)
  const {
    data: task,
    isError,
    isFetching,
    refetch
  } = useQuery(
    {
      ...read,
      staleTime: 0,
      // No polling before the first data. After that the pace follows the newest data: 2000 ms
      // while the last run is queued or running, otherwise the time until nextRunAt, kept between
      // 2 and 60 seconds. A run due in 45 seconds gives 45000 ms.
      refetchInterval: ({ state: { data } }) => (data ? getRefreshMs([data]) : false)
    },
    queryClient
  )
  // Also for a task that the page still knows, and that somebody has deleted since.
  if (isError) throwIfRouteReadRefused(queryClient, read.queryKey)
  // Data outlives a failed refetch, so a task that is already known stays on screen despite an
  // error. An error without data drops the header too and leaves the bar with the way back.
  return (
    <PageLayout className="h-full">
      <BackBar />
      {task ? <TaskHeader task={task} /> : !isError && <HeaderSkeleton />}
      <PageLayout.Content className="flex flex-col gap-8">
        {!task && isError ? (
          <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
        ) : (
          <>
            <TaskInstructionSection task={task} />
            {task ? <TaskDetails task={task} /> : <DetailsSkeleton />}
            {task ? (
              <TaskRuns taskId={taskId} refreshMs={getRefreshMs([task])} />
            ) : (
              <RunsSkeleton />
            )}
          </>
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}

/** Stands for the page while its route loads. */
export const TaskExecutionsLoading = () => (
  <PageLayout className="h-full">
    <BackBar />
    <HeaderSkeleton />
    <PageLayout.Content className="flex flex-col gap-8">
      <TaskInstructionSection task={undefined} />
      <DetailsSkeleton />
      <RunsSkeleton />
    </PageLayout.Content>
  </PageLayout>
)

/**
 * Shared by the page and its loading state, so the way back is there before any data is.
 */
function BackBar() {
  const t = useTranslations("Tasks.executions")
  return (
    <PageLayout.TopBar>
      <PathStep href={TASKS_PATH} label={t("back")} />
    </PageLayout.TopBar>
  )
}

/**
 * Keeps the real header and icon and replaces just the title. The actions are left out because
 * they need a task.
 */
const HeaderSkeleton = () => (
  <PageLayout.Header icon={IconCalendarClock}>
    <PageLayout.Header.Title>
      <SivoSkeleton className="h-7 w-56 max-w-full" />
    </PageLayout.Header.Title>
  </PageLayout.Header>
)

/**
 * The section title needs no task data, so it is real from the start and just the body is a
 * placeholder.
 */
function DetailsSkeleton() {
  const t = useTranslations("Tasks.executions")
  return (
    <PageSection title={t("details")}>
      <TaskDetailsSkeleton />
    </PageSection>
  )
}

function RunsSkeleton() {
  const t = useTranslations("Tasks.executions")
  return (
    <PageSection title={t("runs")}>
      <TaskRunsSkeleton />
    </PageSection>
  )
}

/**
 * The dialog is mounted only while isEditing is true, so each opening starts with fresh dialog
 * state.
 */
function TaskHeader({ task }: { readonly task: ScheduledTask }) {
  const t = useTranslations("Tasks.executions")
  const { id, name, status } = task
  const [isEditing, setIsEditing] = useState(false)
  const { isStarting, run } = useRunNow(id)
  const askToDelete = useAskToDeleteTask(task)
  // Sets no state here: the menu offers pause or resume by task.status, so it switches when a task
  // with a new status comes in. A completed task gets neither entry. Failures end in a toast,
  // which is why the callers can drop the promise.
  const setPaused = async (isPaused: boolean): Promise<void> => {
    try {
      await updateTask(task, { isPaused })
    } catch {
      toast.error(t("change_failed"))
    }
  }
  return (
    <>
      <PageLayout.Header icon={IconCalendarClock}>
        <PageLayout.Header.Title className="wrap-anywhere">{name}</PageLayout.Header.Title>
        <PageLayout.Header.SecondaryAction icon={IconPencil} onClick={() => setIsEditing(true)}>
          {t("edit")}
        </PageLayout.Header.SecondaryAction>
        <PageLayout.Header.MainActions>
          <SivoButton isLoading={isStarting} icon={IconMediaPlay} onClick={() => void run()}>
            {t("run_now")}
          </SivoButton>
        </PageLayout.Header.MainActions>
        <PageLayout.Header.MenuActions>
          {status === "active" && (
            <PageLayout.Header.MenuAction
              icon={IconMediaPause}
              onSelect={() => void setPaused(true)}
            >
              {t("pause")}
            </PageLayout.Header.MenuAction>
          )}
          {status === "paused" && (
            <PageLayout.Header.MenuAction
              icon={IconMediaPlay}
              onSelect={() => void setPaused(false)}
            >
              {t("resume")}
            </PageLayout.Header.MenuAction>
          )}
          <PageLayout.Header.MenuAction icon={IconTrash} onSelect={askToDelete}>
            {t("delete")}
          </PageLayout.Header.MenuAction>
        </PageLayout.Header.MenuActions>
        <div className="mt-1.5">
          <TaskStatusBadge status={status} />
        </div>
      </PageLayout.Header>
      {isEditing && <TaskDialog task={task} onClose={() => setIsEditing(false)} />}
    </>
  )
}

/**
 * Path keys hold no input, so they match the queries of these procedures whatever their arguments.
 */
const chatLists = [procedureUtils.chat.last.pathKey(), procedureUtils.project.byId.pathKey()]

/**
 * On success isStarting covers the trigger call and the refresh after it, not the run itself,
 * which goes on long after the button is free again.
 */
function useRunNow(taskId: string) {
  const t = useTranslations("Tasks.executions")
  const [isStarting, setIsStarting] = useState(false)
  // Covers the task, whose lastExecution sets the pace of polling, and its list of runs. By
  // default invalidateQueries does not reject when a refetch fails, so a failed refresh after a
  // good trigger does not end in the run_failed toast.
  const refresh = () =>
    Promise.all([
      queryClient.invalidateQueries(taskRead(procedureUtils, taskId)),
      queryClient.invalidateQueries(taskExecutionsRead(procedureUtils, taskId))
    ])
  const run = async (): Promise<void> => {
    setIsStarting(true)
    try {
      const { executionId } = await apiWithoutReact.scheduledTask.trigger.mutate({ id: taskId })
      await refresh()
      // Not awaited, because the poll can make 60 reads with 59 pauses of a second between them,
      // and the button would keep loading all that time.
      void pollExecutionUntilChatCreated({
        executionId,
        // The poll calls this once, when the execution is available. The chat lists are read again
        // at that point and not before, since the chat is what they were lacking.
        invalidate: () => {
          invalidateSidebarQueries(queryClient, chatLists)
          return refresh()
        },
        utils: { queryClient, procedureUtils }
      })
    } catch {
      toast.error(t("run_failed"))
      // The answer may have been lost, and not the run.
      void refresh()
    }
    // Reached after success and failure alike, because the catch does not rethrow.
    setIsStarting(false)
  }
  return { isStarting, run }
}

/**
 * The returned function just opens the dialog; the deletion waits in remove until the user
 * confirms. The location comes from a getter because it is needed after the request, when a path
 * captured during render could be out of date.
 */
function useAskToDeleteTask({ id, name }: ScheduledTask): () => void {
  const t = useTranslations("Tasks.executions")
  const { confirm } = useSivoConfirmDialog()
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  // Uses replace and not push, so the list takes over the history entry of the deleted task and
  // going back does not land on it.
  const remove = async (): Promise<void> => {
    try {
      await deleteTask(id)
      // Whoever has gone on meanwhile stays there.
      if (getLocation().pathname === getTaskPath(id)) replace(TASKS_PATH)
    } catch {
      toast.error(t("delete_failed"))
    }
  }
  return () =>
    confirm({
      title: t("delete_title", { name }),
      description: t("delete_description"),
      confirm: { label: t("delete"), isDestructive: true, onClick: remove }
    })
}
