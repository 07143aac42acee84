import { z } from "zod"
import {
  connectorAutoApprovalSchema,
  type ConnectorAutoApproval
} from "#shared/records/scheduled-tasks/connectorAutoApproval.ts"
import { taskIdSchema } from "#shared/records/tasks/taskId.ts"
import { editorContentSchema, isBlank } from "../../../../talk/composer/index.ts"
import type { FormSchedule } from "../../schedule/FormSchedule.ts"
import { withAvailableSources, type FormPrompt, type PromptSource } from "../prompt/FormPrompt.ts"

export const CREATE_TASK_DRAFT_STORAGE_KEY = "new task"
const DRAFT_LIFETIME_MS = 30 * 24 * 60 * 60 * 1000

const time = z.string().regex(/^([01]\d|2[0-3]):[0-5]\d$/)
const recurring = { time, timeZone: z.string().exactOptional() }
const dayOfMonth = z.int().min(1).max(31)

const scheduleSchema: z.ZodType<FormSchedule> = z.discriminatedUnion("mode", [
  z.object({ mode: z.literal("once"), at: z.union([z.literal(""), z.iso.datetime()]) }),
  z.object({ mode: z.literal("daily"), ...recurring }),
  z.object({
    mode: z.literal("weekly"),
    ...recurring,
    daysOfWeek: z.array(z.int().min(0).max(6))
  }),
  z.object({ mode: z.literal("monthly"), ...recurring, dayOfMonth }),
  z.object({
    mode: z.literal("yearly"),
    ...recurring,
    dayOfMonth,
    month: z.int().min(1).max(12)
  })
])

const sourceSchema: z.ZodType<PromptSource> = z.object({
  id: z.string(),
  name: z.string().exactOptional()
})

const draftSchema = z.object({
  version: z.literal(1),
  /** Of the task that it becomes, also when the app ends before anybody hears that it did. */
  id: taskIdSchema,
  name: z.string(),
  message: editorContentSchema,
  libraries: z.array(sourceSchema),
  project: sourceSchema.nullable(),
  modelConfig: z
    .object({ model_alias: z.string(), reasoning_effort: z.string().exactOptional() })
    .exactOptional(),
  schedule: scheduleSchema,
  connectorAutoApproval: connectorAutoApprovalSchema,
  updatedAt: z.iso.datetime()
})

export type CreateTaskDraft = z.infer<typeof draftSchema>

/** Throws for what is no draft. There is one version so far. */
export const createTaskDraftVersioning = {
  latestVersion: 1,
  migrate: (stored: unknown): CreateTaskDraft => draftSchema.parse(stored)
} as const

/** A `Storage` of one person in one workspace. */
export type TaskDraftStorage = Pick<Storage, "getItem" | "setItem" | "removeItem">

/** The task that somebody has begun. What is too old or damaged is gone. */
export function readCreateTaskDraft({
  storage,
  now
}: {
  readonly storage: TaskDraftStorage | undefined
  readonly now: Date
}): CreateTaskDraft | null {
  const text = storage?.getItem(CREATE_TASK_DRAFT_STORAGE_KEY) ?? null
  if (text === null) return null
  try {
    const draft = createTaskDraftVersioning.migrate(JSON.parse(text))
    const age = now.getTime() - Date.parse(draft.updatedAt)
    if (age <= DRAFT_LIFETIME_MS && !isBlank(draft.message)) return draft
  } catch {
    // It is of no use to anybody.
  }
  storage?.removeItem(CREATE_TASK_DRAFT_STORAGE_KEY)
  return null
}

export interface WrittenDraft {
  readonly id: string
  readonly name: string
  readonly prompt: FormPrompt
  readonly schedule: FormSchedule
  readonly connectorAutoApproval: ConnectorAutoApproval
  readonly storage: TaskDraftStorage | undefined
  readonly updatedAt?: Date
}

/** Without a word to the assistant there is nothing to go on with. */
export function writeCreateTaskDraft({
  prompt,
  storage,
  updatedAt = new Date(),
  ...rest
}: WrittenDraft): void {
  try {
    if (isBlank(prompt.message)) {
      storage?.removeItem(CREATE_TASK_DRAFT_STORAGE_KEY)
      return
    }
    const version = createTaskDraftVersioning.latestVersion
    const draft = { version, ...rest, ...prompt, updatedAt: updatedAt.toISOString() }
    storage?.setItem(CREATE_TASK_DRAFT_STORAGE_KEY, JSON.stringify(draft))
  } catch {
    // The disk is full, say: the form still has it.
  }
}

/** Once the task is made. Somebody may have begun another one since. */
export function forgetCreateTaskDraft({ id, storage }: Pick<WrittenDraft, "id" | "storage">): void {
  if (readCreateTaskDraft({ storage, now: new Date() })?.id !== id) return
  storage?.removeItem(CREATE_TASK_DRAFT_STORAGE_KEY)
}

export const getPromptFromDraft = ({
  availableLibraries,
  availableProjects,
  draft: { message, libraries, project, modelConfig }
}: {
  readonly availableLibraries: readonly PromptSource[] | null
  readonly availableProjects: readonly PromptSource[] | null
  readonly draft: CreateTaskDraft
}): FormPrompt =>
  withAvailableSources(
    { message, libraries, project, ...(modelConfig && { modelConfig }) },
    availableLibraries,
    availableProjects
  )
