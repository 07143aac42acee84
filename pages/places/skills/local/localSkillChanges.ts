/*
 * Changes skills of this machine by writing, switching or deleting them. The three hooks share one
 * mutation, differing in the procedure and in the action they report. After success an event is
 * sent without waiting; after success or failure the queries are invalidated, and the mutation
 * stays pending until that is done.
 */
import { useMutation } from "@tanstack/react-query"
import { useCallback } from "react"
import { useCodeTRPC, type CodeProcedures } from "../../../service/code-procedures/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { skillScope } from "./localSkillPaths.ts"

type SessionConfig = CodeProcedures["sessionConfig"]
type Change = "writeHostSkill" | "setHostSkillEnabled" | "deleteHostSkill"
type Input<Name extends Change> = SessionConfig[Name]["~types"]["input"]
type Output<Name extends Change> = SessionConfig[Name]["~types"]["output"]
type SkillAction = "create" | "update" | "enable" | "disable" | "delete"

/** Reads all that shows skills of this machine again. What composers offer needs nobody to wait. */
export function useInvalidateLocalSkills(): () => Promise<void> {
  const { sessionConfig } = useCodeTRPC()
  return useCallback(async () => {
    // Started but not awaited, unlike the two below, so a slow answer here does not hold up a
    // save.
    void queryClient.invalidateQueries(sessionConfig.listSkills.pathFilter())
    await Promise.all([
      queryClient.invalidateQueries(sessionConfig.listHostSkills.pathFilter()),
      queryClient.invalidateQueries(sessionConfig.readHostSkill.pathFilter())
    ])
  }, [sessionConfig])
}

/**
 * Without an expected version there was no skill to replace, so the write counts as a creation.
 */
export const useWriteLocalSkill = () =>
  useLocalSkillChange("writeHostSkill", ({ expectedVersion }) =>
    expectedVersion === undefined ? "create" : "update"
  )

export const useSetLocalSkillEnabled = () =>
  useLocalSkillChange("setHostSkillEnabled", ({ enabled }) => (enabled ? "enable" : "disable"))

export const useDeleteLocalSkill = () => useLocalSkillChange("deleteHostSkill", () => "delete")

/** It is done once all that shows the skill has been read again. */
function useLocalSkillChange<Name extends Change>(
  name: Name,
  getAction: (input: Input<Name>) => SkillAction
) {
  // The options are looked up by name, which loses their exact type; the type arguments below give
  // input and output back.
  const options = useCodeTRPC().sessionConfig[name].mutationOptions()
  const invalidate = useInvalidateLocalSkills()
  return useMutation<Output<Name>, unknown, Input<Name>>(
    {
      ...(options as object),
      // Only a change that succeeded is reported. A refused one leaves no event, though it still
      // reads the skills again.
      onSuccess(_answer, input) {
        const event = {
          action: getAction(input),
          skillName: input.name,
          skillScope: skillScope({ projectId: input.projectId ?? null })
        }
        void trackLocalSkill(event)
      },
      onSettled: invalidate
    },
    queryClient
  )
}

interface LocalSkillEvent {
  readonly action: SkillAction
  readonly skillName: string
  readonly skillScope: "host" | "project"
}

/** Nobody waits for it, and nobody misses it. */
async function trackLocalSkill(event: LocalSkillEvent): Promise<void> {
  // The function is called directly, so the event does not become a mutation of the query client.
  // A failure is swallowed here, because the caller drops the promise and it would otherwise
  // surface as an unhandled rejection.
  const { mutationFn } = procedureUtils.skills.trackLocalSkillEvent.mutationOptions()
  const context = { client: queryClient, meta: undefined }
  await mutationFn?.(event, context).catch(() => {})
}
