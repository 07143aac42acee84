/*
 * Runs the dialog in which a task is made or changed: it settles the first values, hands them to
 * the form and acts on what the form reports. Those values come from the task, else from a kept
 * draft, else from the template or an empty task. Every report of a change marks the dialog as
 * changed, which decides whether drafts are written and whether closing needs a question. Saving
 * sends a whole new task or just the differences, and the form calls for the finish once the
 * service has what it shows.
 */
import { useRef, useState } from "react"
import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  SivoDialog,
  SivoDialogContent,
  SivoDialogTitle,
  toast,
  useIsShown,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { readRememberedConnectors } from "../rememberedConnectors.ts"
import { taskScheduleToFormSchedule } from "../schedule/convertSchedule.ts"
import { createTask, updateTask } from "../taskChanges.ts"
import {
  forgetCreateTaskDraft,
  getPromptFromDraft,
  writeCreateTaskDraft
} from "./draft/createTaskDraft.ts"
import { useInitialCreateDraft, useTaskDrafts } from "./draft/useTaskDrafts.ts"
import { promptConfigToFormPrompt } from "./prompt/convertPrompt.ts"
import { withAvailableSources } from "./prompt/FormPrompt.ts"
import { availableIn, useLibraries, useProjects } from "./sources.ts"
import { TaskDialogForm } from "./TaskDialogForm.tsx"
import {
  createTaskFormToServiceInput,
  emptyTask,
  findTaskChanges,
  type TaskFormValues
} from "./TaskFormValues.ts"

export interface TaskDialogProps {
  /** Edits this one. */
  readonly task?: ScheduledTask
  /** Begins a new one with that, and not where somebody has left off. */
  readonly template?: TaskFormValues
  readonly onClose: () => void
}

/** Makes a task, or changes one. */
export function TaskDialog({ task, template, onClose }: TaskDialogProps) {
  const t = useTranslations("Tasks.dialog")
  const { confirm } = useSivoConfirmDialog()
  const libraries = useLibraries({ enabled: useAppSetting("documentLibraryEnabled").value })
  const projects = useProjects({ enabled: true })
  const drafts = useTaskDrafts()
  // Stays null when there is a task or a template, so neither competes with a draft.
  const draft = useInitialCreateDraft(!task && !template)
  // One id for as long as the dialog is open. A second attempt after a failure names the same task
  // as the first, and a draft that is picked up again keeps the id it was stored with.
  const [newTaskId] = useState(() => draft?.id ?? crypto.randomUUID())
  // Worked out once, with what the sources hold at the first render. Lists that arrive later do
  // not change it, which is why save checks the prompt against them again.
  const [initialValues] = useState((): TaskFormValues => {
    const available = [availableIn(libraries), availableIn(projects)] as const
    if (task) {
      return {
        name: task.name,
        prompt: promptConfigToFormPrompt(task.promptConfig, ...available),
        schedule: taskScheduleToFormSchedule(task.schedule),
        connectorAutoApproval: task.connectorAutoApproval
      }
    }
    if (!draft) return template ?? emptyTask
    const [availableLibraries, availableProjects] = available
    const { name, schedule, connectorAutoApproval } = draft
    const prompt = getPromptFromDraft({ availableLibraries, availableProjects, draft })
    return { name, prompt, schedule, connectorAutoApproval }
  })
  // Grows with each attempt to update, also one that fails, since the service may have taken it
  // all the same. Opened with the name "A", sent as "B" with an error, then set back to "A": the
  // name differs from "B", so "A" is sent.
  const known = useRef([initialValues])
  // A ref, as just the handlers read it and nothing has to render again. Once true it stays true,
  // even if the old values are typed back in.
  const isChanged = useRef(false)
  const isShown = useIsShown()

  // For the same values the form calls onChange first, so the very first change is already
  // written.
  const keepDraft = (values: TaskFormValues): void => {
    // What somebody has only looked at need not be finished.
    if (isChanged.current) writeCreateTaskDraft(drafts, { id: newTaskId, ...values })
  }
  // Turns a failure into false instead of throwing; the form then shows its alert.
  const save = async (values: TaskFormValues): Promise<boolean> => {
    const prompt = withAvailableSources(
      values.prompt,
      availableIn(libraries),
      availableIn(projects)
    )
    const form = { ...values, prompt }
    try {
      if (task) {
        const changes = findTaskChanges(known.current, form)
        // Before the await: if the update throws, this version must already be among the known
        // ones.
        known.current.push(form)
        await updateTask(task, changes)
      } else await createTask({ id: newTaskId, ...createTaskFormToServiceInput(form) })
    } catch {
      // With the dialog gone there is no form left to show the alert, so a toast has to say it.
      if (!isShown.current) toast.error(t("late_failure", { name: form.name }))
      return false
    }
    return true
  }
  // The draft is forgotten here and not in save, so that it outlives a failed attempt and whatever
  // is typed while the request runs.
  const finish = ({ name }: TaskFormValues): void => {
    if (!task) {
      forgetCreateTaskDraft(drafts, newTaskId)
      toast.success(t("created", { name }))
    }
    if (isShown.current) onClose()
  }
  // Serves both the cancel button and the dialog's own ways to close. Changes to an existing task
  // are not kept as a draft, so they alone call for a question.
  const leave = (): void => {
    // What is new is found again with the next new task.
    if (!task || !isChanged.current) onClose()
    else {
      confirm({
        title: t("discard_title"),
        description: t("discard_description"),
        confirm: { label: t("discard"), isDestructive: true, onClick: onClose }
      })
    }
  }
  return (
    <SivoDialog open onOpenChange={(isOpen) => !isOpen && leave()}>
      <SivoDialogContent
        size="md"
        aria-describedby={undefined}
        onPointerDownOutside={(event) => isChanged.current && event.preventDefault()}
        onEscapeKeyDown={(event) => {
          // The key is for the list that a field has opened.
          const { activeElement } = document
          // Without this the same key press would also try to close the dialog.
          if (activeElement?.matches("input[aria-expanded=true]")) event.preventDefault()
        }}
      >
        <SivoDialogTitle>{t(task ? "edit" : "new")}</SivoDialogTitle>
        <TaskDialogForm
          storedSchedule={task?.schedule ?? null}
          initialValues={initialValues}
          libraries={libraries}
          projects={projects}
          rememberedConnectorIds={task ? readRememberedConnectors(task.id) : []}
          shouldPersistDraft={!task}
          onChange={() => void (isChanged.current = true)}
          onDraftValuesChange={keepDraft}
          onSave={save}
          onSaved={finish}
          onCancel={leave}
        />
      </SivoDialogContent>
    </SivoDialog>
  )
}
