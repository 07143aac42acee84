/*
 * Draws one task as a row that leads to the page of that task. Two statuses meet here: the icon in
 * front tells how the last run went, while the badge at the end tells whether the task itself is
 * active, paused or completed.
 */
import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  IconClock,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getTaskPath, useScheduleLabel } from "../../../parts/schedules/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { TaskExecutionStatusIcon } from "../executions/TaskExecutionStatusIcon.tsx"
import { useRunTime } from "../useRunTime.ts"
import { TaskStatusBadge } from "./TaskStatusBadge.tsx"

export function TaskRow({ task }: { readonly task: ScheduledTask }) {
  const t = useTranslations("Tasks")
  const getLabel = useScheduleLabel()
  const getTime = useRunTime()
  const { push } = useAppNavigationActions()
  const { id, name, schedule, status, nextRunAt, lastExecution } = task
  // Without a last execution a clock takes the place of the status icon, hidden from screen
  // readers because it reports nothing. Without nextRunAt no time is shown, and narrow screens
  // hide it anyway. The bdi element keeps a name in a right-to-left script from disturbing the
  // order of the text around it.
  return (
    <SivoListItem onClick={() => push(getTaskPath(id))}>
      <SivoListItemLeading>
        {lastExecution ? (
          <TaskExecutionStatusIcon status={lastExecution.status} />
        ) : (
          <IconClock size={20} aria-hidden className="text-subtle" />
        )}
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        <SivoListItemLabel className="max-w-full truncate">
          <bdi>{name}</bdi>
        </SivoListItemLabel>
        <SivoListItemDescription>{getLabel(schedule)}</SivoListItemDescription>
      </SivoListItemContent>
      <SivoListItemTrailing>
        {nextRunAt && (
          <span className="text-ui-xs text-subtle max-sm:hidden">
            {t("next_run", { when: getTime(nextRunAt) })}
          </span>
        )}
        <TaskStatusBadge status={status} />
      </SivoListItemTrailing>
    </SivoListItem>
  )
}
