import { useState } from "react"
import { maxProjectNameLength } from "#shared/records/projects/limits.ts"
import type { Project } from "#shared/service/project.ts"
import {
  SivoButton,
  SivoInput,
  SivoSetting,
  SivoSwitch
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useAskToDeleteProject } from "../changes/useDeleteProject.ts"
import { useUpdateProject } from "../changes/useUpdateProject.ts"
import { useTrackProjectFileAction } from "../projectTracking.ts"
import {
  useProjectDisableCrossChatContext,
  useProjectEnableCrossChatContext
} from "./crossChatContext.ts"
import { ProjectIconSetting } from "./ProjectIconSetting.tsx"
import { ProjectSettingsFolders } from "./ProjectSettingsFolders.tsx"

/** What all chats of a project share. */
export function ProjectSettings({ project }: { readonly project: Project }) {
  const t = useTranslations("Projects")
  const { id: projectId, crossChatContextEnabled } = project
  const { mutate: enableCrossChatContext } = useProjectEnableCrossChatContext()
  const { mutate: disableCrossChatContext } = useProjectDisableCrossChatContext()
  const askToDelete = useAskToDeleteProject()
  const trackAction = useTrackProjectFileAction(project)
  return (
    <SivoSetting>
      <SivoSetting.Row title={t("settings.name")}>
        <NameField key={project.name} project={project} />
      </SivoSetting.Row>
      <SivoSetting.Row title={t("settings.icon")} description={t("settings.icon_description")}>
        <ProjectIconSetting project={project} />
      </SivoSetting.Row>
      <SivoSetting.Row
        title={t("settings.cross_chat_context")}
        description={t("settings.cross_chat_context_description")}
      >
        <SivoSwitch
          checked={crossChatContextEnabled}
          onCheckedChange={(isEnabled) => {
            trackAction("toggle_cross_chat_context", "settings_switch")
            const change = isEnabled ? enableCrossChatContext : disableCrossChatContext
            change({ projectId })
          }}
        />
      </SivoSetting.Row>
      <ProjectSettingsFolders project={project} />
      <SivoSetting.Row title={t("delete.label")} description={t("settings.delete_description")}>
        <SivoButton
          variant="secondary"
          onClick={() => {
            trackAction("delete", "settings_button")
            askToDelete(project)
          }}
        >
          {t("delete.label")}
        </SivoButton>
      </SivoSetting.Row>
    </SivoSetting>
  )
}

/** Keeps what is written once it is left. An empty name brings the old one back. */
function NameField({ project: { id, name } }: { readonly project: Project }) {
  const [value, setValue] = useState(name)
  const updateProject = useUpdateProject()
  return (
    <SivoInput
      dir="auto"
      value={value}
      maxLength={maxProjectNameLength}
      onChange={({ target }) => setValue(target.value)}
      onBlur={() => {
        const next = value.trim()
        setValue(next || name)
        if (next && next !== name) updateProject({ id, name: next })
      }}
      onKeyDown={({ key, currentTarget, nativeEvent }) => {
        if (key === "Enter" && !nativeEvent.isComposing) currentTarget.blur()
      }}
      className="w-60 max-w-full"
    />
  )
}
