/*
 * Draws the status of one execution as a coloured icon that also carries a translated label for
 * screen readers. A table gives the glyph and the colour, and the status itself serves as the
 * translation key.
 */
import type { ExecutionStatus } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  IconCircleCheck,
  IconCircleDots,
  IconCircleMinus,
  IconCirclePlay,
  IconCircleQuestion,
  IconCircleXmark,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface StatusIcon {
  readonly icon: IconComponent
  readonly color: string
}

/**
 * The Record type demands an entry for each ExecutionStatus, so a new status fails the type check
 * until it has one. Queued and canceled share a colour and differ by glyph alone.
 */
const EXECUTION_STATUS_ICON_MAP: Readonly<Record<ExecutionStatus, StatusIcon>> = {
  queued: { icon: IconCircleDots, color: "text-subtle" },
  running: { icon: IconCirclePlay, color: "text-basic-blue" },
  waiting: { icon: IconCircleQuestion, color: "text-basic-orange" },
  succeeded: { icon: IconCircleCheck, color: "text-basic-green" },
  failed: { icon: IconCircleXmark, color: "text-basic-red" },
  canceled: { icon: IconCircleMinus, color: "text-subtle" }
}

export function TaskExecutionStatusIcon({ status }: { readonly status: ExecutionStatus }) {
  const t = useTranslations("Tasks.executions.status")
  const { icon: Icon, color } = EXECUTION_STATUS_ICON_MAP[status]
  return <Icon role="img" aria-label={t(status)} size={20} className={color} />
}
