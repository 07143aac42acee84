import { z } from "zod"
import { persistentStore } from "../persistent-store/persistentStore.ts"

/** What a project's new chats begin with, where somebody has chosen it. */
const projectInputSchema = z.object({
  mode: z.enum(["fast", "think", "research"]).exactOptional(),
  tools: z.record(z.string(), z.boolean()).exactOptional()
})

export function readProjectInputValues(projectId: string): z.infer<typeof projectInputSchema> {
  const { chat } = persistentStore.getState().projectsConfiguration[projectId] ?? {}
  return projectInputSchema.safeParse(chat).data ?? {}
}
