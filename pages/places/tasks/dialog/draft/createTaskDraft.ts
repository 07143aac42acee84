/*
 * Defines what a begun task looks like when it is kept, and reads, writes and forgets it. There is
 * one entry under a fixed key, so a newer draft takes the place of the older. On writing, the
 * prompt is spread flat beside name and schedule; on reading, it is put together again and matched
 * against the sources that are available now.
 */
import { z } from "zod"
import {
  connectorAutoApprovalSchema,
  type ConnectorAutoApproval
} from "#shared/records/scheduled-tasks/connectorAutoApproval.ts"
import { taskIdSchema } from "#shared/records/tasks/taskId.ts"
import { kept, type Entries } from "../../../../service/kept/index.ts"
import { editorContentSchema, isBlank } from "../../../../talk/composer/index.ts"
import type { FormSchedule } from "../../schedule/FormSchedule.ts"
import { withAvailableSources, type FormPrompt, type PromptSource } from "../prompt/FormPrompt.ts"

/**
 * Hours and minutes with two digits each: "07:30" and "23:59" pass, "7:30" and "24:00" do not.
 */
const time = z.string().regex(/^([01]\d|2[0-3]):[0-5]\d$/)
/**
 * Shared by the four repeating modes. The time zone may be absent, but not present as undefined.
 */
const recurring = { time, timeZone: z.string().exactOptional() }
const dayOfMonth = z.int().min(1).max(31)

/**
 * Must accept a form that is only half filled in: a weekly schedule without a single day passes,
 * for instance. The check for saving is another schema.
 */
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

/**
 * Fields sit side by side as writeCreateTaskDraft spreads them; a new field in the form's prompt
 * or values needs its place here too. An entry with another version does not match.
 */
const draftSchema = z.object({
  version: z.literal(1),
  /** Of the task that it becomes, also when the app ends before anybody hears that it did. */
  id: taskIdSchema,
  name: z.string(),
  message: editorContentSchema,
  libraries: z.array(sourceSchema).readonly(),
  project: sourceSchema.nullable(),
  modelConfig: z
    .object({ model_alias: z.string(), reasoning_effort: z.string().optional() })
    .exactOptional(),
  schedule: scheduleSchema,
  connectorAutoApproval: connectorAutoApprovalSchema
})

export type CreateTaskDraft = z.infer<typeof draftSchema>

/** The task that somebody has begun. It names libraries and a project of the workspace. */
export const taskDrafts = kept("tasks", draftSchema, { limit: 1, days: 30 })

export type TaskDrafts = Entries<CreateTaskDraft>

export const CREATE_TASK_DRAFT_STORAGE_KEY = "new task"

export const readCreateTaskDraft = (drafts: TaskDrafts): CreateTaskDraft | null =>
  drafts.read(CREATE_TASK_DRAFT_STORAGE_KEY) ?? null

export interface WrittenDraft {
  readonly id: string
  readonly name: string
  readonly prompt: FormPrompt
  readonly schedule: FormSchedule
  readonly connectorAutoApproval: ConnectorAutoApproval
}

/** Without a word to the assistant there is nothing to go on with. */
export function writeCreateTaskDraft(drafts: TaskDrafts, { prompt, ...rest }: WrittenDraft): void {
  // Clearing the message also removes the draft written before, even if a name or schedule is
  // filled in.
  if (isBlank(prompt.message)) drafts.forget(CREATE_TASK_DRAFT_STORAGE_KEY)
  else drafts.write(CREATE_TASK_DRAFT_STORAGE_KEY, { version: 1, ...rest, ...prompt })
}

/** Once the task is made. Somebody may have begun another one since. */
export function forgetCreateTaskDraft(drafts: TaskDrafts, id: string): void {
  // If task a has just been made while the entry already holds draft b, the ids differ and b
  // stays.
  if (readCreateTaskDraft(drafts)?.id === id) drafts.forget(CREATE_TASK_DRAFT_STORAGE_KEY)
}

/**
 * Undoes the flat layout. Null for a list of sources is allowed, for when it is not known yet, and
 * a model that is absent stays an absent key.
 */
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
