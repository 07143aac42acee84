/*
 * Draws a notice with an icon, a title and, if there are any, a text and buttons.
 * `createSlotLists` parts the children into the two kinds of action and the rest, so the buttons
 * stand below the text wherever they were written. `status` picks the icon, the colours and the
 * role together.
 */
import type { HTMLAttributes, ReactNode } from "react"
import { SivoButton, type SivoButtonProps } from "../button/SivoButton.tsx"
import type { IconComponent } from "../icons/IconComponent.ts"
import { IconTriangleWarning } from "../icons/IconTriangleWarning.ts"
import { IconCircleInfo, IconCircleWarning } from "../icons/marks.tsx"
import { createSlotLists } from "../kit/slots.ts"
import { alertVariants } from "./alertVariants.ts"

/**
 * The keys are also the values that `status` may have. A new one needs its colours in
 * `alertVariants` too.
 */
const icons: Readonly<Record<"info" | "warning" | "danger", IconComponent>> = {
  info: IconCircleInfo,
  warning: IconTriangleWarning,
  danger: IconCircleWarning
}

/**
 * The `title` of HTML takes only a string, so it is left out to make room for one that can be any
 * node.
 */
export interface SivoAlertProps extends Omit<HTMLAttributes<HTMLDivElement>, "title"> {
  readonly status?: keyof typeof icons
  readonly title: ReactNode
}

/**
 * Says beside the content what the user has to know about it. It is read aloud when it appears. What can
 * be done about it, a `SivoAlert.PrimaryAction` or `SivoAlert.SecondaryAction`, stands below the text.
 */
export function SivoAlert({
  status = "info",
  title,
  className,
  children,
  ...elementProps
}: SivoAlertProps) {
  const styles = alertVariants({ status })
  const Icon = icons[status]
  const {
    main: body,
    actions,
    moreActions
  } = createSlotLists(children, {
    actions: PrimaryAction,
    moreActions: SecondaryAction
  })
  const hasActions = actions.length + moreActions.length > 0
  // "alert" interrupts a screen reader, while "status" waits for a pause. The role stands before
  // the spread, so a caller can give another.
  return (
    <div
      role={status === "danger" ? "alert" : "status"}
      {...elementProps}
      className={styles.base({ className })}
    >
      <Icon aria-hidden className={styles.icon()} />
      <div className={styles.text()}>
        <div className={styles.title()}>{title}</div>
        {body.some(isShown) && <div className={styles.body()}>{body}</div>}
        {hasActions && (
          <div className={styles.actions()}>
            {actions}
            {moreActions}
          </div>
        )}
      </div>
    </div>
  )
}

/**
 * A 0 counts as text, since React draws it. With no children left, `some` is false and the box for
 * the body is not drawn.
 */
const isShown = (node: ReactNode): boolean => node !== null && node !== undefined && node !== ""

function PrimaryAction(props: SivoButtonProps) {
  return <SivoButton variant="secondary" {...props} />
}

function SecondaryAction(props: SivoButtonProps) {
  return <SivoButton variant="ghost" {...props} />
}

// These are the same functions that `createSlotLists` gets above, so what callers write has the
// type that is looked for.
SivoAlert.PrimaryAction = PrimaryAction
SivoAlert.SecondaryAction = SecondaryAction
