/*
 * Turns the stored prompt of a task into what its form holds, and back. Both directions go through
 * the same schema parse, so input that does not fit it throws instead of reaching the form or the
 * service. On the way in, libraries and the project start as bare ids and get their names from the
 * available lists; on the way out only the ids are left.
 */
import {
  PROMPT_CONFIG_VERSION,
  promptConfigSchema,
  type PromptConfig
} from "#shared/records/scheduled-tasks/promptConfig.ts"
import {
  contentChunkExtendedToEditorContent,
  editorContentToContentChunkExtended
} from "../../../../talk/composer/index.ts"
import { withAvailableSources, type FormPrompt, type PromptSource } from "./FormPrompt.ts"

/** Stored prompts carry their version, and are read and written as the latest one. */
export const promptConfigVersioning = {
  latestVersion: PROMPT_CONFIG_VERSION,
  parse: (input: unknown): PromptConfig => promptConfigSchema.parse(input)
} as const

/** The lists are null while nobody knows what is in them. */
export function promptConfigToFormPrompt(
  input: unknown,
  availableLibraries: readonly PromptSource[] | null,
  availableProjects: readonly PromptSource[] | null
): FormPrompt {
  const { message, libraries, projectId, modelConfig } = promptConfigVersioning.parse(input)
  const prompt: FormPrompt = {
    message: contentChunkExtendedToEditorContent(message),
    libraries: libraries.map((id) => ({ id })),
    project: projectId === null ? null : { id: projectId },
    ...(modelConfig && { modelConfig })
  }
  // With ids a and b, a list that holds only b leaves b, with its name. A null list leaves both,
  // still without names.
  return withAvailableSources(prompt, availableLibraries, availableProjects)
}

export const formPromptToPromptConfig = (prompt: FormPrompt): PromptConfig =>
  promptConfigVersioning.parse({
    version: promptConfigVersioning.latestVersion,
    message: editorContentToContentChunkExtended(prompt.message),
    libraries: prompt.libraries.map(({ id }) => id),
    projectId: prompt.project?.id ?? null,
    ...(prompt.modelConfig && { modelConfig: prompt.modelConfig })
  })
