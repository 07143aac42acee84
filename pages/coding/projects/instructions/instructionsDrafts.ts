import { MutationObserver } from "@tanstack/react-query"
import { z } from "zod"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeProcedures } from "../../../service/code-procedures/index.ts"
import { kept, type Entries } from "../../../service/kept/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { Drafts } from "../../../service/text-drafts/index.ts"
import { updateProjectInCache } from "../projectCache.ts"
import { cloudProjectOf, mergeTouchedCloudFields } from "../projectRecords.ts"
import { InstructionsDraft, type KeptInstructions } from "./InstructionsDraft.ts"

const KeptSchema: z.ZodType<KeptInstructions> = z.object({
  text: z.string(),
  known: z.array(z.string())
})

/** What the service may not have, by the project's id. */
export const unsavedInstructions = kept("instructions", KeptSchema, { limit: null })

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

/** The same one each time, as long as it is shown or holds something. `unsaved` has to be loaded. */
export function getInstructionsDraft(
  project: Project,
  unsaved: Entries<KeptInstructions>,
  { projects }: CodeProcedures
): InstructionsDraft {
  const { id } = project
  return drafts.open(
    id,
    () =>
      new InstructionsDraft(readInstructions(project), unsaved.read(id) ?? null, {
        async read() {
          const latest = await queryClient.fetchQuery({
            ...projects.byId.queryOptions({ id, isFresh: true }),
            staleTime: 0
          })
          // While the cloud is away a project looks as if it had no instructions.
          if (!cloudProjectOf(latest)) throw new Error("The cloud does not tell the instructions")
          return readInstructions(latest)
        },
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
          if (kept) unsaved.write(id, kept)
          else unsaved.forget(id)
        }
      })
  )
}
