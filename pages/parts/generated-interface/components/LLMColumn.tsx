/*
 * Stacks children from top to bottom, with the props that a row takes except `wrap`. Words for
 * distribution and gap go through tables.
 */
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { cn, SivoFlex, type SivoFlexProps } from "../../../base/design-system/index.ts"
import type { LLMFlexProps } from "./LLMRow.tsx"

const DISTRIBUTION_MAP: Readonly<Record<string, SivoFlexProps["justifyContent"]>> = {
  start: "start",
  center: "center",
  end: "end",
  between: "between"
}

/** Wider than beside each other: lines of text already stand apart there. */
const GAP_MAP: Readonly<Record<string, SivoFlexProps["gap"]>> = {
  none: 0,
  xs: 1,
  sm: 2,
  md: 4,
  lg: 6,
  xl: 8
}

/**
 * "md" gives a gap of 4 here and 3 in a row. The layout props come after the spread ones, so those
 * can't turn the direction.
 */
export function LLMColumn(props: LLMFlexProps) {
  const { alignment, distribution, gap, className, ...ownProps } = props
  return (
    <SivoFlex
      {...ownProps}
      direction="column"
      alignItems={alignment}
      justifyContent={getOwn(DISTRIBUTION_MAP, distribution)}
      gap={getOwn(GAP_MAP, gap)}
      className={cn("max-w-full min-w-0", className)}
    />
  )
}
