/*
 * Sets children beside each other and turns a model's words for distribution and gap into values
 * of the design system. Its props without `wrap` are exported, because the column takes the same
 * ones.
 */
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { cn, SivoFlex, type SivoFlexProps } from "../../../base/design-system/index.ts"
import type { OwnProps } from "./OwnProps.ts"

const DISTRIBUTION_MAP: Readonly<Record<string, SivoFlexProps["justifyContent"]>> = {
  start: "start",
  center: "center",
  end: "end",
  between: "between"
}

const GAP_MAP: Readonly<Record<string, SivoFlexProps["gap"]>> = {
  none: 0,
  xs: 1,
  sm: 2,
  md: 3,
  lg: 4,
  xl: 6
}

export interface LLMFlexProps extends OwnProps {
  readonly alignment?: "start" | "center" | "end" | undefined
  readonly distribution?: string | undefined
  readonly gap?: string | undefined
}

interface LLMRowProps extends LLMFlexProps {
  readonly wrap?: boolean | undefined
}

/**
 * `wrap` has three states: true wraps, false forbids it, and undefined leaves the choice to
 * SivoFlex. A word that the tables don't hold, such as "huge" for the gap, counts as not given.
 */
export function LLMRow(props: LLMRowProps) {
  const { alignment, distribution, gap, wrap, className, ...ownProps } = props
  return (
    <SivoFlex
      {...ownProps}
      data-llm-ui-row
      direction="row"
      alignItems={alignment}
      justifyContent={getOwn(DISTRIBUTION_MAP, distribution)}
      gap={getOwn(GAP_MAP, gap)}
      wrap={wrap === undefined ? undefined : wrap ? "wrap" : "nowrap"}
      className={cn("max-w-full min-w-0", className)}
    />
  )
}
