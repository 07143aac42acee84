/*
 * Shows how the saving of a text stands, as a badge that fades in and out. The raw status first
 * goes through a hook that lets "saved" run out, and the last visible status is remembered so that
 * the leaving badge keeps its icon and label. The outer span is there in every state, with a fixed
 * height and the status role.
 */
import { useState, type ReactNode } from "react"
import {
  cn,
  IconCheck,
  SivoBadge,
  SivoBadgeIcon,
  SivoBadgeSpinner
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { InstructionsSaveStatus } from "../../../../coding/projects/index.ts"
import { useVisibleAutoSaveStatus } from "./useVisibleAutoSaveStatus.ts"

type ShownStatus = Exclude<InstructionsSaveStatus, "idle">

/** Its place stays, so that nothing beside it moves. */
export function SaveStatusBadge({ status }: { readonly status: InstructionsSaveStatus }) {
  const t = useTranslations("Code.project.context.save_status")
  // "idle" becomes undefined, which means no badge. "saved" turns undefined as well after two
  // seconds, though the raw status may stay "saved".
  const visible = useVisibleAutoSaveStatus(status === "idle" ? undefined : status)
  // While it fades it still says what it has said.
  const [last, setLast] = useState<ShownStatus>()
  // Setting state during rendering makes React render again before it paints. The comparison with
  // last ends that after one round, and the test of visible keeps the old value while the badge
  // leaves: after "saving", "saved" and undefined, last is still "saved".
  if (visible && visible !== last) setLast(visible)
  return (
    <span role="status" className="flex h-5 items-center">
      {last && (
        <StatusBadgeAnimationWrapper className={cn(!visible && "translate-y-1.25 opacity-0")}>
          <SivoBadge color={last === "error" ? "red" : "neutral"} aria-hidden={!visible}>
            <BadgeIconPart status={last} />
            {t(last)}
          </SivoBadge>
        </StatusBadgeAnimationWrapper>
      )}
    </span>
  )
}

interface StatusBadgeAnimationWrapperProps {
  readonly className?: string | undefined
  readonly children: ReactNode
}

/** Comes from a little below, and leaves the same way. */
const StatusBadgeAnimationWrapper = ({ className, children }: StatusBadgeAnimationWrapperProps) => (
  <span
    className={cn(
      "flex duration-150 motion-safe:transition-[opacity,translate]",
      "starting:translate-y-1.25 starting:opacity-0",
      className
    )}
  >
    {children}
  </span>
)

/** A failure has none. */
const BadgeIconPart = ({ status }: { readonly status: ShownStatus }) =>
  status !== "error" && (
    <span
      key={status}
      className="inline-grid grid-cols-[1fr] duration-150 motion-safe:transition-[grid-template-columns,opacity] starting:grid-cols-[0fr] starting:opacity-0"
    >
      <span className="flex min-w-0 overflow-hidden">
        {status === "saving" ? <SivoBadgeSpinner /> : <SivoBadgeIcon icon={IconCheck} />}
      </span>
    </span>
  )
