import { useState } from "react"
import type { Project } from "#shared/service/project.ts"
import {
  createLateComponent,
  IconFolder,
  IconXmark,
  SivoButton,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useUpdateProject } from "../changes/useUpdateProject.ts"
import { WorkProjectIcon } from "../icon/WorkProjectIcon.tsx"
import type { ProjectIconPickerProps } from "./ProjectIconPicker.tsx"

/** The emojis are many. */
const ProjectIconPicker = createLateComponent<ProjectIconPickerProps>(
  async () => (await import("./ProjectIconPicker.tsx")).ProjectIconPicker,
  () => <div className="h-90 w-88 max-w-full" />
)

export function ProjectIconSetting({ project: { id, icon } }: { readonly project: Project }) {
  const t = useTranslations("Projects.settings")
  const [isOpen, setIsOpen] = useState(false)
  const updateProject = useUpdateProject()
  return (
    <div className="flex gap-1">
      {icon && (
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("remove_icon")}
          onClick={() => updateProject({ id, icon: null })}
        />
      )}
      <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
        <SivoPopoverTrigger asChild>
          <SivoButton
            variant="secondary"
            className="aspect-square px-0"
            aria-label={t("choose_icon")}
            title={t("choose_icon")}
          >
            <WorkProjectIcon
              icon={icon}
              size="sm"
              fallback={<IconFolder size={16} aria-hidden />}
            />
          </SivoButton>
        </SivoPopoverTrigger>
        <SivoPopoverContent align="end" className="w-fit p-0">
          <ProjectIconPicker
            onPick={(icon) => {
              setIsOpen(false)
              updateProject({ id, icon })
            }}
          />
        </SivoPopoverContent>
      </SivoPopover>
    </div>
  )
}
