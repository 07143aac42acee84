import { useId, useMemo, type HTMLAttributes, type ReactNode, type Ref } from "react"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { ControlTextsContext } from "./controlTexts.ts"
import { fieldVariants } from "./fieldVariants.ts"
import { getSivoFieldState, type SivoFieldTexts } from "./getSivoFieldState.ts"

export interface SivoFieldProps extends SivoFieldTexts, HTMLAttributes<HTMLDivElement> {
  readonly label?: ReactNode
  /** Keeps the label for screen readers only. */
  readonly isLabelHidden?: boolean | undefined
  /** At the end of the label's line: a count, or a link that helps. */
  readonly labelEndContent?: ReactNode
  /** Keeps one line free below the control, so that a message moves nothing. So does a label. */
  readonly keepsMessageLine?: boolean | undefined
  readonly ref?: Ref<HTMLDivElement> | undefined
}

/** A control with its label above and its message below. */
export function SivoField({
  label,
  isLabelHidden,
  labelEndContent,
  keepsMessageLine = Boolean(label || labelEndContent),
  error,
  success,
  helper,
  children,
  ...elementProps
}: SivoFieldProps) {
  const styles = fieldVariants({ isLabelHidden })
  const { isError, message, messageTone } = getSivoFieldState({ error, success, helper })
  const controlId = useId()
  const labelId = `${controlId}-label`
  const messageId = `${controlId}-message`
  const controlTexts = useMemo(
    () => ({ controlId, labelId, descriptionIds: messageId, isInvalid: isError }),
    [controlId, labelId, messageId, isError]
  )
  return (
    <div {...elementProps}>
      {(label || labelEndContent) && (
        <SivoFlex alignItems="center" gap={2} className={styles.labelRow()}>
          {label && (
            <label id={labelId} htmlFor={controlId} className={styles.label()}>
              {label}
            </label>
          )}
          {labelEndContent && <div className="ms-auto">{labelEndContent}</div>}
        </SivoFlex>
      )}
      <ControlTextsContext value={controlTexts}>{children}</ControlTextsContext>
      <div id={messageId} className={keepsMessageLine ? "min-h-5" : "contents"}>
        <div aria-live="polite" className="contents">
          {messageTone !== "helper" && (
            <p key={message} className={styles[messageTone]({ className: "animate-settle" })}>
              {message}
            </p>
          )}
        </div>
        {messageTone === "helper" && message && <p className={styles.helper()}>{message}</p>}
      </div>
    </div>
  )
}
