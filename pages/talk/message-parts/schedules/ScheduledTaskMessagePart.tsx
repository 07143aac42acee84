import { memo } from "react"
import { IconClock } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useDateFormat } from "../../../parts/schedules/index.ts"
import { PartCard } from "../parts/PartCard.tsx"
import type { PartProps } from "../parts/PartProps.ts"
import { formatScheduleLabel } from "./formatScheduleLabel.ts"

/** Something that the assistant will do again by itself. */
export const ScheduledTaskMessagePart = memo(function ScheduledTaskMessagePart({
  part: { title, schedule }
}: PartProps<"scheduled_task">) {
  const t = useTranslations("Tasks")
  const format = useDateFormat()
  return (
    <PartCard
      icon={IconClock}
      title={
        <>
          {title}
          <span className="block font-regular text-muted">
            {format && formatScheduleLabel({ schedule, t, format })}
          </span>
        </>
      }
    />
  )
})
