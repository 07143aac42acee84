/*
 * Passes text on to the design system, as an inline span unless a tag is given, and lets long
 * words break.
 */
import { cn, SivoTypography, type SivoTypographyProps } from "../../../base/design-system/index.ts"
import type { OwnProps } from "./OwnProps.ts"

interface LLMTypographyProps
  extends OwnProps, Pick<SivoTypographyProps, "tag" | "size" | "variant" | "weight"> {}

export function LLMTypography({ tag = "span", className, ...textProps }: LLMTypographyProps) {
  return <SivoTypography {...textProps} tag={tag} className={cn("wrap-anywhere", className)} />
}
