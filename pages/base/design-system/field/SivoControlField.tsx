import { getSivoFieldState } from "./getSivoFieldState.ts"
import { SivoField, type SivoFieldProps } from "./SivoField.tsx"

export interface SivoControlFieldProps extends SivoFieldProps {
  /** Marks the control as wrong without saying why. */
  readonly isInvalid?: boolean | undefined
}

/** The field of a single control. As long as it has no text of its own, it draws no box either. */
export function SivoControlField({ isInvalid, ...fieldProps }: SivoControlFieldProps) {
  const { label, labelEndContent, success, helper } = fieldProps
  const error = fieldProps.error || isInvalid
  const { message } = getSivoFieldState({ error, success, helper })
  const hasTexts = Boolean(label || labelEndContent || message)
  return <SivoField {...fieldProps} error={error} className={hasTexts ? undefined : "contents"} />
}
