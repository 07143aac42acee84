import type { WorkflowTodo } from "#shared/records/workflows/index.ts"
import {
  IconCircleCheck2,
  IconCircleXmark,
  IconShapeCircle,
  SivoLoader
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export type ItemStatus = WorkflowTodo["status"]

const icons = {
  todo: { Icon: IconShapeCircle, className: "text-subtle" },
  done: { Icon: IconCircleCheck2, className: "text-success" },
  failed: { Icon: IconCircleXmark, className: "text-danger" }
} as const

/** How an item stands. Whoever does not see the icon hears its name. */
export function ItemStatusIcon({ status }: { readonly status: ItemStatus }) {
  const t = useTranslations("Chat.workflow.todo.status")
  // The table has no entry for this status, so it has to be handled before the lookup.
  if (status === "in_progress") {
    return <SivoLoader size="sm" aria-label={t(status)} className="shrink-0" />
  }
  const { Icon, className } = icons[status]
  return <Icon size={16} role="img" aria-label={t(status)} className={`shrink-0 ${className}`} />
}
