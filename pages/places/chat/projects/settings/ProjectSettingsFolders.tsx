import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import type { Project } from "#shared/service/project.ts"
import { SivoSetting } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useAppSetting } from "../../../../service/account/index.ts"
import { ProjectFoldersList } from "../../../../talk/local-folders/index.ts"

/** Folders of this computer in which the assistant works for all chats of a work project. */
export function ProjectSettingsFolders({ project }: { readonly project: Project }) {
  const t = useTranslations("Projects.settings")
  const isOn = useAppSetting("oskaWorkLocalFolderEnabled").value
  if (!isOn || project.productType !== PRODUCT_TYPES.WORK) return null
  return (
    <SivoSetting.Row
      title={t("folders")}
      description={t("folders_description")}
      className="w-72 shrink"
    >
      <ProjectFoldersList projectId={project.id} />
    </SivoSetting.Row>
  )
}
