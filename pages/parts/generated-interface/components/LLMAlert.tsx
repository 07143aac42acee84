/*
 * Draws an alert from a variant that a model wrote as free text. One table turns it into a status
 * of the design system, the other into the key of a translated title, used when no title came.
 */
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { SivoAlert, type SivoAlertProps } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { OwnProps } from "./OwnProps.ts"

const variantToStatus: Readonly<Record<string, SivoAlertProps["status"]>> = {
  info: "info",
  success: "info",
  warning: "warning",
  danger: "danger",
  error: "danger"
}

const variantToTitle = {
  info: "info",
  success: "success",
  warning: "warning",
  danger: "danger",
  error: "danger"
} as const

interface LLMAlertProps extends OwnProps {
  readonly title?: string | undefined
  readonly variant?: string | undefined
}

export function LLMAlert({ title, variant = "info", children, ...ownProps }: LLMAlertProps) {
  const t = useTranslations("GeneratedInterface.alert")
  // An unknown variant finds no status, and the prop is then left out altogether instead of being
  // passed as undefined.
  const status = getOwn(variantToStatus, variant)
  return (
    <SivoAlert
      {...ownProps}
      {...(status && { status })}
      title={title || t(getOwn(variantToTitle, variant) ?? "info")}
    >
      {children}
    </SivoAlert>
  )
}
