/*
 * Shows the fields of a task and takes them through checking and saving. The prompt is written in
 * a composer that keeps a state of its own and reports into this form, while the pickers and the
 * schedule work on the form directly. Submitting first fetches the composer's last letters, checks
 * them, and saves a snapshot; if the form has moved on in the meantime, it goes round again.
 * Alongside, a subscription passes every change to the owner, which may keep it as a draft.
 */
import { useEffect, useEffectEvent, useId, useMemo, useRef, useState } from "react"
import { useWatch } from "react-hook-form"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import { MAX_TASK_NAME_LENGTH } from "#shared/records/scheduled-tasks/taskRecord.ts"
import type { TaskSchedule } from "#shared/records/tasks/taskSchedule.ts"
import {
  SivoAlert,
  SivoButton,
  SivoDialogFooter,
  SivoForm,
  SivoFormField,
  SivoInput,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { parseScheduledTaskCron } from "../../../parts/schedules/index.ts"
import {
  editorContentToContentChunkExtended,
  type ChatInputHandle
} from "../../../talk/composer/index.ts"
import { ScheduleFields } from "../schedule/ScheduleFields.tsx"
import { useTaskConnectors } from "../TaskConnector.ts"
import { ConnectorAutoApprovalField } from "./ConnectorAutoApprovalField.tsx"
import type { FormPrompt } from "./prompt/FormPrompt.ts"
import { getMentionedConnectorIds } from "./prompt/getScheduledTaskConnectorIds.ts"
import { LibrariesField, ProjectField } from "./SourceFields.tsx"
import type { PickerSource } from "./sources.ts"
import { createTaskFormSchema } from "./taskFormSchema.ts"
import type { TaskForm, TaskFormValues } from "./TaskFormValues.ts"
import { TaskPromptField } from "./TaskPromptField.tsx"

export interface TaskDialogFormProps {
  /** Of an existing task. */
  readonly storedSchedule: TaskSchedule | null
  /**
   * Used as the form's defaults, as the measure of what counts as changed, and as a dependency of
   * the schema. It should be the same object on each render, or the schema is built anew every
   * time.
   */
  readonly initialValues: TaskFormValues
  readonly libraries: PickerSource
  readonly projects: PickerSource
  readonly rememberedConnectorIds: readonly string[]
  /**
   * When false, onDraftValuesChange is not called at all, while onChange still is.
   */
  readonly shouldPersistDraft: boolean
  /** Somebody has changed something. */
  readonly onChange: () => void
  /** At once, and after each change. */
  readonly onDraftValuesChange: (values: TaskFormValues) => void
  /** Tells whether the service has it. */
  readonly onSave: (values: TaskFormValues) => Promise<boolean>
  /** The service has all that stands in the form. */
  readonly onSaved: (values: TaskFormValues) => void
  readonly onCancel: () => void
}

export function TaskDialogForm({
  storedSchedule,
  initialValues,
  libraries,
  projects,
  rememberedConnectorIds,
  shouldPersistDraft,
  onChange,
  onDraftValuesChange,
  onSave,
  onSaved,
  onCancel
}: TaskDialogFormProps) {
  const t = useTranslations("Tasks")
  const formId = useId()
  const prompt = useRef<ChatInputHandle>(null)
  // One problem at a time: "prompt" shows below the editor, "save" beside the buttons. A new
  // attempt or a change to the prompt clears either.
  const [problem, setProblem] = useState<"prompt" | "save" | null>(null)
  const isNew = storedSchedule === null
  // For an existing task the schema also gets the schedule as it was opened; for a new one it gets
  // null.
  const schema = useMemo(
    () =>
      createTaskFormSchema(
        {
          nameMissing: t("dialog.name_missing"),
          getScheduleProblem: (type) => t(`schedule.${type}`)
        },
        isNew ? null : initialValues.schedule
      ),
    [t, isNew, initialValues]
  )
  const form: TaskForm = useSivoForm({ schema, defaultValues: initialValues })
  useKeepDraft(form, prompt, { initialValues, shouldPersistDraft, onChange, onDraftValuesChange })

  // Merges into what the form holds at the moment of the call, not at the last render. setValue
  // replaces the whole prompt, so without the spread a new choice of libraries would wipe the
  // message.
  const changePrompt = (change: Partial<FormPrompt>): void => {
    setProblem(null)
    form.setValue("prompt", { ...form.getValues("prompt"), ...change }, { shouldDirty: true })
  }
  const submit = async (): Promise<void> => {
    setProblem(null)
    // The last letters may not have reached the form yet.
    prompt.current?.getValues()
    // The form's schema does not stand in for this check: the composer judges its own content. If
    // its handle is not there, validity is undefined and counts as not valid, so nothing is sent.
    const validity = await prompt.current?.validateWithOverride({})
    if (validity?.status !== "valid") {
      setProblem("prompt")
      prompt.current?.focus("end")
      return
    }
    // The form changes its parts in place.
    const values = structuredClone(form.getValues())
    // The snapshot goes out, not the live values, so that the comparison below is with exactly
    // what was sent.
    const isSaved = await onSave(values)
    if (!isSaved) {
      setProblem("save")
      return
    }
    // Fetched once more before comparing. Otherwise letters typed during the request could go
    // unnoticed and the dialog would close over them.
    prompt.current?.getValues()
    // Saved as "Report" while somebody typed on to "Report 2": the two differ, the form is
    // checked, and submit runs again with the new name. If that check fails, the dialog stays open
    // with its messages. onSaved thus hears of values that match the form.
    if (isEqual(form.getValues(), values)) onSaved(values)
    // Somebody wrote on while the service took its time.
    else if (await form.trigger()) await submit()
  }
  // The name input and the editor stand outside SivoForm. The input is tied to it by the form
  // attribute; the editor's content comes in through changePrompt.
  return (
    <>
      <SivoFormField form={form} name="name" label={t("dialog.name")}>
        <SivoInput
          dir="auto"
          form={formId}
          maxLength={MAX_TASK_NAME_LENGTH}
          {...form.register("name")}
        />
      </SivoFormField>
      <div>
        {/* The editor has the same name for itself. */}
        <p aria-hidden className="pb-2 text-ui-sm font-medium">
          {t("dialog.prompt")}
        </p>
        <TaskPromptField ref={prompt} prompt={initialValues.prompt} onChange={changePrompt} />
        <p aria-live="polite" className="min-h-5 pt-1 text-ui-xs text-danger">
          {problem === "prompt" && t("dialog.prompt_missing")}
        </p>
      </div>
      <SivoForm id={formId} form={form} onSubmit={submit} className="gap-5">
        <div>
          <UnreadableRule schedule={storedSchedule} />
          <ScheduleFields form={form} />
        </div>
        <Sources form={form} libraries={libraries} projects={projects} onChange={changePrompt} />
        <Approval form={form} rememberedIds={rememberedConnectorIds} />
        <SivoDialogFooter>
          {/* Beside the button: the form may be longer than its dialog. */}
          {problem === "save" && (
            <SivoAlert
              status="danger"
              title={t("dialog.save_failed")}
              className="w-full max-sm:order-last"
            />
          )}
          <SivoButton variant="secondary" onClick={onCancel}>
            {t("dialog.cancel")}
          </SivoButton>
          <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
            {t(isNew ? "dialog.create" : "dialog.save")}
          </SivoButton>
        </SivoDialogFooter>
      </SivoForm>
    </>
  )
}

type DraftOptions = Pick<
  TaskDialogFormProps,
  "initialValues" | "shouldPersistDraft" | "onChange" | "onDraftValuesChange"
>

/**
 * Reports the form's values on mount and after each change. On mount they normally equal the
 * initial ones, so opening the dialog does not yet count as a change.
 */
function useKeepDraft(
  form: TaskForm,
  prompt: { readonly current: ChatInputHandle | null },
  { initialValues, shouldPersistDraft, onChange, onDraftValuesChange }: DraftOptions
): void {
  const { subscribe, getValues } = form
  // An effect event sees the latest props without being a dependency, so new callbacks from the
  // owner do not end and restart the subscription.
  const tell = useEffectEvent((values: TaskFormValues) => {
    // Has to come before the draft is handed over, because the owner ignores drafts until it has
    // heard of a change. Typing a letter and deleting it again gives no second onChange, yet the
    // draft is still brought up to date.
    if (!isEqual(values, initialValues)) onChange()
    if (shouldPersistDraft) onDraftValuesChange(values)
  })
  useEffect(() => {
    tell(getValues())
    const stop = subscribe({
      formState: { values: true },
      callback: ({ values }) => tell(values)
    })
    // The window may close before the last letters are in the form.
    const finish = () => void prompt.current?.getValues()
    // Capturing puts this ahead of pagehide listeners on the window that do not capture. One that
    // flushes drafts to disk then finds the last letters already written.
    addEventListener("pagehide", finish, { capture: true })
    return () => {
      stop()
      // The capture flag must match the one given when adding, or the listener stays.
      removeEventListener("pagehide", finish, { capture: true })
    }
  }, [subscribe, getValues, prompt])
}

/** The form shows something else then, which must not be taken for the truth. */
function UnreadableRule({ schedule }: { readonly schedule: TaskSchedule | null }) {
  const t = useTranslations("Tasks.schedule")
  // A new task has no stored schedule and gets no warning. For an old one, the stored rule
  // survives a save as long as the schedule fields are left alone, since just changed fields are
  // sent.
  if (schedule?.type !== "recurring" || parseScheduledTaskCron(schedule.cron)) return null
  return (
    <SivoAlert status="warning" title={t("unreadable", { rule: schedule.cron })} className="mb-3" />
  )
}

interface SourcesProps extends Pick<TaskDialogFormProps, "libraries" | "projects"> {
  readonly form: TaskForm
  readonly onChange: (change: Partial<FormPrompt>) => void
}

/**
 * Watches the prompt here, so that this part follows it without the whole dialog form having to
 * watch. Each picker hands over its own part, and changePrompt keeps the rest.
 */
function Sources({ form, libraries, projects, onChange }: SourcesProps) {
  const prompt = useWatch({ control: form.control, name: "prompt" })
  return (
    <div className="grid gap-3 sm:grid-cols-2">
      {libraries.state !== "disabled" && (
        <LibrariesField
          source={libraries}
          value={prompt.libraries}
          onChange={(chosen) => onChange({ libraries: chosen })}
        />
      )}
      {projects.state !== "disabled" && (
        <ProjectField
          source={projects}
          value={prompt.project}
          onChange={(project) => onChange({ project })}
        />
      )}
    </div>
  )
}

interface ApprovalProps {
  readonly form: TaskForm
  readonly rememberedIds: readonly string[]
}

/**
 * Joins what the message mentions with the connectors that the task may use unasked. The mentions
 * are derived from the message each time it changes and are not stored in the form.
 */
function Approval({ form, rememberedIds }: ApprovalProps) {
  const { connectors, retry } = useTaskConnectors()
  // The values come in the order of the names below: first the prompt, of which the message is
  // taken, then the approval.
  const [{ message }, value] = useWatch({
    control: form.control,
    name: ["prompt", "connectorAutoApproval"]
  })
  const mentionedIds = useMemo(
    () => getMentionedConnectorIds(editorContentToContentChunkExtended(message)),
    [message]
  )
  return (
    <ConnectorAutoApprovalField
      value={value}
      rememberedIds={rememberedIds}
      mentionedIds={mentionedIds}
      connectors={connectors}
      onRetry={retry}
      onChange={(approval) =>
        form.setValue("connectorAutoApproval", approval, { shouldDirty: true })
      }
    />
  )
}
