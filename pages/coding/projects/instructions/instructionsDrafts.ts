import { MutationObserver } from "@tanstack/react-query"
import { z } from "zod"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeProcedures } from "../../../service/code-procedures/index.ts"
import type { DraftStore } from "../../../service/kept/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { Drafts } from "../../../service/text-drafts/index.ts"
import { createAccountStorage } from "../accountStorage.ts"
import { updateProjectInCache } from "../projectCache.ts"
import { cloudProjectOf, mergeTouchedCloudFields } from "../projectRecords.ts"
import { readStoredJson } from "../storedJson.ts"
import { InstructionsDraft } from "./InstructionsDraft.ts"

/** In the account's draft store, before the id of the project. */
const prefix = "code instructions "
const KeptSchema = z.object({ text: z.string(), known: z.array(z.string()) })

/** By the project's id. */
const drafts = new Drafts<InstructionsDraft>()

/** Somebody sees the instructions. Gives the function that ends it. */
export const showInstructionsDraft = drafts.show

export const readInstructions = (project: Project): string =>
  cloudProjectOf(project)?.instructions ?? ""

/** As they stand on this page, where the service may not have the last words yet. */
export function readTypedInstructions(project: Project): string {
  const typed = drafts.get(project.id)?.getState()
  return typed?.theirs === null ? typed.text : readInstructions(project)
}

export const listUnsavedInstructions = (store: DraftStore): readonly string[] =>
  store.find(prefix).map(([projectId]) => projectId)

export const forgetUnsavedInstructions = (store: DraftStore, projectId: string): void =>
  void store.set(prefix + projectId, null)

/** The same one each time, as long as it is shown or holds something. The store has to be loaded. */
export function getInstructionsDraft(
  project: Project,
  store: DraftStore,
  { projects }: CodeProcedures
): InstructionsDraft {
  const { id } = project
  const name = prefix + id
  return drafts.open(id, () => {
    const storage = createAccountStorage(store)
    const unsaved = readStoredJson(storage, name, KeptSchema) ?? null
    return new InstructionsDraft(readInstructions(project), unsaved, {
      async save(instructions) {
        // As a mutation: whoever changes the account waits for it.
        const saved = await new MutationObserver(
          queryClient,
          projects.update.mutationOptions()
        ).mutate({ id, instructions })
        updateProjectInCache(queryClient, id, (current) =>
          current ? mergeTouchedCloudFields(current, saved, { instructions }) : saved
        )
        return readInstructions(saved)
      },
      keep(kept) {
        if (kept) void storage.setItem(name, JSON.stringify(kept))
        else if (storage.getItem(name) !== null) void storage.removeItem(name)
      },
      keepNow: () => store.flush()
    })
  })
}
