/*
 * Shows ready-made tasks as cards and hands the chosen one to `onChoose` as complete form values.
 * The templates follow from the user's connectors and the seed key, and their texts are looked up
 * by template id. The prompt is put together only on a click, from the translated text and the
 * pieces of a sentence about connectors.
 */
import { useMemo } from "react"
import { IconClock, SivoTypographyH2 } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useScheduleLabel } from "../../../parts/schedules/index.ts"
import { noConnectors, type TaskFormValues } from "../dialog/TaskFormValues.ts"
import { taskFormScheduleToServiceSchedule } from "../schedule/convertSchedule.ts"
import { useTaskConnectors } from "../TaskConnector.ts"
import { TaskConnectorIcons } from "../TaskConnectorIcons.tsx"
import { buildSuggestedTaskTemplateSelection } from "./buildSuggestedTaskTemplateSelection.ts"
import { getVisibleSuggestedTaskTemplates, type VisibleTemplate } from "./visibleTemplates.ts"

export interface SuggestedTasksProps {
  /** Gives each person times of their own. */
  readonly seedKey: string
  readonly onChoose: (task: TaskFormValues) => void
}

/** Tasks to begin with. Those for the user's connectors come first. */
export function SuggestedTasks({ seedKey, onChoose }: SuggestedTasksProps) {
  const t = useTranslations("Tasks.suggested")
  const { connectors } = useTaskConnectors()
  // Without connectors the key is left out entirely and not passed as undefined. The memo keeps
  // the same templates until the connectors or the seed change.
  const templates = useMemo(
    () => getVisibleSuggestedTaskTemplates({ ...(connectors && { connectors }), seedKey }),
    [connectors, seedKey]
  )
  const { list } = useFormatter()
  // The connectors are no words, but stand between these.
  const [prefix = "", suffix = ""] = t("use_connectors", { connectors: "\n" }).split("\n")
  // A newline marks the place of each connector. Taking both out of a formatted list of two leaves
  // just what the language puts between them, such as " and ".
  const copy = { prefix, separator: list(["\n", "\n"]).replaceAll("\n", ""), suffix }
  const choose = (template: VisibleTemplate): void => {
    // The template fixes the schedule as well as the prompt, so both come from the same call.
    const { prompt, schedule } = buildSuggestedTaskTemplateSelection(
      template,
      t(`templates.${template.id}.prompt`),
      copy
    )
    const name = t(`templates.${template.id}.title`)
    // Auto-approval starts from `noConnectors`, whatever connectors the template itself names.
    onChoose({ name, prompt, schedule, connectorAutoApproval: noConnectors })
  }
  return (
    <section aria-label={t("title")} className="@container">
      <SivoTypographyH2 size="lg" weight="semibold" className="mb-3">
        {t("title")}
      </SivoTypographyH2>
      <ul className="grid gap-3 @lg:grid-cols-2">
        {templates.map((template) => (
          <li key={template.id} className="min-w-0">
            <TemplateCard template={template} onClick={() => choose(template)} />
          </li>
        ))}
      </ul>
    </section>
  )
}

interface TemplateCardProps {
  readonly template: VisibleTemplate
  readonly onClick: () => void
}

function TemplateCard({ template, onClick }: TemplateCardProps) {
  const t = useTranslations("Tasks.suggested.templates")
  // The label is made from the service form of the schedule, so a template without a time zone is
  // described by the user's own clock.
  const getLabel = useScheduleLabel()
  const { id, schedule } = template
  // The whole card is one button, and its parts are spans because a button may hold only phrasing
  // content. Connector icons appear only for templates of the connector-specific kind.
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex size-full min-w-0 flex-col gap-1 rounded-card-md border border-default bg-card p-4 text-start text-ui-sm shadow-card hover:border-darker"
    >
      <span className="text-ui-md font-medium wrap-anywhere">{t(`${id}.title`)}</span>
      <span className="pb-3 text-muted">{t(`${id}.description`)}</span>
      <span className="mt-auto flex w-full items-center gap-2 text-ui-xs text-subtle">
        <IconClock size={14} aria-hidden className="shrink-0" />
        <span className="min-w-0 flex-1">
          {getLabel(taskFormScheduleToServiceSchedule(schedule))}
        </span>
        {template.kind === "connector-specific" && (
          <TaskConnectorIcons connectors={template.connectors} />
        )}
      </span>
    </button>
  )
}
