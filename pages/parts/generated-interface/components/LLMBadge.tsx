/*
 * Draws a badge whose colour comes from a variant that a model wrote. The default covers a missing
 * variant; for an unknown one the colour is undefined. The inner span cuts long text off instead
 * of wrapping it.
 */
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { SivoBadge, type SivoBadgeProps } from "../../../base/design-system/index.ts"
import type { OwnProps } from "./OwnProps.ts"

const VARIANT_TO_COLOR: Readonly<Record<string, SivoBadgeProps["color"]>> = {
  default: "neutral",
  info: "blue",
  success: "green",
  warning: "yellow",
  danger: "red",
  error: "red"
}

interface LLMBadgeProps extends OwnProps {
  readonly variant?: string | undefined
}

export function LLMBadge({ variant = "default", children, ...ownProps }: LLMBadgeProps) {
  return (
    <SivoBadge {...ownProps} color={getOwn(VARIANT_TO_COLOR, variant)}>
      <span className="truncate py-0.5">{children}</span>
    </SivoBadge>
  )
}
