/*
 * Renders a notice with an icon, a title and, if there are children, a body. The status picks the
 * icon, the styles and how urgently screen readers announce it.
 */
import type { HTMLAttributes, ReactNode } from "react"
import { IconTriangleWarning } from "../icons/IconTriangleWarning.ts"
import { IconCircleInfo, IconCircleWarning } from "../icons/marks.tsx"
import type { IconComponent } from "../kit/IconComponent.ts"
import { alertVariants } from "./alertVariants.ts"

/**
 * Its keys are also the values that `status` accepts. A new status needs an icon here and has to
 * be known to `alertVariants`.
 */
const icons: Readonly<Record<"info" | "warning" | "danger", IconComponent>> = {
  info: IconCircleInfo,
  warning: IconTriangleWarning,
  danger: IconCircleWarning
}

/**
 * The HTML attribute `title` takes only a string, so it is left out to make room for one that can
 * be any node.
 */
export interface SivoAlertProps extends Omit<HTMLAttributes<HTMLDivElement>, "title"> {
  readonly status?: keyof typeof icons
  readonly title: ReactNode
}

/** Says beside the content what the user has to know about it. It is read aloud when it appears. */
export function SivoAlert({
  status = "info",
  title,
  className,
  children,
  ...elementProps
}: SivoAlertProps) {
  const styles = alertVariants({ status })
  const Icon = icons[status]
  // Only danger gets the role `alert`, which interrupts what is being read; `status` waits for a
  // pause. The caller's attributes come after the role and can replace it, while `className` is
  // merged with the styles.
  return (
    <div
      role={status === "danger" ? "alert" : "status"}
      {...elementProps}
      className={styles.base({ className })}
    >
      <Icon aria-hidden className={styles.icon()} />
      <div className={styles.text()}>
        <div className={styles.title()}>{title}</div>
        {children && <div className={styles.body()}>{children}</div>}
      </div>
    </div>
  )
}
