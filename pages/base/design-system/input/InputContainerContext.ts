import { createContext } from "react"
import type { inputContainerVariants } from "./inputVariants.ts"

/** What an input container gives to the parts inside it. */
export const InputContainerContext = createContext<{
  readonly styles: ReturnType<typeof inputContainerVariants>
} | null>(null)
