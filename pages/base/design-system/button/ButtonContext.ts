import { createContext } from "react"
import type { VariantProps } from "../kit/tv.ts"
import type { buttonVariants } from "./buttonVariants.ts"

/** What a button gives to the icons inside it. */
export const ButtonContext = createContext<{
  readonly styles: ReturnType<typeof buttonVariants>
} | null>(null)

/** What the buttons of a group have in common. */
export type ButtonGroup = Pick<VariantProps<typeof buttonVariants>, "variant" | "size">

export const ButtonGroupContext = createContext<ButtonGroup | null>(null)
