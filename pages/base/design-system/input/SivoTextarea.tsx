/*
 * Draws an input of several lines with the same recipe as the single one.
 */
import type { ComponentProps } from "react"
import { useControlTexts } from "../field/controlTexts.ts"
import type { VariantProps } from "../kit/tv.ts"
import { inputVariants } from "./inputVariants.ts"

export interface SivoTextareaProps
  extends
    ComponentProps<"textarea">,
    Pick<VariantProps<typeof inputVariants>, "variant" | "size"> {}

export function SivoTextarea({ variant, size, className, ...textareaProps }: SivoTextareaProps) {
  // The order counts: a `dir` from the caller replaces the one derived here, and what
  // `useControlTexts` returns replaces the caller's props.
  return (
    <textarea
      // Without a text it begins where the page does.
      dir={textareaProps.value ? "auto" : undefined}
      {...textareaProps}
      {...useControlTexts(textareaProps)}
      className={inputVariants({ variant, size, isMultiline: true, className })}
    />
  )
}
