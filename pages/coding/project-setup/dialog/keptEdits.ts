import { useState } from "react"
import { z } from "zod"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { kept, useIsLoaded } from "../../../service/kept/index.ts"
import { ProjectDialogStateSchema } from "./projectDialogState.ts"

const KeptEditSchema = z.object({
  /** What the user began with: only what differs from it is a change. */
  opened: ProjectDialogStateSchema,
  state: ProjectDialogStateSchema,
  /** The provider that is being connected in the browser. */
  provider: z.enum(["github", "gitlab"])
})

/** What somebody has changed of a project before the browser took them elsewhere, by the project's id. */
export const keptEdits = kept("project changes", KeptEditSchema, { limit: 50 })

/** Whether there was one as soon as that could be told. */
export function useHasKeptEdit(projectId: string): boolean {
  const edits = keptEdits(useAuthenticatedSession().session)
  const isLoaded = useIsLoaded(edits)
  const [wasKept, setWasKept] = useState<boolean | null>(null)
  if (isLoaded && wasKept === null) setWasKept(edits.read(projectId) !== undefined)
  return wasKept ?? false
}
