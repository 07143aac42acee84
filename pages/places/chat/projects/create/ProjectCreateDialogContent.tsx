/*
 * Shows the dialog that asks for a new project's name and creates the project from it. Mounting it
 * reports the start of a creation to telemetry. A submitted name passes the schema and goes to
 * useCreateProject, and a project that comes back is handed to onCreateSuccess. Nothing here
 * closes the dialog after a success, so the caller has to see to that.
 */
import { useEffect, useEffectEvent, useMemo } from "react"
import { z } from "zod"
import { PROJECT_EVENT_METADATA, TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { maxProjectNameLength } from "#shared/records/projects/limits.ts"
import type { Project } from "#shared/service/project.ts"
import {
  SivoButton,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoForm,
  SivoFormField,
  SivoInput,
  useSivoForm
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { track } from "../../../../base/telemetry/index.ts"
import { useCreateProject } from "../changes/useCreateProject.ts"

export interface ProjectCreateDialogContentProps {
  /** From where the user came. */
  readonly source: string
  readonly productType: ProductType
  /**
   * Gets the project as the service made it, with its lasting id, and not the provisional entry
   * that the lists show meanwhile. It is not called after a failure.
   */
  readonly onCreateSuccess: (project: Project) => void
}

/** Makes a project of a name. A name that the service did not take stays in the field. */
export function ProjectCreateDialogContent({
  source,
  productType,
  onCreateSuccess
}: ProjectCreateDialogContentProps) {
  const t = useTranslations("Projects")
  const createProject = useCreateProject()
  // The name is trimmed before its length is checked: three blanks count as empty, and " Atlas "
  // is sent as "Atlas". The schema holds a translated message, so it is made again when t changes.
  const schema = useMemo(
    () => z.object({ name: z.string().trim().min(1, t("create.empty")).max(maxProjectNameLength) }),
    [t]
  )
  const form = useSivoForm({ schema, defaultValues: { name: "" } })
  // As an effect event it reads the current source and productType without being a dependency, so
  // a change of either does not report a second start.
  const reportStart = useEffectEvent(() =>
    track(TrackingEventName.PROJECT_CREATION_STARTED, {
      source,
      step: "name",
      product_surface: productType,
      metadata: PROJECT_EVENT_METADATA
    })
  )
  useEffect(() => reportStart(), [])

  const create = async ({ name }: z.infer<typeof schema>): Promise<void> => {
    // Waiting here keeps the form submitting, and its button loading, until the service has
    // answered. Null means a failure that useCreateProject has already told the user about, so
    // nothing more is shown.
    const project = await createProject({ name, icon: null, productType })
    if (project) onCreateSuccess(project)
  }
  return (
    <SivoDialogContent aria-describedby={undefined}>
      <SivoDialogTitle>{t("new")}</SivoDialogTitle>
      <SivoForm form={form} onSubmit={create}>
        <SivoFormField form={form} name="name" label={t("name")}>
          <SivoInput dir="auto" maxLength={maxProjectNameLength} {...form.register("name")} />
        </SivoFormField>
        <SivoDialogFooter>
          <SivoDialogClose asChild>
            <SivoButton variant="secondary">{t("create.cancel")}</SivoButton>
          </SivoDialogClose>
          <SivoButton type="submit" isLoading={form.formState.isSubmitting}>
            {t("create.create")}
          </SivoButton>
        </SivoDialogFooter>
      </SivoForm>
    </SivoDialogContent>
  )
}
