import {
  cn,
  IconBan,
  IconCircleCheck2,
  IconCircleDots,
  IconCircleMinus,
  IconShapeCircle,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TodoDisplayStatus } from "../../session/index.ts"

export const TODO_STATUS_DISPLAY: Readonly<Record<TodoDisplayStatus, IconComponent>> = {
  pending: IconShapeCircle,
  in_progress: IconCircleDots,
  completed: IconCircleCheck2,
  cancelled: IconCircleMinus,
  blocked: IconBan
}

interface TodoStatusIconProps {
  readonly status: TodoDisplayStatus
  /** The agent works on it right now. */
  readonly isActive: boolean
}

/** How an item of a plan stands. Whoever does not see the icon hears its name. */
export function TodoStatusIcon({ status, isActive }: TodoStatusIconProps) {
  const t = useTranslations("Code.session.thread.todo_status")
  const Icon = TODO_STATUS_DISPLAY[status]
  return (
    <Icon
      size={16}
      role="img"
      aria-label={t(status)}
      className={cn("shrink-0 text-muted", isActive && "animate-pulse motion-reduce:animate-none")}
    />
  )
}
