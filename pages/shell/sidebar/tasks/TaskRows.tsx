import { useQuery } from "@tanstack/react-query"
import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  IconCalendarClock,
  IconCircleQuestion,
  IconCircleWarning
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getTaskPath, TASKS_PATH } from "../../../parts/schedules/index.ts"
import { AppLink, useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { listStaleTimeMs } from "../chats/useChatsList.ts"
import { SidebarLongList } from "../rows/SidebarLongList.tsx"
import { SidebarRow } from "../rows/SidebarRow.tsx"
import { sidebarRowActionClasses } from "../rows/SidebarRowMenu.tsx"

/** None while nobody knows them. */
export function useSidebarTasks(isWanted: boolean): readonly ScheduledTask[] {
  const { data = [] } = useQuery(
    procedureUtils.scheduledTask.list.queryOptions(undefined, {
      enabled: isWanted,
      staleTime: listStaleTimeMs
    }),
    queryClient
  )
  return data
}

/** What runs by itself. Each row leads to what it has done. */
export const TaskRows = ({ tasks }: { readonly tasks: readonly ScheduledTask[] }) => (
  <SidebarLongList items={tasks}>{(task) => <TaskRow key={task.id} task={task} />}</SidebarLongList>
)

function TaskRow({ task: { id, name, lastExecution } }: { readonly task: ScheduledTask }) {
  const t = useTranslations("Chat.left_panel")
  const href = getTaskPath(id)
  const isActive = useAppNavigationSelector(({ pathname }) => pathname === href)
  const status = lastExecution?.status
  return (
    <SidebarRow
      label={name}
      href={href}
      isActive={isActive}
      leadingIcon={
        status === "waiting" ? (
          <IconCircleQuestion role="img" aria-label={t("task_waits")} size={14} />
        ) : (
          status === "failed" && (
            <IconCircleWarning role="img" aria-label={t("task_failed")} size={14} />
          )
        )
      }
    />
  )
}

/** To all tasks, and to new ones. */
export function AllTasksLink() {
  const label = useTranslations("Chat.left_panel")("all_tasks")
  return (
    <AppLink href={TASKS_PATH} aria-label={label} title={label} className={sidebarRowActionClasses}>
      <IconCalendarClock size={14} aria-hidden />
    </AppLink>
  )
}
