import {
  IconChevronRight,
  IconCloud,
  type IconComponent,
  IconFolder
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ProjectDialogBody, ProjectOptionsBanner } from "../../pieces/index.ts"

export interface StartStepProps {
  /** Null where pages can't reach this machine. */
  readonly chooseFolder: (() => void) | null
  readonly chooseRepositories: () => void
}

/** What the project will be made of. */
export function StartStep({ chooseFolder, chooseRepositories }: StartStepProps) {
  const t = useTranslations("Code.create_project_dialog.start_step")
  return (
    <>
      <ProjectOptionsBanner />
      <ProjectDialogBody>
        <div className="-mx-3 flex flex-col gap-1 pt-4">
          {chooseFolder && (
            <Option
              icon={IconFolder}
              label={t("folder")}
              description={t("folder_description")}
              onSelect={chooseFolder}
            />
          )}
          <Option
            icon={IconCloud}
            label={t("repositories")}
            description={t("repositories_description")}
            onSelect={chooseRepositories}
          />
        </div>
      </ProjectDialogBody>
    </>
  )
}

interface OptionProps {
  readonly icon: IconComponent
  readonly label: string
  readonly description: string
  readonly onSelect: () => void
}

const Option = ({ icon: Icon, label, description, onSelect }: OptionProps) => (
  <button
    type="button"
    onClick={onSelect}
    className="flex items-center gap-3 rounded-control px-3 py-3 text-start hover:bg-state-hover active:bg-state-pressed"
  >
    <Icon aria-hidden size={24} className="shrink-0 text-muted" />
    <span className="flex min-w-0 flex-1 flex-col gap-0.5">
      <span className="text-ui-md font-medium">{label}</span>
      <span className="text-muted">{description}</span>
    </span>
    <IconChevronRight aria-hidden size={16} className="shrink-0 text-subtle" />
  </button>
)
