import { useState } from "react"
import { z } from "zod"
import { useAccountStorage, type AccountStorage, readStoredJson } from "../../projects/index.ts"
import { ProjectDialogStateSchema } from "./projectDialogState.ts"

const KeptEditSchema = z.object({
  /** What the user began with: only what differs from it is a change. */
  opened: ProjectDialogStateSchema,
  state: ProjectDialogStateSchema,
  /** The provider that is being connected in the browser. */
  provider: z.enum(["github", "gitlab"])
})

/** What somebody has changed of a project before the browser took them elsewhere. */
export type KeptEdit = z.infer<typeof KeptEditSchema>

const nameOf = (projectId: string): string => `code dialog project ${projectId}`

/** The storage has to be loaded. */
export const readKeptEdit = (storage: AccountStorage, projectId: string): KeptEdit | undefined =>
  readStoredJson(storage, nameOf(projectId), KeptEditSchema)

/** Settles when it will be found again, whatever becomes of the app; also when it can't be kept. */
export const keepEdit = (
  storage: AccountStorage,
  projectId: string,
  edit: KeptEdit
): Promise<void> =>
  storage.setItem(nameOf(projectId), JSON.stringify(edit)).catch((error: unknown) => {
    console.warn("Nobody will remember what was changed of a project", { error })
  })

export async function forgetEdit(storage: AccountStorage, projectId: string): Promise<void> {
  if (storage.getItem(nameOf(projectId)) !== null) await storage.removeItem(nameOf(projectId))
}

/** Whether there was one as soon as that could be told. */
export function useHasKeptEdit(projectId: string): boolean {
  const { storage, isLoaded } = useAccountStorage()
  const [wasKept, setWasKept] = useState<boolean | null>(null)
  if (isLoaded && wasKept === null) setWasKept(readKeptEdit(storage, projectId) !== undefined)
  return wasKept ?? false
}
