/*
 * Draws a scheduled task as a card with its title and its schedule in words. The link to the task
 * appears only when the part has a taskId, since the path is built from it.
 */
import { memo } from "react"
import { IconClock } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getTaskPath, useScheduleLabel } from "../../../parts/schedules/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { PartCard } from "../card/PartCard.tsx"
import type { PartProps } from "../parts/PartProps.ts"

/** Something that the assistant will do again by itself, and the way to it. */
export const ScheduledTaskMessagePart = memo(function ScheduledTaskMessagePart({
  part: { title, schedule, taskId }
}: PartProps<"scheduled_task">) {
  const t = useTranslations("Tasks")
  // The hook gives back a function, which is then called with the schedule during the same render.
  const getLabel = useScheduleLabel()
  return (
    <PartCard
      icon={IconClock}
      title={title}
      note={getLabel(schedule)}
      detail={
        taskId !== undefined && (
          <AppLink href={getTaskPath(taskId)} className="text-link">
            {t("open")}
          </AppLink>
        )
      }
    />
  )
})
