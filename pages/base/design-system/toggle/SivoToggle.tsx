/*
 * A button that stays pressed until it is pressed again. The Radix primitive holds the state;
 * `variant` and `size` become classes and are not passed on.
 */
import { Toggle } from "radix-ui"
import type { ComponentProps } from "react"
import type { VariantProps } from "../kit/tv.ts"
import { toggleVariants } from "./toggleVariants.ts"

export interface SivoToggleProps
  extends ComponentProps<typeof Toggle.Root>, VariantProps<typeof toggleVariants> {}

export function SivoToggle({ className, variant, size, ...toggleProps }: SivoToggleProps) {
  return <Toggle.Root {...toggleProps} className={toggleVariants({ variant, size, className })} />
}
