/*
 * Edits a project's instructions through a draft object that lives outside React and saves by
 * itself. The form waits until the account's unsaved texts are loaded, then takes one draft for
 * the project, reports it as shown and feeds it the texts that the project brings later. Typing
 * goes into the draft, and its state comes back through a subscription as text, save status and,
 * in a conflict, the other side's text. Until loading is done, a disabled skeleton with the same
 * title and hint stands there.
 */
import { useEffect, useState, useSyncExternalStore } from "react"
import type { Project } from "#shared/service/code/projects.ts"
import {
  IconCircleInfo,
  SivoAlert,
  SivoButton,
  SivoField,
  SivoTextarea
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useDraftValidationMessage } from "../../../../coding/project-setup/index.ts"
import {
  PROJECT_INSTRUCTIONS_MAX_LENGTH,
  getInstructionsDraft,
  readInstructions,
  showInstructionsDraft,
  unsavedInstructions
} from "../../../../coding/projects/index.ts"
import type { InstructionsDraft } from "../../../../coding/projects/index.ts"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import { useCodeTRPC } from "../../../../service/code-procedures/index.ts"
import { useIsLoaded } from "../../../../service/kept/index.ts"
import { ProjectContextSection } from "../context/ProjectContextSection.tsx"
import { SaveStatusBadge } from "./SaveStatusBadge.tsx"

interface ProjectInstructionsProps {
  readonly project: Project
}

/** What the agent reads at the start of each session. It saves by itself. */
export function ProjectInstructions({ project }: ProjectInstructionsProps) {
  // The draft is made once, from the project and the unsaved texts, so the form must not mount
  // before these are loaded. The key gives another project a fresh form; without it the draft of
  // the first project would stay in use.
  const isLoaded = useIsLoaded(unsavedInstructions(useAuthenticatedSession().session))
  return isLoaded ? (
    <ProjectInstructionsUpdateForm key={project.id} project={project} />
  ) : (
    <ProjectInstructionsUpdateFormSkeleton />
  )
}

function ProjectInstructionsUpdateForm({ project }: ProjectInstructionsProps) {
  const t = useTranslations("Code")
  const procedures = useCodeTRPC()
  const unsaved = unsavedInstructions(useAuthenticatedSession().session)
  // The initializer's result is kept for the life of the form, even when project is fetched again.
  // Newer texts reach the draft through takeIn below.
  const [draft] = useState(() => getInstructionsDraft(project, unsaved, procedures))
  // The call returns the effect's cleanup, which tells the draft that its form has gone.
  // SendUnsavedInstructions runs both halves back to back to play a visit that has ended.
  useEffect(() => showInstructionsDraft(draft), [draft])
  const latest = readInstructions(project)
  // Runs after mounting and whenever the project brings another text. Whether that text is the
  // draft's own save coming back or somebody else's is for the draft to decide.
  useEffect(() => draft.takeIn(latest), [draft, latest])
  // Both functions are passed without their object, so they must work unbound. getState also has
  // to return the same object until something changes, or React would keep rendering.
  const { text, status, theirs } = useSyncExternalStore(draft.subscribe, draft.getState)
  // A text of exactly the maximum length still passes. A longer one stays in the field as typed,
  // with a message, and is not cut.
  const isTooLong = text.length > PROJECT_INSTRUCTIONS_MAX_LENGTH
  const message = useDraftValidationMessage(isTooLong ? "project_instructions_too_long" : null)
  const title = t("project_dialogs.form.project_instructions")
  return (
    <ProjectContextSection
      title={title}
      status={
        <span className="flex items-center gap-1">
          <SaveStatusBadge status={status} />
          {status === "error" && (
            <SivoButton variant="ghost" size="xs" onClick={() => void draft.flush()}>
              {t("project.context.save_again")}
            </SivoButton>
          )}
        </span>
      }
    >
      {theirs !== null && <OthersInstructions draft={draft} theirs={theirs} />}
      <SivoField label={title} isLabelHidden keepsMessageLine={false} error={message}>
        <SivoTextarea
          dir="auto"
          rows={4}
          placeholder={t("project_dialogs.form.instructions_placeholder")}
          value={text}
          onChange={({ target }) => draft.change(target.value)}
          className="field-sizing-content max-h-120 min-h-24"
        />
      </SivoField>
      <ProjectInstructionInfo />
    </ProjectContextSection>
  )
}

interface OthersInstructionsProps {
  readonly draft: InstructionsDraft
  /**
   * An empty string is a real value here: the others have cleared the text. That is why the form
   * tests for null and the alert puts a label in place of the empty text.
   */
  readonly theirs: string
}

/** Two have written at once: neither text goes without being asked about. */
function OthersInstructions({ draft, theirs }: OthersInstructionsProps) {
  const t = useTranslations("Code.project.context.changed_elsewhere")
  return (
    <SivoAlert status="warning" title={t("title")}>
      <p dir="auto" className="max-h-40 overflow-y-auto wrap-anywhere whitespace-pre-wrap">
        {theirs || t("empty")}
      </p>
      <SivoAlert.PrimaryAction onClick={draft.keepMine}>{t("keep_mine")}</SivoAlert.PrimaryAction>
      <SivoAlert.SecondaryAction onClick={draft.takeTheirs}>
        {t("take_theirs")}
      </SivoAlert.SecondaryAction>
    </SivoAlert>
  )
}

function ProjectInstructionInfo() {
  const t = useTranslations("Code.project.context")
  return (
    <p className="flex items-center gap-1.5 text-ui-xs text-muted">
      <IconCircleInfo aria-hidden size={14} className="shrink-0" />
      {t("instruction_info_message")}
    </p>
  )
}

/**
 * Keeps the form's title, four rows and hint, so that little moves when the form takes over.
 * Nothing can be typed before there is a draft to take it.
 */
export function ProjectInstructionsUpdateFormSkeleton() {
  const t = useTranslations("Code.project_dialogs.form")
  const title = t("project_instructions")
  return (
    <ProjectContextSection title={title} className="flex-1">
      <SivoTextarea aria-label={title} disabled readOnly rows={4} value="" />
      <ProjectInstructionInfo />
    </ProjectContextSection>
  )
}
