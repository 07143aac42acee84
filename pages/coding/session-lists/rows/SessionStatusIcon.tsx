/*
 * Turns a session's status into an icon by way of a table, and draws it either as the loader or as
 * a plain icon. `SessionStatusIcon` does the lookup, while `StatusIcon` takes any configuration
 * and can be used without a status.
 */
import {
  cn,
  IconCheck,
  IconCircleDots,
  IconCircleQuestion,
  IconCircleXmark,
  SivoLoader,
  type IconComponent,
  type SivoLoaderProps
} from "../../../base/design-system/index.ts"
import { isRunningStatus, type SessionStatus } from "./sessionStatus.ts"

export interface StatusIconConfig {
  readonly icon: IconComponent | "loader"
  /**
   * Only the loader reads it. Plain icons get their color from `colorClassName`, which the loader
   * in turn leaves aside.
   */
  readonly variant: SivoLoaderProps["variant"]
  readonly colorClassName: string
}

/**
 * The type asks for an entry for every known status. "(other)" also serves the ones that are not
 * in the table.
 */
export const SESSION_STATUS_CONFIG: Readonly<Record<SessionStatus, StatusIconConfig>> = {
  created: { icon: "loader", variant: "currentColor", colorClassName: "text-muted" },
  active: { icon: "loader", variant: "currentColor", colorClassName: "text-muted" },
  blocked: { icon: IconCircleQuestion, variant: "warning", colorClassName: "text-warning" },
  completed: { icon: IconCheck, variant: "success", colorClassName: "text-muted" },
  failed: { icon: IconCircleXmark, variant: "danger", colorClassName: "text-danger" },
  "(other)": { icon: IconCircleDots, variant: "default", colorClassName: "text-muted" }
}

export const SessionStatusIcon = ({ status }: { readonly status: SessionStatus }) => (
  <StatusIcon
    // Somebody newer may know more of them.
    config={SESSION_STATUS_CONFIG[status] ?? SESSION_STATUS_CONFIG["(other)"]}
    isRunning={isRunningStatus(status)}
  />
)

export interface StatusIconProps {
  readonly config: StatusIconConfig
  readonly isRunning: boolean
}

/** The words for it stand around it. */
export function StatusIcon({
  config: { icon: Icon, variant, colorClassName },
  isRunning
}: StatusIconProps) {
  // The loader comes first and ignores `isRunning`, which makes only plain icons spin.
  if (Icon === "loader") return <SivoLoader size="sm" variant={variant} className="text-current" />
  return (
    <Icon
      aria-hidden
      className={cn("size-4 shrink-0", colorClassName, isRunning && "animate-spin")}
    />
  )
}
