import type { EditorContent, WorkModelSelection } from "../../../../talk/composer/index.ts"

/** A library or a project. Without a name while the list of them is on its way. */
export interface PromptSource {
  readonly id: string
  readonly name?: string
}

/** What a task asks, as its form holds it. */
export interface FormPrompt {
  readonly message: EditorContent
  readonly libraries: readonly PromptSource[]
  readonly project: PromptSource | null
  readonly modelConfig?: WorkModelSelection
}

export const emptyPrompt: FormPrompt = { message: [], libraries: [], project: null }

/** Null while nobody knows which there are. */
type Available = readonly PromptSource[] | null

/**
 * Leaves out what is no longer there. As long as a list has not come, or has failed, nothing of its kind
 * may go: the next save would take it from the task.
 */
export function withAvailableSources(
  prompt: FormPrompt,
  availableLibraries: Available,
  availableProjects: Available
): FormPrompt {
  const { libraries, project } = prompt
  return {
    ...prompt,
    libraries: keepAvailable(libraries, availableLibraries),
    project: (project && keepAvailable([project], availableProjects)[0]) ?? null
  }
}

const keepAvailable = (
  chosen: readonly PromptSource[],
  available: Available
): readonly PromptSource[] =>
  available
    ? chosen.flatMap(({ id }) => {
        const known = available.find((source) => source.id === id)
        return known ? [{ id, ...(known.name !== undefined && { name: known.name }) }] : []
      })
    : chosen
