import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"

/**
 * Words that others have chosen, within a sentence of ours: what a file is called, or a button of a website.
 * No words can imitate the ground that they stand on, so that none of them end the sentence.
 */
export const SivoForeignWords = ({ className, ...props }: ComponentProps<"bdi">) => (
  <bdi
    {...props}
    className={cn(
      "rounded-sm bg-state-pressed box-decoration-clone px-0.75 text-default",
      className
    )}
  />
)
