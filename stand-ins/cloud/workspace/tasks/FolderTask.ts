import type { FilesLayerToolName } from "#shared/desktop/files-layer/fileTools.ts"

/** A call of a tool on the person's computer, and how the chat tells of it. */
export interface WantedCall {
  /** Before the call. */
  readonly say?: string
  /** In the present and in the past: "Looking at the files", "Looked at the files". */
  readonly working: string
  readonly done: string
  readonly tool: FilesLayerToolName
  readonly arguments: Readonly<Record<string, string | number>>
}

export interface ToolAnswer {
  readonly isError: boolean
  /** Of a failure: what the tool says to the assistant. */
  readonly text: string
  readonly record: Readonly<Record<string, unknown>>
}

/** Where a task does its work. */
export interface TaskPlace {
  readonly question: string
  /** As the tools name it. */
  readonly folder: string
  /** As people know it, such as "~/Downloads". */
  readonly folderName: string
}

/** What the assistant does in a person's folders when its words are in the question. */
export interface FolderTask {
  readonly asksFor: RegExp
  readonly title: string
  /**
   * Call after call, up to what it tells in the end. It begins anew after each answer, with the answers so
   * far, so that nobody has to keep it while a person is being asked.
   */
  readonly work: (place: TaskPlace) => Generator<WantedCall, string, ToolAnswer>
}

/** The next call, or what the task tells in the end. */
export function findNextStep(
  task: FolderTask,
  place: TaskPlace,
  answers: readonly ToolAnswer[]
): WantedCall | string {
  const work = task.work(place)
  let step = work.next()
  for (const answer of answers) if (!step.done) step = work.next(answer)
  return step.value
}
