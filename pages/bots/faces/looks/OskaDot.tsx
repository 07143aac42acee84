import { cn } from "../../../base/design-system/index.ts"

const DOT_CLASS_NAMES = {
  needs: "bg-ribbon",
  working: "bg-primary",
  blocked: "bg-danger",
  quiet: "bg-basic-gray-accent"
} as const

export interface OskaDotProps {
  readonly kind: keyof typeof DOT_CLASS_NAMES
}

/** How a bot is doing, where there is room for no more. Words say it, too. */
export const OskaDot = ({ kind }: OskaDotProps) => (
  <span aria-hidden className={cn("size-2 shrink-0 rounded-full", DOT_CLASS_NAMES[kind])} />
)
