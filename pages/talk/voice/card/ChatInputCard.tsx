import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface ChatInputCardProps {
  /** How high it may become. "prompt": it asks something, and needs more room. */
  readonly ceiling?: "default" | "prompt"
  readonly className?: string
  readonly children: ReactNode
}

const ceilings = { default: "max-h-40", prompt: "max-h-[min(34rem,65dvh)]" }

/** Frames what stands with the composer. What is higher than its ceiling is cut off. */
export const ChatInputCard = ({ ceiling = "default", className, children }: ChatInputCardProps) => (
  <div
    className={cn(
      "flex flex-col overflow-hidden rounded-dialog bg-card shadow-card ring-1 ring-control",
      ceilings[ceiling],
      className
    )}
  >
    {children}
  </div>
)
