import { useId, useRef, useState, type ReactNode } from "react"
import {
  IconPlus,
  SivoAlert,
  SivoButton,
  SivoField,
  SivoInput,
  SivoTextarea
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ProjectDialogBody, ProjectDialogFooter } from "../../pieces/index.ts"
import { validateDraft } from "../../projects/index.ts"
import { SelectedRepositories } from "../repositories/listing/SelectedRepositories.tsx"
import type { ProjectDialogAction, ProjectDialogDraft } from "./projectDialogState.ts"
import { useDraftValidationMessage } from "./useDraftValidationMessage.ts"

export interface ProjectFormProps {
  readonly draft: ProjectDialogDraft
  readonly dispatch: (action: ProjectDialogAction) => void
  /** What the cloud keeps of a project. Not there for one that is only on this machine. */
  readonly hasCloudFields: boolean
  /** What else the project is made of. */
  readonly folder?: ReactNode
  /** Why it can't be saved as it is, beside what is wrong with its texts. */
  readonly obstacle?: string | undefined
  readonly isSaving: boolean
  readonly saveLabel: string
  readonly onSave: () => void
  /** Stands before the button that saves. */
  readonly actions?: ReactNode
}

export function ProjectForm({
  draft,
  dispatch,
  hasCloudFields,
  folder,
  obstacle,
  isSaving,
  saveLabel,
  onSave,
  actions
}: ProjectFormProps) {
  const t = useTranslations("Code.project_dialogs.form")
  const id = useId()
  const form = useRef<HTMLFormElement>(null)
  const [wasTried, setWasTried] = useState(false)
  const { isValid, reason } = validateDraft(draft)
  const message = useDraftValidationMessage(reason)
  // An empty field is no mistake before somebody is done.
  const shown = wasTried || reason !== "missing_name" ? message : undefined
  const isAboutInstructions = reason === "project_instructions_too_long"

  const save = (): void => {
    setWasTried(true)
    if (isValid && obstacle === undefined && !isSaving) onSave()
    else form.current?.querySelector<HTMLElement>("[aria-invalid=true]")?.focus()
  }
  return (
    <>
      <ProjectDialogBody>
        <form
          ref={form}
          id={id}
          noValidate
          onSubmit={(event) => {
            event.preventDefault()
            save()
          }}
          className="flex flex-1 flex-col gap-3"
        >
          <SivoField label={t("project_name")} error={isAboutInstructions ? undefined : shown}>
            <SivoInput
              dir="auto"
              value={draft.name}
              onChange={({ target }) =>
                dispatch({ type: "texts_changed", texts: { name: target.value } })
              }
            />
          </SivoField>
          {folder}
          {hasCloudFields && (
            <>
              <section aria-labelledby={`${id}-repositories`} className="flex flex-col gap-2">
                <h3 id={`${id}-repositories`} className="text-ui-sm font-medium">
                  {t("repositories")}
                </h3>
                <SelectedRepositories
                  repositories={draft.repositories}
                  onRemove={(fullName) => dispatch({ type: "repository_removed", fullName })}
                />
                <SivoButton
                  variant="dashed"
                  icon={IconPlus}
                  onClick={() => dispatch({ type: "picker_opened" })}
                  className="self-start"
                >
                  {t("add_repositories")}
                </SivoButton>
              </section>
              <SivoField
                label={t("project_instructions")}
                error={isAboutInstructions ? shown : undefined}
                className="flex flex-1 flex-col"
              >
                <SivoTextarea
                  dir="auto"
                  rows={4}
                  placeholder={t("instructions_placeholder")}
                  value={draft.instructions ?? ""}
                  onChange={({ target }) =>
                    dispatch({ type: "texts_changed", texts: { instructions: target.value } })
                  }
                  className="flex-1"
                />
              </SivoField>
            </>
          )}
          {obstacle !== undefined && (
            <SivoAlert status="danger" title={obstacle} className="wrap-anywhere" />
          )}
        </form>
      </ProjectDialogBody>
      <ProjectDialogFooter>
        {actions}
        <SivoButton type="submit" form={id} isLoading={isSaving}>
          {saveLabel}
        </SivoButton>
      </ProjectDialogFooter>
    </>
  )
}
