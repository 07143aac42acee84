/*
 * Lays out the strip of hints below the list, cutting off what doesn't fit.
 */
import type { ReactNode } from "react"

/** Hints below the list. */
export const CmdkFooter = ({ children }: { readonly children: ReactNode }) => (
  <div className="flex h-9 shrink-0 items-center justify-end gap-5 overflow-hidden border-t border-default bg-muted px-4.5 text-ui-xs text-muted">
    {children}
  </div>
)

/**
 * A hint never wraps, and fades in unless reduced motion is asked for.
 */
export const CmdkHint = ({ children }: { readonly children: ReactNode }) => (
  <span className="whitespace-nowrap motion-safe:animate-fade-in motion-safe:[animation-duration:150ms]">
    {children}
  </span>
)
