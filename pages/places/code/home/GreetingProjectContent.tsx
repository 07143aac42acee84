/*
 * Fades its content in when the project id changes, but not on the first showing.
 */
import { useState, type ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface GreetingProjectContentProps {
  readonly projectId: string
  readonly children: ReactNode
}

/** What the greeting says of the project. It comes softly when another project is chosen. */
export function GreetingProjectContent({ projectId, children }: GreetingProjectContentProps) {
  // Remembers the last id and whether it ever changed.
  const [shown, setShown] = useState({ projectId, hasChanged: false })
  // Setting state while rendering makes React render again before painting; the new key then
  // mounts a fresh span, which the starting style needs.
  if (shown.projectId !== projectId) setShown({ projectId, hasChanged: true })
  return (
    <span
      key={projectId}
      className={cn(
        "block min-w-0",
        shown.hasChanged &&
          "motion-safe:transition-opacity motion-safe:duration-200 motion-safe:ease-out motion-safe:starting:opacity-0"
      )}
    >
      {children}
    </span>
  )
}
