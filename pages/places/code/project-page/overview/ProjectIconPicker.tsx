/*
 * Shows a project's icon and, where the project has repositories, makes it the trigger of a menu
 * for the kind of icon. One hook gives both the current kind and the way to change it, and they
 * control the radio group. Without repositories the bare icon is returned, with nothing to press.
 */
import type { Project } from "#shared/service/code/projects.ts"
import {
  SivoButton,
  SivoButtonTooltip,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  ProjectIcon,
  PROJECT_ICON_KINDS,
  useProjectIcon,
  projectRepositories
} from "../../../../coding/projects/index.ts"

/** The project's icon. It can be a pattern where there are repositories to make one of. */
export function ProjectIconPicker({ project }: { readonly project: Project }) {
  const t = useTranslations("Code.project.icon")
  const { kind: current, selectKind } = useProjectIcon(project)
  // One element for both outcomes, so the icon looks the same with and without a menu.
  const icon = <ProjectIcon project={project} className="size-5" folderClassName="icon-accent" />
  // Stands after the hooks, because React needs the same hooks in each render and a project may
  // gain its first repository while the picker is shown.
  if (projectRepositories(project).length === 0) return icon
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" aria-label={t("name")} className="size-7 shrink-0 p-1">
          {icon}
          <SivoButtonTooltip>{t("name")}</SivoButtonTooltip>
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="start">
        <SivoDropdownMenuRadioGroup value={current} onValueChange={selectKind}>
          {PROJECT_ICON_KINDS.map((kind) => (
            <SivoDropdownMenuRadioItem key={kind} value={kind}>
              {t(`kinds.${kind}`)}
            </SivoDropdownMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
