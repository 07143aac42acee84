/*
 * Shows whether a task is active, paused or completed as a coloured badge with translated text.
 * Colour and icon come from a table keyed by status.
 */
import type { TaskStatus } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  IconCheck,
  IconMediaPause,
  SivoBadge,
  SivoBadgeIcon,
  type IconComponent,
  type SivoBadgeProps
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface BadgeConfig {
  readonly icon?: IconComponent
  readonly color: NonNullable<SivoBadgeProps["color"]>
}

/**
 * Each TaskStatus needs an entry to pass the type check. Active has no icon, so its badge is text
 * alone.
 */
const TASK_STATUS_BADGE_CONFIG: Readonly<Record<TaskStatus, BadgeConfig>> = {
  active: { color: "green" },
  paused: { icon: IconMediaPause, color: "orange" },
  completed: { icon: IconCheck, color: "gray" }
}

export function TaskStatusBadge({ status }: { readonly status: TaskStatus }) {
  const t = useTranslations("Tasks")
  const { icon, color } = TASK_STATUS_BADGE_CONFIG[status]
  return (
    <SivoBadge color={color}>
      {icon && <SivoBadgeIcon icon={icon} />}
      {t(`status.${status}`)}
    </SivoBadge>
  )
}
